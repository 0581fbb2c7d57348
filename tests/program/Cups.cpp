// A whole cup with the local server, from the banner on the home screen to the way back.
#include "app/profile/ProfileManager.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "realtime/match/ZentideSession.h"
#include "tests/program/CollectedEvents.h"
#include "tests/support/Videos.h"
#include "tests/support/game/GameRecord.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"
#include "ui/screens/inbox/UIInboxController.h"

namespace Quarrow::Vexa {
namespace {

class CupTest : public ScreenTest {
protected:
    static constexpr const char* home = "UIGameSelectionView";

    CupTest() { Testing::OpenWebVideosAsStills(); }

    static const ZentideManager& Tournament() { return *App().ZentideManager(); }
    /// Plays ten frames a second, because a cup takes minutes.
    void PassUntil(const std::function<bool()>& condition) {
        constexpr int mostFrames = 3000;
        for (int frame = 0; frame < mostFrames && !condition(); ++frame)
            Frame(0.1);
        ASSERT_TRUE(condition());
    }
    /// Enters the next cup by the banner, before its lobby opens, and accepts its rules.
    void Enter() {
        StartAtHome();
        ListenToAnalytics();
        PlayUntil([] { return Tournament().ZentEventInfo()->phase == EventPhase::Preview; }, 300);
        finger.Tap(UI().CurrentScreenView()->Object().Find("Cup"));
        PlayUntilShown("UIZentideLocationPopupView");
        Press("Not now");
        PlayUntilShown("UIZentideDetailsView");
        PassUntil([this] { return Has(Views(), "UIZentideLegalPopupView"); });
        PlayUntilShown("UIZentideLegalPopupView");
        Press("Accept");
        PlayUntilShown("UIZentLobbyView");
    }
    /// Looks at the question whether to leave the cup.
    void Pause() {
        keyboard.Press(Key::Escape);
        PlayUntilShown("UILeaveCupPopupView");
        keyboard.Press(Key::Escape);
        PlayUntilOnly("UIZentideView");
    }
    /// Checks what the collector has heard of the cup, and returns the last report, which is that of the pause.
    Json TakeCupReports() {
        EXPECT_EQ(App().Analytics()->ZentideId() + App().Analytics()->InstanceId(), "") << "the cup is over";
        Play(12); // until the last ones are sent
        std::vector<Json> events = CollectedEvents(host.facts.persistentFolder);
        std::erase_if(events, [](const Json& event) { return event["ec"] != "GAME" && event["en"] != "ZtInfo"; });
        Words names;
        for (const Json& event : events) {
            names.push_back(event["en"]);
            EXPECT_EQ(event["iid"], events[0]["iid"]);
            EXPECT_EQ(event["ztid"], events[0]["ztid"]);
        }
        EXPECT_EQ(names, (Words{"ZtInfo", "ZtAcceptTerms", "ZtStart", "ZtPause"}));
        EXPECT_TRUE(events.at(0)["ztid"].get<std::string>().starts_with("quick-cup:"));
        EXPECT_TRUE(events.at(2)["rseasonid"].get<std::string>().starts_with("config-weekly_"));
        return events.back();
    }
};

TEST_F(CupTest, ThePlayerComesFromTheBannerIntoTheGameAndHome) {
    Enter();
    PassUntil([] { return Tournament().GlobalActivePlayers() > 50; });
    PassUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
    EXPECT_EQ(Views(), Words{"UIZentideView"});
    PassUntil([this] { return Has(Texts(), "Blocked out"); });
    Play(4);
    Press("Continue"); // without a key, nothing is won
    PlayUntilShown("UIZentideEndGameVideoPopupView");
    Press("Home");
    PlayUntilOnly(home);
}

TEST_F(CupTest, TheServerReplaysTheGameToTheSameScoreAndBoardAndGivesItsPrizes) {
    std::optional<Testing::GameRecord> game, replay;
    server.WatchReplays([&](const std::string&, Engine::DravixEngine& engine) { replay.emplace(engine); });
    Enter();
    PassUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
    Engine::DravixEngine& engine = App().MinigameManager()->MainPlayerEngine();
    game.emplace(engine);
    Engine::ScriptedPlayer player(engine);
    const auto session = std::dynamic_pointer_cast<ZentideSession>(App().MultiplayerManager()->MultiplayerSession());
    int pausedScore = 0;
    PassUntil([&] {
        // The first gate stays without a point, and so brings garbage.
        for (int act = 0; act < 9 && App().MinigameManager()->IsPlayerPlaying() && engine.Step() > 1800; ++act)
            player.Act();
        if (engine.Step() > 4000 && pausedScore == 0) {
            pausedScore = engine.CurrentScore();
            Pause();
        }
        return session->CurrentSessionStatus() != ZentideStatus::StartGame;
    });
    EXPECT_EQ(session->CurrentSessionStatus(), ZentideStatus::ZentideYouWin);
    Settle(); // until then, the server may write into the record
    EXPECT_GT(game->moments.size(), 100u);
    EXPECT_EQ(game->moments, replay->moments);
    EXPECT_NE(game->moments.front().find("X  X  X  X  X  X  X  X  X"), std::string::npos) << game->moments.front();
    std::vector<std::string> prizes;
    for (const Profile::InboxMessage& message : server.Player().inboxMessages)
        prizes.push_back(message.prizeDrawId);
    std::ranges::sort(prizes);
    EXPECT_EQ(prizes, (Words{"champion", "high-score", "third-gate", "top-10", "top-3"}));
    replay.reset();

    for (double played = 0; played < 120 && Views() != Words{home}; played += 0.5) {
        for (const char* label : {"Continue", "Home"})
            if (Has(Texts(), label))
                Press(label);
        Play(0.5);
    }
    EXPECT_TRUE(Has(reports, "cup won") && Has(reports, "place 1"));
    const Json pause = TakeCupReports();
    EXPECT_EQ(pause["trial"], 2);
    EXPECT_EQ(pause["score"], pausedScore);
    EXPECT_GT(pause["fscore"], pausedScore / 2) << "the goals are low";
    EXPECT_EQ(pause["zttgrows"], 2);
    EXPECT_EQ(pause["ztpartstart"], 100);
    UI().ShowScreen<UIInboxController>(ViewModelID::UIInboxView);
    PlayUntilShown("UIInboxView");
    Play(2); // until the messages have come in
    Press("You won $1,000");
    PlayUntilShown("UIInboxMessageDetailsView");
    Play(2);
    EXPECT_TRUE(Has(Texts(), "Claim your prize"));
}

} // namespace
} // namespace Quarrow::Vexa
