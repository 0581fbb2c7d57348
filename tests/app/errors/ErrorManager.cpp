/*
 * Runs the whole game against the test server and looks at error popups as a player would: by
 * their texts, their buttons and what a press sets off. Popups appear and close over several
 * frames, so the tests play on until a view is shown before they press anything. The last test
 * needs no popup and checks which error reasons have a configured sentence.
 */
#include "app/errors/ErrorManager.h"

#include "app/views/UIManager.h"
#include "app/views/UIView.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/requests/NetworkStatusManager.h"
#include "protocol/config.h"
#include "protocol/protocol_realtime.h"
#include "runtime/core/Log.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using ErrorManagerTest = Testing::GameTest;
using Words = std::vector<std::string>;

TEST_F(ErrorManagerTest, APopupShowsItsTextsAndCallsBackOnce) {
    StartAtHome();
    int closed = 0;
    App().ErrorManager()->ErrorPopup("No way in", "The match is full.", "for the log", "Fine", [&] { ++closed; });
    // The name for analytics is made from the title with its spaces taken out.
    EXPECT_EQ(PlayUntilShown("UIGenericPopupView")->GetComponent<UIView>()->AnalyticsId(), "GenericPopup_Nowayin");
    // The third argument, meant for the log, must not be among the texts on the screen.
    EXPECT_EQ(Texts(), (Words{"No way in", "The match is full.", "Fine"}));
    Press("Fine");
    Play(1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
}

TEST_F(ErrorManagerTest, EachPopupHasItsOwnNameForAnalytics) {
    StartAtHome();
    // The second pass would fail if a popup kept the name that the first one was given.
    for (const std::string title : {"Lost", "Found"}) {
        App().ErrorManager()->ShowErrorPopup(title, "", "Fine", {});
        EXPECT_EQ(PlayUntilShown("UIGenericPopupView")->GetComponent<UIView>()->AnalyticsId(), "GenericPopup_" + title);
        Press("Fine");
        Play(1);
    }
}

TEST_F(ErrorManagerTest, TheRetryPopupsButtonGrantsTheTicket) {
    StartAtHome();
    Words warnings;
    // Listening begins after the start, so the comparison below sees just what the retry request
    // logs. One more line of any kind would fail it.
    Log::Current().OnLine.Add([&](const LogLine& line) { warnings.push_back(line.message); });
    deployment.withoutServer = "Play alone.";
    const auto ticket = NetworkStatusManager::Instance().RequestRetryTicket(3);
    PlayUntilShown("UIGenericPopupView");
    EXPECT_EQ(Texts().at(0), "Trouble Connecting To Server");
    EXPECT_EQ(warnings, Words{"The game's server at " + server.ServerUrl() + " doesn't answer. Play alone."});
    // The popup alone grants nothing: the ticket changes only after the button has been pressed.
    EXPECT_FALSE(ticket->CanRetry());
    Press("RETRY");
    Frame();
    EXPECT_TRUE(ticket->CanRetry());
}

TEST_F(ErrorManagerTest, ErrorsStayInFrontOfAPopupThatMayWaitForThem) {
    StartAtHome();
    const auto ticket = NetworkStatusManager::Instance().RequestRetryTicket(3);
    PlayUntilShown("UIGenericPopupView");
    // The loading popup comes second but must not cover the first. If it did, the press on RETRY
    // couldn't reach its button.
    App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
    PlayUntilShown("UILoadingPopupView");
    Play(1);
    Press("RETRY");
    Frame();
    EXPECT_TRUE(ticket->CanRetry());
}

TEST_F(ErrorManagerTest, OnlyAConfiguredSentenceIsADetail) {
    using Reason = Protocol::RealTime::RealTimeErrorReason;
    // Asked before the game has started, the lookup has to answer with nothing and not fail.
    EXPECT_EQ(ErrorManager::GetNetworkErrorDetail(Reason::Other), std::nullopt);
    // The labels are changed before the start, so that the game loads them in this form. One is
    // missing and the other is empty, and neither may count as a detail.
    server.ChangeConfig([](Config::Data& data) {
        data.labels.erase("ERROR_CONNECTION_DETAIL_OTHER");
        data.labels["ERROR_CONNECTION_DETAIL_USER_NOT_CONNECTED"].labelText->value = "";
    });
    StartAtHome();
    EXPECT_EQ(ErrorManager::GetNetworkErrorDetail(Reason::MaxPlayersReached), "This match is full. Join the next one.");
    // The values 1 to 7 have a sentence except 3. The gaps at 0 and 3 come from the two changed
    // labels, and -1 and 8 lie beyond the ends on either side.
    for (int reason = -1; reason <= 8; ++reason)
        EXPECT_EQ(ErrorManager::GetNetworkErrorDetail(Reason(reason)).has_value(),
                  reason > 0 && reason != 3 && reason < 8)
            << reason;
}

} // namespace
} // namespace Quarrow::Vexa
