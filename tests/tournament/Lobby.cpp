// The lobby of a tournament, with all that flies through it and all ways out.
#include "backend/ServerTimeManager.h"
#include "backend/video/VideoManager.h"
#include "game/session/MinigameManager.h"
#include "protocol/protocol_zentide.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "tests/support/Videos.h"
#include "tests/support/game/CupLobby.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"
#include "tournament/lobby/LobbyVideoBehaviour.h"
#include "ui/widgets/flying/FlyngAvatarWidget.h"
#include "ui/widgets/flying/FlyngEmoticonWidget.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::Common;
using Testing::CupLobby;

// The stages build on each other: Join starts the app and asks for the lobby, Enter also waits
// until it is on screen and empty of portraits. A test picks the stage it needs, then acts through
// `lobby->link`, the finger or a channel message. Calling `lobby.emplace` once more destroys the
// old CupLobby and enters anew within the same app.
class CupLobbyTest : public ScreenTest {
protected:
    static constexpr const char *home = "UIGameSelectionView", *lobbyView = "UIZentLobbyView",
                                *gameView = "UIZentideView";

    explicit CupLobbyTest(Vector2 screen = {480, 1038}) : ScreenTest(screen) {
        Testing::OpenWebVideosAsStills();
        const nlohmann::json film{{"type", 2}, {"baseUrl", "http://127.0.0.1/"}, {"assets", {{{"url", "a.mp4"}}}}};
        server.Inject(Local::Fault::Body(nlohmann::json{{"storyMedias", {film}}}.dump()), {"/videos/cup-lobby.json"});
    }

    // Dereferenced without a check, so it needs a running app. Join calls StartAtHome before it
    // first uses this.
    static ZentideManager& Tournament() { return *App().ZentideManager(); }

    /// The server lets the player in when the lobby has been open for this long.
    void Join(int lobbySeconds = 5) {
        constexpr int previewSeconds = 45;
        // The lead is set before StartAtHome, so the app starts up with the shifted clock. With
        // the default of 5 the server is 45 + 5 = 50 seconds ahead, which leaves the preview
        // behind and the lobby open for 5 seconds.
        serverClockLead = std::chrono::seconds(previewSeconds + lobbySeconds);
        StartAtHome();
        Tournament().UpdateZentideEvent(true);
        // Counts how many matches were really created, so that a test can tell a start that was
        // taken twice, or one that should have been refused, from a proper one.
        App().MinigameManager()->OnGameControllerCreated.Add([this] { ++games; });
        lobby.emplace(*this);
    }
    /// The own portrait has flown by.
    void Enter(int lobbySeconds = 5) {
        Join(lobbySeconds);
        PlayUntilOnly(lobbyView);
        // Waiting for the empty area matters for later counts: Starts and the size checks take it
        // that nothing is in the air when they begin.
        PlayUntil([] { return Flying<FlyngAvatarWidget>("Arrivals").empty(); });
    }

    // Looks in whichever view is current at the moment of the call. After a change of screens the
    // same path is searched in the new view, so wait for the right view before asking.
    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    static std::string Shown(std::string_view path) { return Part(path)->GetComponent<Text>()->Content(); }
    static std::string TextIn(const Ref<FlyngAvatarWidget>& portrait) {
        return portrait->Object().Find("Name")->GetComponent<Text>()->Content();
    }
    template <class Widget>
    static std::vector<Ref<Widget>> Flying(std::string_view area) {
        return Part(area)->GetComponentsInChildren<Widget>();
    }
    /// The seconds after which each new flight began, in hundredths.
    template <class Widget>
    std::vector<int> Starts(std::string_view area, double seconds) {
        // `most` is the highest number seen in the air at once, and a start is noted when that
        // number rises. The area must therefore be empty at first, and a flight that begins just
        // as another ends goes unnoticed.
        std::vector<int> starts;
        std::size_t most = 0;
        for (int frame = 0; frame < seconds * 60; ++frame) {
            Frame();
            // At 60 frames a second, (frame + 1) / 0.6 gives hundredths: the first frame is 1.67,
            // rounded to 2, and the 30th is exactly 50. Several flights that begin in one frame
            // each get their own entry.
            for (const std::size_t count = Flying<Widget>(area).size(); most < count; ++most)
                starts.push_back(int(std::lround((frame + 1) / 0.6)));
        }
        return starts;
    }
    static void ExpectNothingFlies() {
        // Goes through the views under the UI root and not just the current one, and includes
        // inactive objects, so that a widget left in a hidden view is found too.
        for (const Ref<SceneObject>& view : UI().Object().Children())
            EXPECT_TRUE(view->GetComponentsInChildren<FlyngAvatarWidget>(Inactive::Include).empty()
                        && view->GetComponentsInChildren<FlyngEmoticonWidget>(Inactive::Include).empty());
    }
    /// The player is at home, and neither the match nor the lobby goes on.
    void ExpectQuietHome() {
        PlayUntilOnly(home);
        ExpectNothingFlies();
        EXPECT_FALSE(App().MultiplayerManager()->RealtimeServer());
        EXPECT_FALSE(App().MultiplayerManager()->PubNubConnection());
        EXPECT_FALSE(Film()->IsPrepared());
        EXPECT_EQ(App().Analytics()->InstanceId(), "");
        // Recording begins once the player is home, so what the lobby sent while closing doesn't
        // count. The reaction then gets three seconds to go out, longer than the two in which a
        // running sender delivers.
        server.RecordRequests();
        Tournament().SendReaction("heart");
        Play(3);
        EXPECT_TRUE(server.Requests("zentide/reaction").empty());
        // A message for the lobby arrives after it is gone. If something still listened, a
        // portrait or an emoticon would appear within the second.
        CupLobby::Send(5, 5, {"Late"});
        Play(1);
        ExpectNothingFlies();
    }
    // Asks by the player's id and creates it if need be, so the film's state can be queried even
    // after the lobby that showed it has gone.
    static Ref<VideoPlayer> Film() {
        return App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::ZentidePlayer);
    }

    std::optional<CupLobby> lobby;
    int games = 0;
};

TEST_F(CupLobbyTest, ItTellsWhoIsThereWhatThereIsToWinAndWhenItStarts) {
    Join();
    PlayUntilShown(lobbyView);
    EXPECT_EQ(Shown("Time").substr(0, 3), "00:");
    EXPECT_EQ(Shown("Money"), "$2,500");
    EXPECT_EQ(Shown("Cheers"), "0");
    EXPECT_FALSE(Part("RoomId")->IsActive());

    // The first and third counters are shown, each in its own style: 123,456 is shortened to
    // 123.5K, while 1,234 is written out.
    Tournament().ProcessPubSubMessage(ZentidePubSubMessage(ZentideCounters(123'456, 200'000, 1'234, 5'000)));
    EXPECT_EQ(Shown("Players/Count") + " " + Shown("Nearby/Count"), "123.5K 1,234");
    const std::string time = Shown("Time");
    Play(1);
    EXPECT_NE(Shown("Time"), time);

    // Who can't win sees no prizes.
    keyboard.Press(Key::Escape);
    PlayUntilOnly(home);
    server.EditPlayer([](Profile::Player& player) { player.zentideInfo->eligible = false; });
    // The edit is made on the server, and the app learns of it through this poll. The lobby is
    // entered anew only afterwards, so that it opens with the changed player.
    App().ServerConnection()->RequestPlayerPoll({});
    Play(1);
    lobby.emplace(*this);
    PlayUntilShown(lobbyView);
    EXPECT_FALSE(Part("Prizes")->IsActive());
}

TEST_F(CupLobbyTest, AnotherCupOrConfigurationChangesNothingOfThisOne) {
    Enter();
    server.ChangeConfig([](Config::Data& data) {
        data.trialsDatas["three-gates"].gates.pop_back();
        data.prizeDraws["champion"].amount = 7;
    });
    server.EditPlayer([](Profile::Player& player) { player.zentideInfo->regionId = "australia"; });
    server.RecordRequests();
    App().ServerConnection()->RequestPlayerPoll({});
    // The wait proves that the manager already knows the other region's cup. Without it the
    // reaction might carry the old id merely because the change had not yet arrived.
    PlayUntil([] { return Tournament().ZentEventInfo()->eventId == "harbour-cup"; });
    Tournament().SendReaction("heart");
    PlayUntil([&] { return !server.Requests("zentide/reaction").empty(); });
    EXPECT_EQ(VEXA::Decode<Protocol::Zentide::ZentideReactionRequest>(VEXA::Encoding::Tiny,
                                                                      server.Requests("zentide/reaction").front().body)
                  .zentideEventID,
              "quick-cup");

    lobby->link->OnBattleStart(3);
    PlayUntilOnly(gameView);
    EXPECT_EQ(App().MinigameManager()->DravixDataId(), "three-gates");
    // The cup was entered with three gates and a first prize of 1000. The configuration now has
    // one gate fewer and a champion's prize of 7, so a match that read it afresh would show here.
    EXPECT_EQ(App().MinigameManager()->DravixData()->trials->trialGateDatas.size(), 3u);
    EXPECT_EQ(Tournament().PrizeDrawBag()->AllPrizeDraws().front().amount, 1000);
}

TEST_F(CupLobbyTest, PrizesThatDoNotAddUpAreNotTold) {
    // The largest 32-bit number leaves no room for another prize: adding even 1 would overflow the
    // total. The lobby is expected to hide the prizes and report an error, yet still let the game
    // start.
    server.ChangeConfig([](Config::Data& data) { data.prizeDraws["champion"].amount = INT32_MAX; });
    Enter();
    EXPECT_FALSE(Part("Prizes")->IsActive());
    EXPECT_FALSE(TakeErrors().empty());
    lobby->link->OnBattleStart(3);
    PlayUntilOnly(gameView);
}

TEST_F(CupLobbyTest, BurstsAreSpreadOverTheirTime) {
    server.ChangeConfig([](Config::Data& data) {
        Config::ZentLobbySettings& settings = *data.zentLobbySettings;
        // An update time of 2 seconds is shared out among those in a message, with gaps of at most
        // 0.5. Random offsets are zero so that the starts can be compared exactly.
        settings.portraitUpdateTime = settings.emoticonsUpdateTime = 2;
        settings.portraitMaxDelay = settings.emoticonsMaxDelay = 0.5;
        settings.portraitRandomOffset = settings.emoticonsRandomOffset = 0;
        settings.emoticonsListLimit = 8;
    });
    Join();
    PlayUntilOnly(lobbyView);
    ASSERT_EQ(Flying<FlyngAvatarWidget>("Arrivals").size(), 1u);
    EXPECT_EQ(TextIn(Flying<FlyngAvatarWidget>("Arrivals")[0]), "Tess");
    PlayUntil([] { return Flying<FlyngAvatarWidget>("Arrivals").empty(); });

    CupLobby::Send(0, 0, {"Ann", "Tess", "Bo", "Cy", "Di", "Ed", "Flo", "Gus"});
    // Eight names in 2 seconds make slots of 0.25. Tess holds the second slot but is left out,
    // which leaves a gap from 0.02 to 0.50; Gus in the eighth slot starts at 7 * 0.25 = 1.75.
    EXPECT_EQ(Starts<FlyngAvatarWidget>("Arrivals", 2.2), (std::vector{2, 50, 75, 100, 125, 150, 175}))
        << "without the player's own";
    PlayUntil([] { return Flying<FlyngAvatarWidget>("Arrivals").empty(); });
    CupLobby::Send(0, 0, {"Ann", "Bo"});
    // Two names would be 2 / 2 = 1 second apart, but the maximum delay brings that down to 0.5.
    EXPECT_EQ(Starts<FlyngAvatarWidget>("Arrivals", 2), (std::vector{2, 50})) << "no further apart than allowed";

    // Of several emoticons, only the first counts.
    ZentidePubSubMessage message(ZentideCounters(9, 9, 9, 9));
    EmoticonMessage wow("wow", 4), heart("heart", 3);
    wow.total = 1204;
    message.lobbyMessage = LobbyMessage({wow, heart}, {});
    Tournament().ProcessPubSubMessage(message);
    EXPECT_EQ(Shown("Cheers"), "1,204");
    // Four of "wow" over 2 seconds are 0.5 apart. The three hearts behind it in the list add no
    // flights.
    EXPECT_EQ(Starts<FlyngEmoticonWidget>("Reactions", 2), (std::vector{2, 50, 100, 150}));
    for (const Ref<FlyngEmoticonWidget>& emoticon : Flying<FlyngEmoticonWidget>("Reactions"))
        EXPECT_EQ(emoticon->Emoticon().emoticonID, "wow");
    // Hiding the area has to remove those still in flight. It also empties the area for the next
    // use of Starts, which counts up from zero.
    Part("Reactions")->SetActive(false);
    Part("Reactions")->SetActive(true);
    EXPECT_TRUE(Flying<FlyngEmoticonWidget>("Reactions").empty()) << "they would hang in the air";

    CupLobby::Send(2'000'000'000, 5);
    // The limit of 8 is applied before the time is shared out: 2 / 8 = 0.25 seconds apart, so the
    // last begins at 1.75, well within the 2.4 seconds watched.
    EXPECT_EQ(Starts<FlyngEmoticonWidget>("Reactions", 2.4).size(), 8u) << "no more than the limit";
    for (const int nonsense : {0, -7})
        CupLobby::Send(nonsense, 5);
    // An emoticon with an id that the game doesn't know must not stop the lobby. Its total was
    // left unset, and the counter reads 0 afterwards.
    Tournament().ProcessPubSubMessage([] {
        ZentidePubSubMessage unknown(ZentideCounters(9, 9, 9, 9));
        unknown.lobbyMessage = LobbyMessage({EmoticonMessage("unheard-of", 3)}, {});
        return unknown;
    }());
    Play(5);
    EXPECT_EQ(Shown("Cheers"), "0");
}

TEST_F(CupLobbyTest, AReactionFliesAtOnceAndIsSentWithTheOthers) {
    Enter();
    server.RecordRequests();
    for (const std::size_t taps : {1, 2, 3}) {
        finger.Tap(Part("Cheer"));
        // The count is checked right after the tap, so the flight must come from the tap itself
        // and not from an answer of the server.
        EXPECT_EQ(Flying<FlyngEmoticonWidget>("Reactions").size(), taps);
    }
    Play(2);
    const auto requests = server.Requests("zentide/reaction");
    // Three taps become one request with one entry whose count is 3, and not three requests or
    // three entries.
    ASSERT_EQ(requests.size(), 1u);
    const auto sent = VEXA::Decode<Protocol::Zentide::ZentideReactionRequest>(VEXA::Encoding::Tiny, requests[0].body);
    ASSERT_EQ(sent.emoticons.size(), 1u);
    EXPECT_EQ(sent.emoticons[0].emoticonID, "heart");
    EXPECT_EQ(sent.emoticons[0].count, 3);
}

TEST_F(CupLobbyTest, WhatWaitedIsDroppedWhenTheApplicationComesBack) {
    Enter();
    CupLobby::Send(20, 20, Words(20, "Ann"));
    CupLobby::Send(20, 40, Words(20, "Bo"));
    Play(0.3);
    const auto flying = [] {
        return Flying<FlyngAvatarWidget>("Arrivals").size() + Flying<FlyngEmoticonWidget>("Reactions").size();
    };
    // Makes sure that the burst is under way. With 20 names and 20 emoticons in each message, many
    // are still waiting for their turn when the app is left.
    EXPECT_GT(flying(), 5u);
    LeaveAndReturn();
    const std::size_t before = flying();
    Play(0.5);
    // Equality demands two things: none of those waiting starts, and none of those in the air ends
    // within half a second. The newcomer after that shows that the queue still works.
    EXPECT_EQ(flying(), before);
    CupLobby::Send(0, 0, {"Cy"});
    Play(0.1);
    EXPECT_EQ(flying(), before + 1);
}

TEST_F(CupLobbyTest, TheFilmKeepsStepWithTheEvent) {
    // How many seconds the film is ahead of the time since the event's start; negative when it
    // lags behind.
    const auto offset = [] {
        const Ticks lobbyTime = ServerTimeManager::GetUTC() - Tournament().ZentEventInfo()->startTime;
        return Film()->PositionMs() / 1000 - std::chrono::duration<double>(lobbyTime).count();
    };
    Enter(2);
    EXPECT_TRUE(Film()->IsPlaying());
    EXPECT_NEAR(offset(), 0, 0.3);
    for (const double ahead : {3.5, -3.5, 3.5}) { // each seek makes room for the next
        Film()->Seek(Film()->PositionMs() + ahead * 1000);
        Play(0.1);
        Play(2.1);
        EXPECT_NEAR(offset(), 0, 0.3) << ahead;
    }
    const double before = offset();
    Film()->Seek(Film()->PositionMs() + 2500);
    Play(2.2);
    // Being 2.5 seconds off is tolerated while 3.5 is corrected, so the allowed offset lies
    // between the two. After more than two seconds the film is still ahead by what was added.
    EXPECT_NEAR(offset(), before + 2.5, 0.2) << "that little doesn't matter";
    SceneObject& card = UI().CurrentScreenView()->Object().GetComponentInChildren<LobbyVideoBehaviour>()->Object();
    // Switching the card off and on must not end its watch over the film: the next shift of 3.5
    // seconds has to be corrected as before.
    card.SetActive(false);
    card.SetActive(true);
    Film()->Seek(Film()->PositionMs() + 3500);
    Play(2.2);
    EXPECT_NEAR(offset(), 0, 0.3) << "after the card was hidden";

    // A seek that the end of the showing cuts off leaves no mark for the next.
    Film()->Seek(Film()->PositionMs() + 5000);
    // Runs until the offset falls to 3 or below, which is the moment the film is being pulled
    // back, or for 125 frames, a little over two seconds. Leaving right then interrupts the
    // correction.
    for (int frame = 0; frame < 125 && offset() > 3; ++frame)
        Frame();
    keyboard.Press(Key::Escape);
    PlayUntilOnly(home);
    EXPECT_FALSE(Film()->IsPrepared());
    lobby.emplace(*this);
    PlayUntilOnly(lobbyView);
    Play(0.5);
    EXPECT_NEAR(offset(), 0, 0.3);
    Film()->Seek(Film()->PositionMs() - 5000);
    Play(2.2);
    EXPECT_NEAR(offset(), 0, 0.3);
}

TEST_F(CupLobbyTest, WithoutAnAllowedOffsetTheFilmIsLeftAlone) {
    // Zero switches the correction off; it doesn't mean that no deviation is allowed. After a jump
    // of 9 seconds and 3 of playing, the film stands 12 seconds further on.
    server.ChangeConfig([](Config::Data& data) { data.settings->maxAllowedOffsetInSeconds = 0; });
    Enter(2);
    const double position = Film()->PositionMs();
    Film()->Seek(position + 9000);
    Play(3);
    EXPECT_NEAR(Film()->PositionMs(), position + 12'000, 200);
}

TEST_F(CupLobbyTest, TheGameStartsOnceAndTakesOver) {
    Enter();
    CupLobby::Send(20, 20, Words(20, "Ann"));
    finger.Tap(Part("Cheer"));
    lobby->link->OnBattleStart(5);
    // The same start may be announced twice. The second must neither create another match nor add
    // a second "start" to the notices.
    lobby->link->OnBattleStart(5);
    PlayUntilOnly(gameView);
    EXPECT_EQ(games, 1);
    EXPECT_EQ(lobby->notices, Words{"start"});
    ExpectNothingFlies();
    EXPECT_FALSE(Film()->IsPrepared());
    EXPECT_TRUE(App().MultiplayerManager()->PubNubConnection()) << "the game reads on";
}

TEST_F(CupLobbyTest, AGameThatStartsBeforeTheLobbyIsThereIsNotMissed) {
    Join();
    // Comes straight after Join, with no wait for the lobby's view, so the start has to be
    // remembered or handled without it.
    lobby->link->OnBattleStart(5);
    PlayUntilOnly(gameView);
    EXPECT_EQ(games, 1);
    ExpectNothingFlies();
}

TEST_F(CupLobbyTest, AGameMayStartWhileTheLobbyComesIn) {
    Join();
    // PlayUntilOnly would wait until the change of screens is over. Here the view is merely the
    // current one, and three frames later it is still coming in. There may be no current view for
    // a while, hence the null check.
    PlayUntil([] { return UI().CurrentScreenView() && UI().CurrentScreenView()->Object().Name() == lobbyView; });
    Frames(3);
    lobby->link->OnBattleStart(5);
    PlayUntilOnly(gameView);
    EXPECT_EQ(games, 1);
    ExpectNothingFlies();
}

TEST_F(CupLobbyTest, AGameWithoutALinkIsRefused) {
    Enter();
    // The match's connection is taken away before the start is announced. The start then ends in a
    // popup and one error, with no match created.
    App().MultiplayerManager()->DestroyServerConnection();
    lobby->link->OnBattleStart(5);
    PlayUntilShown("UIGenericPopupView");
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(games, 0);
    Press("OK");
    ExpectQuietHome();
}

TEST_F(CupLobbyTest, ALostLinkIsExplainedAndLeadsHome) {
    using enum DisconnectedReason;
    using Protocol::RealTime::RealTimeErrorReason;
    // Pairs each loss with the title that the popup must show. The third also carries a detail, so
    // its analytics entry has to read "ZtLobbyPopupError|full".
    const std::pair<DisconnectedInfo, const char*> losses[] = {
        {DisconnectedInfo(AbortReconnect), "You missed the start"},
        {DisconnectedInfo(ReconnectMissedGameCountdown), "You missed the start"},
        {DisconnectedInfo(RealTimeError, "full", RealTimeErrorReason::MaxPlayersReached), "Connection lost"},
        {DisconnectedInfo(KeepaliveTimeout), "Oops"},
    };
    Join();
    Testing::RecordingModule& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    for (const auto& [info, title] : losses) {
        PlayUntilOnly(lobbyView);
        CupLobby::Send(20, 20, Words(20, "Ann"));
        lobby->link->OnNetworkDisconnected(info);
        // The channel is closed as soon as the link is lost, before the popup appears and without
        // waiting for the player's OK.
        EXPECT_FALSE(App().MultiplayerManager()->PubNubConnection());
        PlayUntilShown("UIGenericPopupView");
        EXPECT_TRUE(Has(Texts(), title)) << title;
        EXPECT_TRUE(Has(analytics.Take(), "ZtLobbyPopupError|" + info.details));
        Press("OK");
        ExpectQuietHome();
        // Enters anew for the next round. After the last one this leaves a lobby that has not yet
        // been waited for, which the case below the loop relies on.
        lobby.emplace(*this);
    }
    // The link may also be lost before the lobby shows.
    lobby->link->OnNetworkDisconnected(DisconnectedInfo(KeepaliveTimeout));
    PlayUntilShown("UIGenericPopupView");
    Press("OK");
    ExpectQuietHome();
    EXPECT_EQ(games, 0);
}

TEST_F(CupLobbyTest, WhoLeavesSaysSoAndLeavesNothingBehind) {
    Enter();
    CupLobby::Send(20, 20, Words(20, "Ann"));
    finger.Tap(Part("Cheer"));
    Play(0.5);
    finger.Tap(Part("Leave"));
    // The order counts: the player says goodbye first, then the link is destroyed. The parentheses
    // keep the comma between the braces from splitting the macro's arguments.
    EXPECT_EQ(lobby->notices, (Words{"left", "destroyed"}));
    ExpectQuietHome();
    EXPECT_EQ(games, 0);
}

TEST_F(CupLobbyTest, ALobbyThatComesAfterThePlayerHasGoneHomeLeadsBackThere) {
    Join();
    App().ResetApp();
    Play(2);
    // There is no "left" among the notices here, unlike when the player leaves by the button: the
    // link is just destroyed.
    EXPECT_EQ(lobby->notices, Words{"destroyed"});
    ExpectQuietHome();
    EXPECT_EQ(games, 0);
}

class LowCupLobbyTest : public CupLobbyTest {
protected:
    LowCupLobbyTest() : CupLobbyTest({540, 960}) {}
};

TEST_F(LowCupLobbyTest, EverythingHasItsPlaceOnALowScreen) {
    Enter();
    const auto rectOf = [](const char* part) { return Part(part)->RectInParent(); };
    const Rect header = rectOf("Header"), stage = rectOf("Stage"), actions = rectOf("Actions");
    constexpr float roomToArrive = 60;
    // Y grows upwards, so the header lies above the stage and the stage above the actions. Sixty
    // units between the first two stay free for arriving portraits.
    EXPECT_GT(header.min.y, stage.Max().y + roomToArrive);
    EXPECT_GT(stage.min.y, actions.Max().y);
    EXPECT_GE(actions.min.y, 0);
}

TEST_F(LowCupLobbyTest, WhoArrivesTogetherCanBeToldApart) {
    Enter();
    CupLobby::Send(0, 0, {"Alexandra", "Benjamin", "Christina", "Dominique"});
    CupLobby::Send(0, 0, {"Evangeline", "Frederick", "Guinevere"});
    CupLobby::Send(0, 0, {"Harrison", "Isabella", "Jonathan", "Katharina"});
    // Eleven names come in three messages at once, so the bursts have to be kept apart from each
    // other as well. The peak is checked at the end, since a lobby that showed few portraits at a
    // time would pass the overlap check too easily.
    std::size_t most = 0;
    for (int frame = 0; frame < 500; ++frame) {
        Frame();
        const auto portraits = Flying<FlyngAvatarWidget>("Arrivals");
        most = std::max(most, portraits.size());
        for (std::size_t i = 0; i < portraits.size(); ++i)
            for (std::size_t j = 0; j < i; ++j)
                for (const char* part : {"Avatar", "Plate"}) {
                    // Compares avatar with avatar and plate with plate, once for each pair because
                    // j stays below i. An avatar over somebody else's plate isn't looked for.
                    const Rect one = ScreenRect(*portraits[i]->Object().Find(part));
                    const Rect other = ScreenRect(*portraits[j]->Object().Find(part));
                    ASSERT_TRUE(one.Intersection(other).IsEmpty())
                        << TextIn(portraits[i]) << " " << TextIn(portraits[j]);
                }
    }
    EXPECT_GE(most, 5u);
}

TEST_F(LowCupLobbyTest, NobodyFliesBehindTheCards) {
    Join();
    PlayUntilOnly(lobbyView);
    CupLobby::Send(0, 0, {"Ada", "Ben", "Cleo", "Dora", "Emil", "Fay"});
    const float cards = ScreenRect(*Part("Stage")).Max().y;
    // Starts at the top of the screen and sinks to the lowest edge seen in 600 frames, about ten
    // seconds. If nobody flew, it would stay up there and fail the upper bound at the end.
    float lowest = Screen::Height();
    for (int frame = 0; frame < 600; ++frame) {
        Frame();
        for (const Ref<FlyngAvatarWidget>& portrait : Flying<FlyngAvatarWidget>("Arrivals"))
            lowest = std::min(lowest, ScreenRect(portrait->Object()).min.y);
    }
    EXPECT_GT(lowest, cards);
    EXPECT_LT(lowest, cards + 100) << "somebody has flown low";
}

} // namespace
} // namespace Quarrow::Vexa
