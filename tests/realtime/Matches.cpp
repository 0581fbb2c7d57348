// The road into a match, and the session that describes it.
#include "app/profile/ProfileManager.h"
#include "backend/ServerTimeManager.h"
#include "protocol/Encodings.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "realtime/GameSessionId.h"
#include "realtime/connection/DummyRealTimeServerConnection.h"
#include "realtime/match/MultiplayerManager.h"
#include "realtime/match/NetStatistics.h"
#include "realtime/match/VantorSession.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using namespace Protocol::MatchMaker;
using namespace Protocol::RealTime;
using Local::Fault;
using Server::MatchMakingError;

// Tests here act as the realtime server: they ask for a match, hand the manager a dummy link and
// raise its events by hand. The callbacks of Request write to outcomes, which therefore shows both
// what was reported and how often.
class MatchTest : public GameTest {
protected:
    void SetUp() override { StartAtHome(); }

    static MultiplayerManager& Manager() { return *App().MultiplayerManager(); }

    /// From now on, a search goes on until the next one takes its place.
    void SearchForEver() {
        const MatchMakerStartResponse answer(MatchMakingStatus::StopPlacement);
        server.Inject(Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, answer, Profile::Player())), {"matchmaker/start"});
    }
    /// Asks for a battle, and puts a link without a server in the place of the real one.
    void Request() {
        Manager().RequestVantorMatch(
            PlayerAnalyticsInfo("i1"), [this](const MatchData&) { outcomes.push_back("joined"); },
            [this](MatchMakingError error) { outcomes.push_back("error " + std::to_string(int(error))); });
    }
    // Each call makes a new link, so after a retry a test has to call it again to speak for the
    // new attempt.
    Ref<DummyRealTimeServerConnection> Link() {
        const auto link = SceneObject::Create("RealtimeServer")->AddComponent<DummyRealTimeServerConnection>();
        Manager().InitializeRealtimeConnection(link);
        return link;
    }
    static RealTimePlayer Named(const std::string& name) {
        RealTimePlayer player(name + "-id", 1);
        player.name = name;
        return player;
    }
    // Reports the player as connected to a room with seed 77, 100 places and three players in
    // slots 2, 0 and 5. The slots are out of order on purpose, to show that the session keeps the
    // order of arrival. The result is null if the manager's session is not a VantorSession.
    std::shared_ptr<VantorSession> Join(DummyRealTimeServerConnection& link) {
        PlayerIsConnectedEventPayload joined(77, 100, 3, {}, 1);
        for (const std::int8_t slot : {2, 0, 5})
            joined.playersInGame[slot] = Named("P" + std::to_string(slot));
        link.OnCurrentPlayerConnected(joined);
        return std::dynamic_pointer_cast<VantorSession>(Manager().MultiplayerSession());
    }
    std::vector<std::string> NamesIn(const VantorSession& session) {
        std::vector<std::string> names;
        for (const RealTimePlayer& player : session.GetPlayers())
            names.push_back(player.name);
        return names;
    }

    std::vector<std::string> outcomes;
};

TEST_F(MatchTest, ASessionFollowsTheServer) {
    // The search is held back, so the events of the dummy link alone move the match on. Release
    // lets it go at the end.
    server.Inject(Fault::Stall(), {"matchmaker/start", 1});
    Request();
    const auto link = Link();
    const auto session = Join(*link);
    ASSERT_TRUE(session);
    EXPECT_EQ(outcomes, std::vector<std::string>{"joined"});
    EXPECT_EQ(Manager().MatchData()->roomConfig.engineSeed, 77);
    EXPECT_EQ(Manager().MatchData()->roomConfig.maxPlayers, 100);
    EXPECT_EQ(NamesIn(*session), (std::vector<std::string>{"P2", "P0", "P5"}));
    // Until a countdown starts, the closing time is the smallest Instant, which serves as "not
    // set".
    EXPECT_EQ(session->CloseLobbyTime(), Instant::min());

    std::vector<VantorStatus> statuses;
    session->OnSessionStatusChanged.Add([&](VantorStatus status) { statuses.push_back(status); });
    link->OnLobbyPlayerConnect({Named("New"), 4});
    link->OnLobbyPlayerDisconnect({Named("P0"), 3});
    // A newcomer goes to the end, and a leaver is taken out without changing the order of the
    // others.
    EXPECT_EQ(NamesIn(*session), (std::vector<std::string>{"P2", "P5", "New"}));
    // Nobody is not in the session, so this departure must remove no one: the count still matches
    // the three names left.
    link->OnLobbyPlayerDisconnect({Named("Nobody"), 3});
    EXPECT_EQ(session->AlivePlayersCount(), 3);

    link->OnClosingLobbyStart(10);
    EXPECT_EQ(session->CloseLobbyTime(), ServerTimeManager::GetUTC() + std::chrono::seconds(10));
    link->OnClosingLobbyCancel();
    link->OnClosingLobbyStart(4);
    // A cancelled lobby stays marked as such even after the countdown has begun again with 4
    // seconds.
    EXPECT_TRUE(session->LobbyCanceled());
    link->OnBattleStart(5);
    // The start is kept on the unscaled clock, unlike the closing time of the lobby, which is a
    // UTC instant of the server.
    EXPECT_DOUBLE_EQ(session->StartGameTime(), Time::UnscaledNow() + 5);
    link->OnCurrentPlayerLose();
    link->OnVantorSessionReceived({12, 88, 3});
    EXPECT_EQ(session->VantorSessionResult()->leaderboardPoints, 88);
    link->OnNetworkDisconnected(DisconnectedInfo(DisconnectedReason::AbortReconnect));
    EXPECT_EQ(session->DisconnectedInfo()->details, "AbortReconnect");
    // From here on the session must not react to the link. The win that follows leaves no trace in
    // the statuses below.
    session->UnsubscribeRealtimeEvents();
    link->OnCurrentPlayerWin();
    using enum VantorStatus;
    EXPECT_EQ(statuses, (std::vector{LobbyCountDown, LobbyCountDownCanceled, LobbyCountDown, StartGame, VantorYouLose,
                                     VantorSessionResultReceived, VantorSessionResultReceived}));

    Manager().DestroyServerConnection();
    // Destroying the connection a second time must do no harm.
    Manager().DestroyServerConnection();
    EXPECT_FALSE(Manager().RealtimeServer());
    server.Release();
}

// With two retries configured, the first two reports that the match has started lead to a new
// search, and the third ends the request with an error. A new request then starts with its full
// number of retries.
TEST_F(MatchTest, AMatchThatHasStartedIsRetriedAsOftenAsConfigured) {
    server.ChangeConfig([](Config::Data& data) {
        data.settings->lobbyConnectMaxRetries = 2;
        data.settings->lobbyConnectRetryDelayMs = 500;
    });
    server.RecordRequests();
    SearchForEver();
    const auto searches = [&] { return server.Requests("matchmaker/start").size(); };
    Request();
    PlayUntil([&] { return searches() == 1; });
    for (int retry = 0; retry < 2; ++retry) {
        EXPECT_TRUE(outcomes.empty());
        // The count is taken before the event, so that a search that starts at once is still seen
        // as new.
        const std::size_t before = searches();
        const double begin = Time::Now();
        Link()->OnMatchAlreadyStartedReceived();
        // The old link is given up as soon as the report comes, before the delay of the retry has
        // passed.
        EXPECT_FALSE(Manager().RealtimeServer());
        PlayUntil([&] { return searches() > before; });
        // The configured delay is 0.5 seconds. The bound leaves room for the frames around it but
        // would catch a delay applied twice with its overhead.
        EXPECT_LT(Time::Now() - begin, 1.1);
    }
    Link()->OnMatchAlreadyStartedReceived();
    EXPECT_EQ(outcomes, std::vector<std::string>{"error 3"});

    const std::size_t before = searches();
    Request();
    PlayUntil([&] { return searches() > before; });
    Link()->OnMatchAlreadyStartedReceived();
    // The one entry is the error of the first request. A second would mean that the new request
    // had inherited its used-up retries.
    EXPECT_EQ(outcomes.size(), 1u) << "its retries are counted anew";
    Manager().CancelRequest();
    // One second is longer than the retry delay of 0.5 seconds, so a retry that survived the
    // cancelling would show as one more search.
    Play(1);
    EXPECT_EQ(searches(), before + 1) << "no retry brings back what was cancelled";
}

// The zentide request waits for the location, and meanwhile it is either cancelled or replaced by
// another request. When the location comes, neither round may send the request that was waiting.
TEST_F(MatchTest, ALocationThatComesLateBelongsToItsOwnRequest) {
    host.status.coarseLocation = host.status.fineLocation = Permission::Granted;
    host.status.location.enabledByUser = true;
    host.locationOnStart = LocationService::State::Initializing;
    server.RecordRequests();
    SearchForEver();
    for (const bool isCancelled : {true, false}) {
        // Set back in each round, because the round before left the location running and the
        // request would not have to wait.
        host.status.location.state = LocationService::State::Initializing;
        Manager().RequestZentideMatch("quick-cup", PlayerAnalyticsInfo("i1"), [](auto&&...) {}, [](auto&&...) {});
        if (isCancelled)
            Manager().CancelRequest();
        else
            Request();
        host.status.location.state = LocationService::State::Running;
        // Gives a request that wrongly survived two seconds to reach the server, where the count
        // below would find it.
        Play(2);
    }
    EXPECT_EQ(server.Requests(Protocol::Zentide::Protocol_ZentideConstants::ZentideMatchUrl).size(), 0u);
}

TEST_F(MatchTest, ANewRequestEndsTheLinkOfTheOneBefore) {
    // Both searches hang, so the link made by the test is the one at stake.
    server.Inject(Fault::Stall(), {"matchmaker/start"});
    Request();
    const auto link = Link();
    Request();
    // The check comes a frame after the second request, when the old link must be gone and the
    // reference to it reads as false.
    Frame();
    EXPECT_FALSE(link) << "it might join the match of the old request";
    server.Release();
}

TEST_F(MatchTest, EveryErrorHasItsPopup) {
    const std::string banned = "This account can't join matches. If you think that's a mistake, contact support.";
    const std::pair<MatchMakingError, std::vector<std::string>> cases[] = {
        {MatchMakingError::PlayerBanned, {"Banned", banned}},
        {MatchMakingError::AlreadyStarted, {"Oops", "The match already started."}},
        {MatchMakingError::RealtimeConnectionFailed, {"Oops", "Something went wrong"}},
        {MatchMakingError::RealtimeAlreadyStarted, {"Oops", "Something went wrong"}},
        {MatchMakingError::LocationChanged, {"Error.", "Location has changed. Try Again"}},
    };
    for (const auto& [error, texts] : cases) {
        Manager().ShowMatchErrorPopup(error, [this] { outcomes.push_back("closed"); });
        PlayUntilShown("UIGenericPopupView");
        std::vector<std::string> shown = Texts();
        // The last text is that of the button. It is taken off for the comparison and then used to
        // close the popup.
        const std::string button = shown.back();
        shown.pop_back();
        EXPECT_EQ(shown, texts);
        Press(button);
        // Waits until the view below is alone again, so that the next case can't find the popup of
        // this one.
        PlayUntil([&] { return Views().size() == 1; });
    }
    // One entry for each case means that closing a popup calls its callback exactly once.
    EXPECT_EQ(outcomes.size(), std::size(cases));
    // This value has no popup, so after a second there is still one view.
    Manager().ShowMatchErrorPopup(MatchMakingError{5});
    Play(1);
    EXPECT_EQ(Views().size(), 1u);
}

TEST(NetStatistics, DescribesTheTraffic) {
    NetStatistics statistics;
    statistics.SetFirstPacketTime(2);
    // The first time set is kept: after 2, the 3 is ignored.
    statistics.SetFirstPacketTime(3);
    statistics.packetSentCount = 7;
    EXPECT_EQ(statistics.FirstPacketTime(), 2);
    EXPECT_EQ(statistics.GetReadString(), "LastPacketReceivedTime: $0, LastPacketReceivedType: NOTYPE, "
                                          "PacketReceivedCount: 0, LastPackedReceivedId: 0");
    EXPECT_EQ(statistics.GetSentString(), "LastPacketSentTime: 0, LastPacketSentType: NOTYPE, PacketSentCount: 7");
}

// The short form is the third part between slashes, up to its first dash: "a/b/c-d-e" gives "c".
// With fewer than three parts there is none, while an empty third part, as in "x/y//z", gives an
// empty string.
TEST(GameSessionId, HasAShortForm) {
    const std::pair<const char*, std::optional<std::string>> cases[] = {
        {"a/b", std::nullopt}, {"a/b/c-d-e", "c"}, {"a/b/c", "c"}, {"x/y//z", ""}, {"", std::nullopt}};
    for (const auto& [id, shortForm] : cases)
        EXPECT_EQ(ParseGameSessionId(id), shortForm) << id;
}

} // namespace
} // namespace Quarrow::Testing
