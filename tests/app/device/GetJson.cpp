/*
 * Gives GetJson prepared server answers, one good and three bad, and checks what its callback
 * receives.
 */
#include "app/device/GetJson.h"

#include "app/core/CoroutineManager.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using GetJsonTest = Testing::GameTest;
using Numbers = std::vector<int>;

TEST_F(GetJsonTest, AnswersOnceWithTheValueOrWithFailure) {
    StartAtHome();
    const std::tuple<int, const char*, std::optional<Numbers>> cases[] = {
        {200, "[1, 2]", Numbers{1, 2}}, {200, "[1, ", {}}, {200, R"(["one"])", {}}, {404, "[1]", {}}};
    for (const auto& [status, body, expected] : cases) {
        server.Inject(Local::Fault::Status(status, body), {Local::ConfigPath, 1});
        std::vector<std::optional<Numbers>> answers;
        // The callback refers to locals of this pass, so the request has to be over within the
        // three frames below.
        App().CoroutineManager()->Play(GetJson<Numbers>(server.ConfigUrl(), [&](auto value, bool success) {
            EXPECT_EQ(success, value.has_value());
            answers.push_back(value);
        }));
        Frames(3);
        // The expected vector has exactly one element, so a callback that comes twice or not at
        // all fails here too.
        EXPECT_EQ(answers, decltype(answers)(1, expected)) << status << " " << body;
    }
}

} // namespace
} // namespace Quarrow::Vexa
