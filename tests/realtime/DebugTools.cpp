// What developers use: the link without a server, and the log on the screen.
#include "protocol/config.h"
#include "protocol/protocol_matchmaker.h"
#include "realtime/connection/DummyRealTimeServerConnection.h"
#include "realtime/debug/RealTimeLogger.h"
#include "realtime/match/MultiplayerManager.h"
#include "realtime/match/VantorSession.h"
#include "tests/support/game/GameTest.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {
namespace {

class DebugTools : public Testing::GameTest {
protected:
    // The character is cast straight to a Key, so callers pass digits and lower-case letters.
    // Control and the key go into one Press.
    void PressWithControl(char key) { keyboard.Press({Key::LeftControl, Key(key)}); }
};

TEST_F(DebugTools, ABattleIsPlayedByKeys) {
    server.ChangeConfig([](Config::Data& data) { // a solo game with a gate of one second
        data.trialsDatas["no-gates"].gates = {"gate-1"};
        data.trialGateDatas["gate-1"].duration = 60;
    });
    StartAtHome();
    MultiplayerManager& manager = *App().MultiplayerManager();
    const auto link = SceneObject::Create("RealtimeServer")->AddComponent<DummyRealTimeServerConnection>();
    manager.InitializeRealtimeConnection(link);
    link->ConnectToServer({}, {}, 0, {}, {});
    Play(1.1);
    const auto session = std::dynamic_pointer_cast<VantorSession>(manager.MultiplayerSession());
    ASSERT_TRUE(session);
    EXPECT_EQ(session->AlivePlayersCount(), 7);

    // Each row builds on the one before, so the order matters: '1' lifts the count from 7 to 8,
    // '2' takes it back to 7, and '6' lowers it to 6 while the status stays StartGame.
    const std::tuple<char, VantorStatus, int> keys[] = {
        {'1', VantorStatus::LobbyWaiting, 8},   {'2', VantorStatus::LobbyWaiting, 7},
        {'3', VantorStatus::LobbyCountDown, 7}, {'4', VantorStatus::LobbyCountDownCanceled, 7},
        {'5', VantorStatus::StartGame, 7},      {'6', VantorStatus::StartGame, 6},
        {'q', VantorStatus::VantorYouLose, 6},  {'0', VantorStatus::VantorYouWin, 6}};
    for (const auto& [key, status, players] : keys) {
        PressWithControl(key);
        EXPECT_EQ(session->CurrentSessionStatus(), status) << key;
        EXPECT_EQ(session->AlivePlayersCount(), players) << key;
    }

    // Counting starts only here, because 'q' and '0' have just set a defeat and a win that must
    // not enter these sums.
    int losses = 0, wins = 0;
    session->OnCurrentPlayerLose.Add([&] { ++losses; });
    session->OnCurrentPlayerWin.Add([&] { ++wins; });
    StartSolo();
    Play(3);
    EXPECT_EQ(std::pair(losses, wins), std::pair(0, 1)) << "who passes the last gate has won";

    // The keys have left 6 players, and 6.1 seconds of this routine bring them down to 4. The
    // handle is kept to stop it before the next key is tried.
    const RoutineHandle departures = link->StartRoutine(link->RemoveGhosts());
    Play(6.1);
    EXPECT_EQ(session->AlivePlayersCount(), 4);
    departures.Stop();
    PressWithControl('9');
    EXPECT_TRUE(session->IsDisconnected());
    App().RestartApp();
    // The app is captured before the wait begins, so the condition follows the one that is going
    // away and not a successor.
    PlayUntil([app = AppManager::Instance()] { return !app; });
    EXPECT_TRUE(link) << "it survives the loading of another scene";
}

TEST_F(DebugTools, AKeyAwardsEachPrizeOfATournamentOnce) {
    StartAtHome();
    const auto link = SceneObject::Create("RealtimeServer")->AddComponent<DummyRealTimeServerConnection>();
    std::vector<std::string> awarded;
    // The listener records the prize in the bag while the event is still running, so the next
    // press finds it already achieved.
    link->OnPrizeDrawAchieved.Add([&](const std::string& id) {
        awarded.push_back(id);
        App().ZentideManager()->PrizeDrawBag()->AchievePrizeDraw(id);
    });
    PressWithControl('j');
    EXPECT_TRUE(awarded.empty()) << "the player hasn't entered a tournament";

    App().ZentideManager()->EnterZentide(*App().ZentideManager()->EventToEnter());
    const std::shared_ptr<PrizeDrawBag> prizes = App().ZentideManager()->PrizeDrawBag();
    // With a single prize, awarding each one would look the same as awarding the first.
    ASSERT_GT(prizes->AllPrizeDraws().size(), 1u);
    // Two presses more than there are prizes: the surplus must award nothing, or the comparison
    // below fails.
    for (std::size_t i = 0; i < prizes->AllPrizeDraws().size() + 2; ++i)
        PressWithControl('j');
    std::vector<std::string> all;
    for (const Config::PrizeDraw& prizeDraw : prizes->AllPrizeDraws())
        all.push_back(prizeDraw.prizeDrawId);
    // The order is left open, but a missing or repeated id fails.
    EXPECT_TRUE(std::ranges::is_permutation(awarded, all));
}

TEST_F(DebugTools, ALineOfTheLogGoesAfterAWhile) {
    const auto log = Make(R"(<Object><Canvas/><Object name="Log" template="widgets/RealTimeLogger"/></Object>)")
                         ->GetComponentInChildren<RealTimeLogger>();
    const Ref<Text> label = log->Object().GetComponentInChildren<Text>();
    EXPECT_EQ(&RealTimeLogger::Instance(), log.Get());
    EXPECT_EQ(label->Content(), "STARTED");
    // Lines last two seconds and three fit at once, so the fourth pushes out "1".
    log->Setup(2, 3);
    for (const char* line : {"1", "2", "3", "4"})
        log->Log(line);
    EXPECT_EQ(label->Content(), "2\n3\n4");
    Play(2.1);
    // All lines are now older than two seconds, yet the newest stays.
    EXPECT_EQ(label->Content(), "4");
}

} // namespace
} // namespace Quarrow::Vexa
