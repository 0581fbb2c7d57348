// The waiting room of a tournament, and the ways out of it.
#include "app/polling/PollingManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/requests/IServerConnection.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/device/Preferences.h"
#include "tests/backend/content/OfferedBundles.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"
#include "tournament/details/UIZentideDetailsController.h"

namespace Quarrow::Vexa {
namespace {

using Local::Fault;
using Protocol::MatchMaker::MatchMakingStatus;

// Reaches the waiting room by moving the local server's clock until the next opening is near, then
// lets time run or makes a request fail. In Views() a popup follows the screen it lies on:
// {details, rules} is the question for the rules above the waiting room.
class DetailsTest : public ScreenTest {
protected:
    static constexpr auto home = "UIGameSelectionView", details = "UIZentideDetailsView",
                          rules = "UIZentideLegalPopupView", search = "UIMatchLoadingPopupView",
                          lobby = "UIZentLobbyView", list = "UIPrizeDrawsListPopupView";

    static ZentideManager& Tournament() { return *App().ZentideManager(); }
    // Measured by the app's own idea of the time and of the current cup, so there must be a cup
    // when it is called.
    static double SecondsToOpening() {
        return std::chrono::duration<double>(Tournament().ZentEventInfo()->PreviewRemainingTime()).count();
    }
    void Tap(const char* part) { finger.Tap(UI().CurrentScreenView()->Object().Find(part)); }
    /// Taps the next cup's banner this long before its lobby opens.
    void Enter(double secondsToOpening = 40) {
        // A test may have started the app itself, after changing the configuration or the player,
        // and some enter several times in one run.
        if (!AppManager::Instance())
            StartAtHome();
        PlayUntilOnly(home);
        // Otherwise the question for the location could come between the banner and the waiting
        // room.
        Preferences::SetInt("LocationBannerDontShowAgain", 1);
        const Ticks toOpening =
            Tournament().GetNextZentEvent(EventPhase::Main)->startTime - ServerTimeManager::GetUTC();
        // Moves the server's clock to two seconds before the wanted moment. With the opening 600
        // seconds away and 40 wanted, the lead grows by 600 - 42 = 558. The two seconds leave time
        // for the reply, after which the loop below waits for the rest to pass.
        serverClockLead = serverClockLead.load() + toOpening
                          - std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(secondsToOpening + 2));
        ServerTimeManager::Instance().ResetSamples(); // the next reply sets the time
        App().PollingManager()->ForcePollAll();
        // The phase is checked too, because a remaining time below the limit would also be true
        // after the opening.
        PlayUntil([&] {
            return Tournament().ZentEventInfo()->phase == EventPhase::Preview && SecondsToOpening() < secondsToOpening;
        });
        Tap("Cup");
    }
    // Three seconds ahead, so the opening happens while the waiting room is being shown or soon
    // after.
    void EnterUntil(const char* view) {
        Enter(3);
        PlayUntilShown(view);
    }
    // Replaces the server's reply to the search, so it must be called before the press that starts
    // one. The body carries a player beside the status, as the app decodes both. It stays in force
    // until ClearFaults.
    void AnswerSearch(MatchMakingStatus status) {
        const Protocol::MatchMaker::MatchMakerStartResponse answer(status);
        server.Inject(Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, answer, Profile::Player())), {matchUrl});
    }
    /// Nothing may lead away from home again, even when the lobby is open.
    void ExpectToStayHome() {
        // Being home once is not enough: a late reply or the opening itself could still lead away,
        // so five more seconds are played.
        PlayUntilOnly(home);
        Play(5);
        EXPECT_EQ(Views(), Words{home});
        EXPECT_FALSE(App().MultiplayerManager()->RealtimeServer());
    }

    const std::string matchUrl = Protocol::Zentide::Protocol_ZentideConstants::ZentideMatchUrl;
};

TEST_F(DetailsTest, TheyTellWhatTheCupIsAndLeadToItsPrizes) {
    Enter();
    PlayUntilOnly(details);
    Play(0.5);
    for (const char* text : {"Quick Cup", "3 gates", "2 minutes", "$2,500", "See all prizes"})
        EXPECT_TRUE(Has(Texts(), text)) << text;

    // Changes the money format of all prize sets and asks for a poll, so that the open screen has
    // to write its amounts anew: 2500 becomes "€2,500" without being left and entered again.
    const auto payIn = [this](const std::string& money) {
        server.ChangeConfig([&](Config::Data& data) {
            for (auto& [id, prizes] : data.prizeDrawSets)
                prizes.currencyFormat = money;
        });
        App().ServerConnection()->RequestPlayerPoll();
    };
    // Copied before the first change, since payIn overwrites it and the list below expects
    // dollars.
    const std::string dollars = ConfigManager::Active().prizeDrawSets.begin()->second.currencyFormat;
    payIn("€#,##0");
    PlayUntil([this] { return Has(Texts(), "€2,500"); });
    payIn(dollars);
    PlayUntil([this] { return Has(Texts(), "$2,500"); });

    for (const char* button : {"Prizes", "Share"}) {
        Tap(button);
        // The second press falls while the list is still on its way. It must not open another one,
        // or the single "Back" below would not lead to the bare waiting room.
        Tap(button);
        PlayUntilShown(list);
        Play(1);
        // The headline is the sum of the prizes times their winners: 1000 + 3 × 200 + 10 × 40 + 5
        // × 50 + 5 × 50 = 2500.
        EXPECT_EQ(Texts(), (Words{"Play-money prizes",
                                  "$2,500",
                                  "Champion",
                                  "Win the cup",
                                  "$1,000",
                                  "Top 3",
                                  "Finish among the first three",
                                  "$200",
                                  "×3",
                                  "Top 10",
                                  "Finish among the first ten",
                                  "$40",
                                  "×10",
                                  "Third gate",
                                  "Get through the third gate",
                                  "$50",
                                  "×5",
                                  "High score",
                                  "Score 5,000 points",
                                  "$50",
                                  "×5",
                                  "Back"}));
        Press("Back");
        PlayUntilOnly(details);
    }
    keyboard.Press(Key::Escape);
    PlayUntilOnly(home);
}

TEST_F(DetailsTest, TheLobbyIsEnteredOnceWhenItOpens) {
    Enter();
    PlayUntilOnly(details);
    // The list is left open on purpose: the opening has to put the rules in its place, not on top
    // of it.
    Tap("Prizes");
    PlayUntilShown(list);
    PlayUntilShown(rules, 60);
    PlayUntil([&] { return Views() == Words{details, rules}; });
    // Hearing of the same open lobby again must not bring the question a second time.
    Tournament().UpdateZentideEvent(true);
    Frames(10);
    EXPECT_EQ(Views(), (Words{details, rules}));
    Press("Accept");
    PlayUntilOnly(lobby);
}

TEST_F(DetailsTest, TheOpeningEndsTheQuestionForReminders) {
    // The cup needs a reminder of its own, or the banner's part in the waiting room would have
    // nothing to offer.
    server.ChangeConfig([](Config::Data& data) {
        data.zentideNotifications.emplace_back("quick-cup", 60, "Quick Cup", "A minute to go");
    });
    StartAtHome();
    // With the channel forbidden, the press on "Remind" opens the popup that the opening then has
    // to replace.
    host.status.notificationChannelEnabled = false;
    LeaveAndReturn();
    Enter(20);
    PlayUntilOnly(details);
    finger.Tap(UI().CurrentScreenView()->Object().Find("Cup/Offer/Remind"));
    PlayUntilShown("UITurnOnNotificationsPopupView");
    PlayUntil([&] { return Views() == Words{details, rules}; }, 30);
}

TEST_F(DetailsTest, AnOpeningIsNotMissedWhileTheScreenLoads) {
    Enter(0.2);
    EXPECT_EQ(Views(), Words{home});
    EXPECT_GT(SecondsToOpening(), 0);
    // Less than 0.2 seconds are left, so this one long frame steps over the opening before the
    // waiting room is there to notice it.
    Frame(0.3);
    PlayUntil([&] { return Views() == Words{details, rules}; }, 3);
}

TEST_F(DetailsTest, WhoCannotWinPrizesIsAskedNothing) {
    StartAtHome();
    // Needs a running app, hence the start ahead of Enter, which then leaves it as it is.
    ProfileManager::Player()->zentideInfo->eligible = false;
    Enter(1);
    bool wasAsked = false;
    PlayUntil([&] {
        // The condition runs again and again while waiting, so it also catches a question that
        // came and went before the lobby.
        wasAsked |= Has(Views(), rules);
        return Views() == Words{lobby};
    });
    EXPECT_FALSE(wasAsked);
}

TEST_F(DetailsTest, ThePlayerWhoDoesNotAnswerIsTakenHomeWhenTheLobbyCloses) {
    EnterUntil(rules);
    // The lobby closes about a minute after it opens, so the limit of 90 seconds leaves some room.
    PlayUntilShown("UIGenericPopupView", 90);
    EXPECT_TRUE(Has(Texts(), "This lobby has closed"));
    Press("OK");
    ExpectToStayHome();
}

TEST_F(DetailsTest, EveryFailureOfTheSearchLeadsHome) {
    const std::pair<MatchMakingStatus, const char*> cases[] = {
        {MatchMakingStatus::TimeOut, "The match already started."},
        {MatchMakingStatus::LocationError, "Location has changed. Try Again"},
    };
    for (const auto& [status, told] : cases) {
        Preferences::SetString("CurrentAcceptedLegalKey", "");
        EnterUntil(rules);
        AnswerSearch(status);
        Press("Accept");
        PlayUntilShown("UIGenericPopupView");
        EXPECT_TRUE(Has(Texts(), told)) << told;
        Press("OK");
        ExpectToStayHome();
        // The injected answer would otherwise also meet the search of the next round.
        server.ClearFaults();
    }
}

TEST_F(DetailsTest, ASearchThatIsCancelledLeavesNothingBehind) {
    EnterUntil(rules);
    server.Inject(Fault::Stall(), {matchUrl});
    // Compares only the end of the address, as the call may carry the server's origin in front of
    // the path.
    isStalled = [&](const WebCall& call) { return call.url.ends_with(matchUrl); };
    Press("Accept");
    PlayUntilShown(search);
    Press("Cancel");
    // The fault goes first and the held reply is let through after it, so that an answer to the
    // cancelled search does arrive. It must not open the lobby any more.
    server.ClearFaults();
    server.Release();
    ExpectToStayHome();
}

TEST_F(DetailsTest, AServerWhoseTemplateNamesAnUnknownFieldIsOfAnotherVersion) {
    const std::string place = AssetBundle::Place("templates/TournamentDetails") + ".xml";
    // Offers a bundle whose template has an attribute that KeyShortcut doesn't know. It has to be
    // in place before Enter starts the app.
    Testing::Offer(server, "tournament", Testing::Zip({{place, R"(<Object> <KeyShortcut older="#"/> </Object>)"}}));
    Enter();
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "Different versions"));
    EXPECT_FALSE(TakeErrors().empty());
    Press("OK");
    ExpectToStayHome();
}

TEST_F(DetailsTest, WithoutACupTheyLeadHome) {
    server.ChangeConfig([](Config::Data& data) { data.zentideEvents.Renew(); });
    StartAtHome();
    // Shown directly, because without a cup there is no banner to tap. The screen must find its
    // own way home.
    UI().ShowScreen<UIZentideDetailsController>(ViewModelID::UIZentideDetailsView);
    PlayUntilShown(details);
    ExpectToStayHome();
}

} // namespace
} // namespace Quarrow::Vexa
