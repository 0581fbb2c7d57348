/*
 * Drives the tournament's manager directly, without the lobby's screen, by moving the clock,
 * editing the player and handing it channel messages. The tests follow a cup from its preview to
 * its end, and check what stays fixed once the player has entered. Messages come in through
 * Receive and are observed through the manager's events, while reactions go out through a sender
 * that runs between StartStats and StopStats. Requests are read back from the local server, which
 * must be told to record before they are sent.
 */
#include "backend/ConfigManager.h"
#include "protocol/protocol_zentide.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/device/Preferences.h"
#include "tests/support/game/BattleLink.h"
#include "tests/tournament/OneCupTest.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::Common;
using namespace Protocol::Zentide;

class CupManagerTest : public OneCupTest {
protected:
    static ZentideManager& Manager() { return *App().ZentideManager(); }
    static void Receive(const ZentidePubSubMessage& message) { Manager().ProcessPubSubMessage(message); }
    /// The reactions of each request, as "heart 3, wave 1".
    Words SentReactions() {
        Words sent;
        // Reads what has been recorded so far without clearing it, so a later call lists the
        // earlier requests again. An unchanged size therefore means that nothing more was sent.
        for (const Local::Request& request : server.Requests(Protocol_ZentideConstants::ZentideReactionUrl)) {
            std::string kinds;
            const auto body = VEXA::Decode<ZentideReactionRequest>(VEXA::Encoding::Tiny, request.body);
            for (const EmoticonMessage& kind : body.emoticons)
                kinds += Format("{0}{1} {2}", kinds.empty() ? "" : ", ", kind.emoticonID, kind.count);
            sent.push_back(kinds);
        }
        return sent;
    }
};

TEST_F(CupManagerTest, ItKnowsTheWindowAndLooksAnewWhenThatIsOverOrTheRegionChanges) {
    StartAt(7200);
    int looks = 0;
    Manager().OnZentEventChange.Add([&](auto&&) { ++looks; });
    // Counts down to the start: 10 is ten seconds before it, -2 two seconds after. The clock is
    // moved first, then the phase and the closed flag are read together.
    const auto phaseAt = [&](double secondsBefore) {
        GoTo(secondsBefore);
        return std::pair(Manager().ZentEventInfo()->phase, Manager().ZentEventInfo()->LobbyClosed());
    };
    EXPECT_EQ(phaseAt(10), std::pair(EventPhase::Preview, false));
    EXPECT_EQ(looks, 0);
    EXPECT_EQ(phaseAt(-2), std::pair(EventPhase::Main, false));
    EXPECT_EQ(looks, 1);
    EXPECT_EQ(phaseAt(-56), std::pair(EventPhase::Main, true));
    EXPECT_FALSE(Manager().EventToEnter());
    EXPECT_EQ(phaseAt(-187), std::pair(EventPhase::Recap, true));
    // Once the cup is over, LobbyClosed is false again although there is nothing to enter. Ask
    // EventToEnter whether the player can get in, not that flag alone.
    EXPECT_EQ(phaseAt(-200), std::pair(EventPhase::NonEvent, false));
    EXPECT_FALSE(Manager().EventToEnter());

    looks = 0;
    server.EditPlayer([](Profile::Player& player) { player.zentideInfo->regionId = "australia"; });
    ProfileManager::Instance().ApplyUpdate(server.Player());
    EXPECT_EQ(looks, 1);
    EXPECT_EQ(Manager().ZentEventInfo()->eventId, "harbour-cup");
    // No cup is found for this region, so the default region's is used. The clock still stands 200
    // seconds after its start, hence no event.
    server.EditPlayer([](Profile::Player& player) { player.zentideInfo->regionId = "atlantis"; });
    ProfileManager::Instance().ApplyUpdate(server.Player());
    EXPECT_EQ(Manager().ZentEventInfo()->phase, EventPhase::NonEvent) << "the default region's cup is over";
}

TEST_F(CupManagerTest, TheCupThatThePlayerHasEnteredStaysTheSame) {
    StartAt(-2);
    EXPECT_FALSE(Manager().PrizeDrawBag());
    Manager().EnterZentide(*Manager().EventToEnter());
    const auto bag = Manager().PrizeDrawBag();
    ASSERT_TRUE(bag);
    GoTo(-200);
    EXPECT_EQ(Manager().ZentEventInfo()->phase, EventPhase::NonEvent);
    EXPECT_EQ(Manager().EnteredEvent()->eventId, "quick-cup");
    // Compares the bag itself and not just its contents: while the player is in, the manager must
    // not build a new one, even though the current event has moved on.
    EXPECT_EQ(Manager().PrizeDrawBag(), bag);
    Manager().ExitZentide();
    EXPECT_FALSE(Manager().PrizeDrawBag());
    // After the exit EnteredEvent is still usable, but now follows the current event, which is
    // over.
    EXPECT_EQ(Manager().EnteredEvent()->phase, EventPhase::NonEvent);
}

TEST_F(CupManagerTest, TheRulesAreAcceptedForOneRepetition) {
    StartAt(600);
    ZentEventInfo cup = *Manager().ZentEventInfo();
    cup.repeatCount = 12;
    // The stored key is the event's id followed directly by its repeat count. Both must match, so
    // "quick-cup13" and "friday-cup12" are asked about again.
    Preferences::SetString("CurrentAcceptedLegalKey", "quick-cup12");
    const auto expectAsked = [&](bool asked) {
        int accepted = 0;
        Manager().CheckLegalAgreement(cup, [&](const ZentEventInfo&) { ++accepted; });
        // The callback must have run by the time the call returns if the rules were accepted
        // before, and must not have run if the player has yet to be asked.
        EXPECT_EQ(accepted, asked ? 0 : 1) << cup.eventId << cup.repeatCount;
        EXPECT_EQ(Manager().DidAcceptLegalAgreement(cup), !asked);
        Play(0.1);
    };
    expectAsked(false);
    cup.repeatCount = 13;
    expectAsked(true);
    cup.repeatCount = 12;
    cup.eventId = "friday-cup";
    expectAsked(true);
}

TEST_F(CupManagerTest, AMessageOfTheChannelIsToldInOrder) {
    StartAt(600);
    // The handlers are added in another order than the one expected below, so the sequence of the
    // reports comes from the manager and not from the order of subscription.
    Manager().OnMinigameMessageReceived.Add([&](const MiniGameMessage& m) { reports.push_back(m.firstPlayer->name); });
    Manager().OnPlayersConnected.Add(
        [&](const auto& players) { reports.push_back(Format("{0} came", players.size())); });
    Manager().OnEmoticonsReceived.Add([&](const auto& kinds) { reports.push_back(kinds.front().emoticonID); });
    Manager().OnCountersUpdate.Add(
        [&](int a, int b, int c, int d) { reports.push_back(Format("{0} {1} {2} {3}", a, b, c, d)); });

    ZentidePubSubMessage message;
    message.zentideCounters = ZentideCounters(80, 100, 3, 4);
    message.lobbyMessage = LobbyMessage({EmoticonMessage("heart", 2)}, {PlayerConnectMessage()});
    message.miniGameMessage = MiniGameMessage(LobbySocialInfo("Sol", "Perth", "owl"));
    Receive(message);
    EXPECT_EQ(std::exchange(reports, {}), (Words{"80 100 3 4", "heart", "1 came", "Sol"}));
    EXPECT_EQ(Manager().BeatenPlayers(), 1);
    EXPECT_EQ(Manager().BeatPercentage(), 75);

    message.lobbyMessage = LobbyMessage();
    message.miniGameMessage.reset();
    Receive(message);
    EXPECT_EQ(reports, Words{"80 100 3 4"});
    // A message without a winner leaves the last one in place. ResetStats clears it, and the
    // player's own name takes over.
    EXPECT_EQ(Manager().FirstPosition().name, "Sol");
    Manager().ResetStats();
    EXPECT_EQ(Manager().GlobalInitialPlayers() + Manager().BeatenPlayers() + Manager().BeatPercentage(), 0);
    EXPECT_EQ(Manager().FirstPosition().name, "Tess");
}

TEST_F(CupManagerTest, ReactionsAreSentTogetherWhileTheStatisticsRun) {
    using Protocol::MatchMaker::MatchMakerZentideInfo;
    StartAt(-2);
    MatchMakerZentideInfo match("world", "city", "channel", "key", ZentidePubSubMessage());
    match.zentidePubSubMessage->zentideCounters = ZentideCounters(7, 9, 1, 1);
    Manager().SetMatchMakerZentideInfo(match);
    server.RecordRequests();
    const auto react = [](const Words& reactions) {
        for (const std::string& id : reactions)
            Manager().SendReaction(id);
    };
    react({"heart", "wave", "heart", "heart"});
    Play(3);
    // Nothing goes out while the statistics are stopped, but the reactions are kept: after
    // StartStats they arrive as one request, added up by kind.
    EXPECT_EQ(SentReactions(), Words());

    Manager().StartStats(true);
    EXPECT_EQ(Manager().GlobalActivePlayers(), 7) << "what the match maker has told";
    // A second start must not set up a second sender, and the second stop further down must do no
    // harm either.
    Manager().StartStats(true);
    Play(2);
    EXPECT_EQ(SentReactions(), Words{"heart 3, wave 1"});
    react({"wave"});
    Manager().StopStats();
    EXPECT_FALSE(App().MultiplayerManager()->PubNubConnection());
    Play(3);
    // The wave was given just before the stop and remains unsent, so the count stays at the one
    // request from before.
    EXPECT_EQ(SentReactions().size(), 1u);
    Manager().StopStats();

    // The next sender would send the rest, but the cup is over by then.
    GoTo(-200);
    Manager().StartStats(true);
    Play(2);
    Manager().StopStats();
    EXPECT_EQ(SentReactions().size(), 1u);
}

} // namespace
} // namespace Quarrow::Vexa
