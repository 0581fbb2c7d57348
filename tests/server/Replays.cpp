#include "server/match/ReplayService.h"

#include "protocol/Encodings.h"
#include "server/Disk.h"

#include <gtest/gtest.h>

namespace Quarrow::Local {

using namespace VEXA::SessionManager;

TEST(Replays, EachClientHasAGameOfItsOwnByTheConfiguredRules) {
    ReplayService service(std::make_shared<const Config::Data>(
                              VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, ContentOf(CONTENT "/config.bin"))),
                          "config.bin", [] { return Instant(std::chrono::seconds(5)); });
    const VEXA::Text ada = std::string("ada"), bo = std::string("bo"), file = std::string("config.bin");
    service.SetupSession(ada, file, std::string("battle"), 7);
    service.SetupSession(bo, file, std::string("three-gates"), 7);
    EXPECT_THROW(service.SetupSession(ada, file, std::string("battle"), 8), AlreadyRegisteredClientException);
    EXPECT_THROW(service.SetupSession(std::string("cy"), file, std::string("chess"), 7), Exception);
    EXPECT_THROW(service.SetupSession(std::string("cy"), std::string("x"), std::string("battle"), 7), Exception);

    EXPECT_EQ(service.AdvanceToStep(bo, 3000)->gate, 2);
    EXPECT_EQ(service.AdvanceToStep(bo, 10)->step, 3000);
    EXPECT_EQ(service.GetEngineState(ada)->step, 0);
    EXPECT_EQ(service.AdvanceToStep(ada, INT32_MAX)->gameOver, true);
    const auto status = service.GetStatus();
    EXPECT_EQ(status->createdEngines, 2);
    EXPECT_EQ(status->runningEngines, 1);
    EXPECT_EQ(status->lastUpdate, 5);
    service.EndSession(ada);
    EXPECT_EQ(service.GetClientIds(), std::vector<std::string>{bo});
    EXPECT_THROW(service.GetEngineState(ada), Exception);
}

} // namespace Quarrow::Local
