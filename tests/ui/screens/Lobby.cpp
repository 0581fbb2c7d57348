// The way into a battle: the search that the home screen starts, and the lobby.
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/video/VideoManager.h"
#include "game/session/MinigameManager.h"
#include "protocol/protocol_matchmaker.h"
#include "realtime/connection/DummyRealTimeServerConnection.h"
#include "realtime/match/MultiplayerManager.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/battle/UILobbyController.h"
#include "ui/widgets/VantorAvatarWidget.h"

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::MatchMaker;
using namespace Protocol::RealTime;
using Local::Fault;

/// Raises only the events that the test raises, and notes what the player does.
class ScriptedLink : public DummyRealTimeServerConnection {
public:
    // Connects to nothing: it notes the session id and keeps the failure callback, so a test
    // decides if and when the connection fails by calling fail. The other callback is ignored.
    void ConnectToServer(const MatchMakerInfo& info, const PlayerAnalyticsInfo& analytics, std::int32_t, Action,
                         Action failCallback) override {
        notes.push_back("connect " + info.playerSessionId);
        instanceId = analytics.instanceID;
        fail = std::move(failCallback);
    }
    void NotifyLobbyDisconnect() override { notes.push_back("left"); }
    void Destroy() override { notes.push_back("destroyed"); }

    // Hands over the notes and leaves the list empty, so each expectation covers just what
    // happened since the last call.
    std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }

    std::string instanceId;
    Action fail;

private:
    std::vector<std::string> notes;
};

// Two calls with the same name give players that can't be told apart, which the test of comings
// and goings uses to seat two of them.
RealTimePlayer Named(const std::string& name) {
    RealTimePlayer player(name, -1);
    player.name = name;
    player.avatarID = "owl";
    return player;
}

class LobbyTest : public ScreenTest {
protected:
    // Puts a ScriptedLink in the place of each connection that the app creates, so that no test
    // reaches a real server.
    void SetUp() override {
        StartAtHome();
        App().MultiplayerManager()->OnRealtimeServerCreated.Add([this](Ref<IRealTimeServerConnection> created) {
            // A ScriptedLink is left alone. Without this return, handing one over below could
            // start another replacement if that raises the event again.
            if (created.As<ScriptedLink>())
                return;
            created->Destroy();
            link = SceneObject::Create("Link")->AddComponent<ScriptedLink>();
            App().MultiplayerManager()->InitializeRealtimeConnection(Ref(link));
        });
    }

    void AnswerSearch(MatchMakingStatus status) {
        MatchMakerStartResponse answer(status);
        if (status == MatchMakingStatus::MatchFound)
            answer.matchMakerInfo = MatchMakerInfo("m", "10.0.0.5", 80, "a/b/c", "seat");
        // Drops the answer of an earlier search, which would otherwise stay in place beside the
        // new one.
        server.ClearFaults();
        server.Inject(Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, answer, Profile::Player())),
                      {Protocol_MatchMakerConstants::MatchMakerStartUrl});
    }
    void Search(MatchMakingStatus status = MatchMakingStatus::MatchFound) {
        AnswerSearch(status);
        // Forgets the link of an earlier match, so that waiting for a link can't end before this
        // search has made its own.
        link = nullptr;
        Press("Battle");
    }
    /// The server lets the player in, who sees those that are there already.
    void Join(const Words& others = {}) {
        PlayUntil([&] { return bool(link); });
        PlayerIsConnectedEventPayload joined;
        joined.maxPlayers = 100;
        RealTimePlayer own = Named("Tess");
        // The player's own entry goes by the gamer id of the profile, not by what Named gives it,
        // and takes slot 0.
        own.playerID = ProfileManager::Player()->basicInfo->gamerId;
        joined.playersInGame[0] = own;
        // The number of entries so far is the next slot: with Tess at 0, Ann gets 1 and Bo gets 2.
        for (const std::string& name : others)
            joined.playersInGame[std::int8_t(joined.playersInGame.size())] = Named(name);
        link->OnCurrentPlayerConnected(joined);
    }
    void EnterLobby(const Words& others = {}) {
        Search();
        Join(others);
        PlayUntilOnly("UILobbyView");
        // Drops "connect seat", so tests that start in the lobby see only what the player does
        // there.
        link->TakeNotes();
    }
    // Finding the home view on top isn't enough: its video must play again, the connection must be
    // gone, and a visit to another screen and back shows that nothing left over swallows the
    // input.
    void ExpectUsableHome() {
        PlayUntilOnly("UIGameSelectionView");
        PlayUntil([] { return App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::HomePlayer)->IsPlaying(); });
        EXPECT_FALSE(App().MultiplayerManager()->RealtimeServer());
        Press("Themes");
        PlayUntilOnly("UIThemeSelectionView");
        finger.Tap(Part("Back"));
        PlayUntilOnly("UIGameSelectionView");
    }

    // Searches the current screen, not the popups above it. The labels are looked up anew on each
    // call, so a test may use it across a change of screen.
    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    /// Empty while the label is hidden.
    static std::string Shown(std::string_view path) {
        const Ref<SceneObject> label = Part(path);
        return label->IsActive() ? label->GetComponent<Text>()->Content() : "";
    }
    /// The names on the taken seats, with "-" for a free one before a taken one.
    static Words Seats() {
        Words names;
        // The length up to the last taken seat, by which the free seats behind it are cut off.
        // Tess, Ann, free, Bo, free gives 4, and so Tess, Ann, -, Bo.
        std::size_t taken = 0;
        for (const Ref<VantorAvatarWidget>& seat : Part("Grid")->GetComponentsInChildren<VantorAvatarWidget>()) {
            names.push_back(seat->HasPlayer() ? std::string(seat->RealTimePlayer()->name) : "-");
            taken = seat->HasPlayer() ? names.size() : taken;
        }
        names.resize(taken);
        return names;
    }

    Ref<ScriptedLink> link;
};

TEST_F(LobbyTest, OnePressLeadsThroughTheSearchToTheLobby) {
    auto& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    Search();
    PlayUntilShown("UIMatchLoadingPopupView");
    EXPECT_FALSE(App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::HomePlayer)->IsPlaying());
    PlayUntil([&] { return bool(link); });
    EXPECT_EQ(link->TakeNotes(), Words{"connect seat"});
    EXPECT_FALSE(link->instanceId.empty());
    // The id that the connection is given must be the one that analytics reports, or the two
    // records of a match couldn't be matched.
    EXPECT_TRUE(Has(analytics.Take(), "InstanceId|" + link->instanceId));
    Play(5);
    EXPECT_EQ(Views().back(), "UIMatchLoadingPopupView") << "the server hasn't let the player in yet";

    Join({"Ann", "Bo"});
    PlayUntilOnly("UILobbyView");
    EXPECT_EQ(Seats(), (Words{"Tess", "Ann", "Bo"}));
    EXPECT_EQ(Shown("Players"), "3 of 100 players");
    EXPECT_EQ(Shown("RoomId"), "Room 10.0.0.5:80");
    // The joined text is empty only if none of the three labels shows anything, as neither a
    // countdown nor a ping has come yet.
    EXPECT_EQ(Shown("Seconds") + Shown("StartsIn") + Shown("Ping"), "");
}

TEST_F(LobbyTest, EveryFailureOfTheSearchIsToldAndLeavesAUsableHome) {
    ListenToAnalytics();
    // Each row holds the answer to the search, what happens afterwards, the reported reason and
    // the text for the player. The first two fail through the answer alone, so their action is
    // empty. The others read link when they are called, and so get the link of their own round.
    const std::tuple<MatchMakingStatus, Action, const char*, const char*> cases[] = {
        {MatchMakingStatus::TimeOut, [] {}, "AlreadyStarted", "The match already started."},
        {MatchMakingStatus::LocationError, [] {}, "LocationChanged", "Location has changed. Try Again"},
        {MatchMakingStatus::MatchFound, [&] { link->fail(); }, "RealtimeConnectionFailed", "Something went wrong"},
        {MatchMakingStatus::MatchFound,
         [&] { link->OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::RealTimeError)); },
         "RealtimeConnectionFailed", "Something went wrong"},
    };
    for (const auto& [status, happens, reported, told] : cases) {
        Search(status);
        if (status == MatchMakingStatus::MatchFound)
            PlayUntil([&] { return bool(link); });
        reports.clear();
        happens();
        PlayUntilShown("UIGenericPopupView");
        EXPECT_TRUE(Has(Texts(), told)) << told;
        // Compares the whole list, so a failure that is reported twice fails the test too.
        EXPECT_EQ(reports, Words{std::string("before lobby ") + reported});
        Press("OK");
        ExpectUsableHome();
    }
}

TEST_F(LobbyTest, ABannedPlayerIsToldAtOnce) {
    ProfileManager::Player()->basicInfo->banState = Profile::BanState::Banned;
    server.RecordRequests();
    Press("Battle");
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "Banned"));
    Press("OK");
    ExpectUsableHome();
    // The ban is read from the profile, so the search must not even ask the server.
    EXPECT_TRUE(server.Requests(Protocol_MatchMakerConstants::MatchMakerStartUrl).empty());
}

TEST_F(LobbyTest, TheSearchCanBeCancelledAtAnyTime) {
    // With this answer the search stays open without a match, which leaves time to cancel it
    // before there is a link.
    Search(MatchMakingStatus::StopPlacement);
    PlayUntilShown("UIMatchLoadingPopupView");
    Play(3);
    Press("Cancel");
    server.RecordRequests();
    ExpectUsableHome();
    // A match is now on offer. A search that still ran after the cancel would ask for it and
    // create a link within the three seconds.
    AnswerSearch(MatchMakingStatus::MatchFound);
    Play(3);
    EXPECT_TRUE(server.Requests(Protocol_MatchMakerConstants::MatchMakerStartUrl).empty());
    EXPECT_FALSE(link);

    Search();
    PlayUntilShown("UIMatchLoadingPopupView");
    PlayUntil([&] { return bool(link); });
    Press("Cancel");
    // Once connected, a cancel has to tell the server first and destroy the link afterwards.
    EXPECT_EQ(link->TakeNotes(), (Words{"connect seat", "left", "destroyed"}));
    ExpectUsableHome();
}

TEST_F(LobbyTest, TheLobbyFollowsWhoComesAndGoes) {
    EnterLobby();
    EXPECT_EQ(Shown("Players"), "Waiting for players");
    // 100 seats, as many as maxPlayers in Join, and three places without a seat widget, whose
    // positions are checked below.
    EXPECT_EQ(Part("Grid")->ChildCount(), 103);
    Words stones;
    for (int place = 0; place < 103; ++place)
        if (!Part("Grid")->Child(place).GetComponent<VantorAvatarWidget>())
            stones.push_back(std::to_string(place));
    EXPECT_EQ(stones, (Words{"0", "7", "96"}));

    for (const char* name : {"Ann", "Bo", "Cy", "Bo"})
        link->OnLobbyPlayerConnect({Named(name), 0});
    EXPECT_EQ(Shown("Players"), "5 of 100 players");
    // After a single frame only Ann has joined Tess on the grid, while the label already counts
    // all five.
    Frame();
    EXPECT_EQ(Seats(), (Words{"Tess", "Ann"})) << "the others follow one after the other";
    // Cy leaves while the grid is hidden and before getting a seat. When the grid is back, the
    // seating must go on with both Bos and skip Cy.
    Part("Grid")->SetActive(false);
    link->OnLobbyPlayerDisconnect({Named("Cy"), 0});
    Part("Grid")->SetActive(true);
    Play(0.5);
    EXPECT_EQ(Seats(), (Words{"Tess", "Ann", "Bo", "Bo"}));
    // Only one of the two Bos goes. The freed seat stays empty, and the other Bo doesn't move up.
    link->OnLobbyPlayerDisconnect({Named("Bo"), 0});
    EXPECT_EQ(Seats(), (Words{"Tess", "Ann", "-", "Bo"}));
    link->OnLobbyPlayerDisconnect({Named("Nobody"), 0});
    EXPECT_EQ(Shown("Players"), "3 of 100 players");

    // Three players are seated, so 97 of these 100 fit and the rest must not go beyond the grid.
    // P0 fills the gap that Bo left, at index 2.
    for (int other = 0; other < 100; ++other)
        link->OnLobbyPlayerConnect({Named("P" + std::to_string(other)), 0});
    Play(10);
    EXPECT_EQ(Seats().size(), 100u);
    EXPECT_EQ(Seats()[2], "P0");
}

TEST_F(LobbyTest, TheCountdownNeverShowsAnythingStale) {
    EnterLobby({"Ann"});
    const auto shown = [&] { return Shown("StartsIn") + " " + Shown("Seconds"); };
    link->OnClosingLobbyStart(10);
    // One frame takes a little off the 10 seconds, and the rest is rounded down to 9. Two more
    // seconds leave a bit less than 8, shown as 7.
    Frame();
    EXPECT_EQ(shown(), "Starts in 9");
    Play(2);
    EXPECT_EQ(shown(), "Starts in 7");

    link->OnClosingLobbyCancel();
    Frame();
    EXPECT_EQ(shown(), " ");
    EXPECT_EQ(Shown("Players"), "Waiting for more players");
    link->OnClosingLobbyStart(1);
    Frame();
    EXPECT_EQ(shown(), "Starts in 0");
    EXPECT_EQ(Shown("Players"), "2 of 100 players");
    // The countdown of 1 second has long run out, but it stays at 0 instead of going negative or
    // vanishing.
    Play(3);
    EXPECT_EQ(shown(), "Starts in 0") << "the server is late";

    link->OnReceivePing(24);
    EXPECT_EQ(Shown("Ping"), "24 ms");
    Press("Leave");
    PlayUntilOnly("UIGameSelectionView");
    // A second lobby must not start with the countdown or the ping of the first.
    EnterLobby({"Ann"});
    EXPECT_EQ(shown() + Shown("Ping"), " ");
}

TEST_F(LobbyTest, TheLobbyHandsOverOnce) {
    int games = 0;
    App().MinigameManager()->OnGameControllerCreated.Add([&] { ++games; });
    EnterLobby({"Ann"});
    link->OnBattleStart(5);
    link->OnBattleStart(5);
    Play(1);
    // A start leaves a trace either as a game or as a logged error, so the sum of 1 shows that the
    // second start was ignored, whichever way the first one went.
    EXPECT_EQ(games + int(TakeErrors().size()), 1);
}

TEST_F(LobbyTest, ABattleThatCannotStartIsTold) {
    // Has to come before the lobby is entered, as the first of the two expected errors is logged
    // when the player is let in.
    server.ChangeConfig([](Config::Data& data) { data.settings->defaultDravixDataVantor = "gone"; });
    EnterLobby({"Ann"});
    link->OnBattleStart(5);
    PlayUntilShown("UIGenericPopupView");
    EXPECT_TRUE(Has(Texts(), "Something went wrong"));
    EXPECT_EQ(TakeErrors().size(), 2u) << "one when the match lets the player in, and one at the start";
    Press("OK");
    ExpectUsableHome();
}

TEST_F(LobbyTest, ALostLinkEndsTheLobby) {
    ListenToAnalytics();
    int games = 0;
    App().MinigameManager()->OnGameControllerCreated.Add([&] { ++games; });
    // No frame passes between joining and the loss, so the lobby isn't on screen yet. The second
    // action loses the link inside the lobby, with a countdown running.
    const Action lossBefore = [&] {
        Search();
        Join({"Ann"});
        link->OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::AbortReconnect));
    };
    const Action lossInside = [&] {
        EnterLobby({"Ann"});
        link->OnClosingLobbyStart(10);
        Frame();
        link->OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::AbortReconnect));
    };
    for (const Action& lose : {lossBefore, lossInside}) {
        lose();
        PlayUntilShown("UIGenericPopupView");
        EXPECT_TRUE(Has(Texts(), "Connection lost"));
        EXPECT_EQ(std::exchange(reports, {}).back(), "lobby AbortReconnect");
        EXPECT_TRUE(Has(link->TakeNotes(), "destroyed"));
        EXPECT_EQ(App().Analytics()->InstanceId(), "");
        // The test still holds the link, so it can raise events after the loss. They must neither
        // bring back the countdown nor start a game.
        link->OnClosingLobbyStart(10);
        link->OnBattleStart(5);
        Play(1);
        EXPECT_EQ(Shown("Seconds"), "");
        Press("OK");
        ExpectUsableHome();
    }
    EXPECT_EQ(games, 0);
}

TEST_F(LobbyTest, ALobbyThatComesAfterItsMatchLeadsHome) {
    Search();
    Join();
    // The match is gone before the lobby has opened. The lobby then finds no connection and must
    // go home by itself, without a press.
    App().MultiplayerManager()->DestroyServerConnection();
    PlayUntilShown("UILobbyView");
    ExpectUsableHome();
}

TEST_F(LobbyTest, AMatchEndsWhicheverWayThePlayerComesHome) {
    const Action fromTheLobby = [&] { EnterLobby({"Ann"}); };
    const Action beforeTheLobby = [&] {
        Search();
        Join();
        link->TakeNotes();
    };
    for (const Action& enter : {fromTheLobby, beforeTheLobby}) {
        enter();
        App().ResetApp();
        Play(2);
        // A reset destroys the link without the "left" that a player's own leaving sends first.
        EXPECT_EQ(link->TakeNotes(), Words{"destroyed"});
        ExpectUsableHome();
    }
}

TEST_F(LobbyTest, WhoLeavesTheLobbySaysSo) {
    EnterLobby({"Ann"});
    // The key must do the same as the Leave button, with the server told before the link is
    // destroyed.
    keyboard.Press(Key::Escape);
    EXPECT_EQ(link->TakeNotes(), (Words{"left", "destroyed"}));
    ExpectUsableHome();
}

} // namespace
} // namespace Quarrow::Vexa
