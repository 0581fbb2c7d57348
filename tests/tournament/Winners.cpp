// The end of a tournament for a player who has won it: the celebration, the winners, and the way home.
#include "app/media/AudioManager.h"
#include "app/profile/PlayerPrefsSugar.h"
#include "app/profile/ProfileManager.h"
#include "backend/requests/IServerConnection.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "protocol/Encodings.h"
#include "protocol/protocol_leaderboard.h"
#include "runtime/format/Format.h"
#include "runtime/text/Text.h"
#include "tests/support/Videos.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"
#include "tournament/results/UIWinnersLoadingPopupController.h"
#include "tournament/results/UIZentideEndGameVideoPopupController.h"
#include "ui/screens/rankings/RankItemController.h"

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::Leaderboard;
using Local::Fault;

/// Comes from a match that was won, to boards that the test writes.
class WinnersRoadTest : public ScreenTest {
protected:
    // The views in the order of the road: the celebration, the winners, the summary if there are
    // prizes, the video, and home again.
    static constexpr auto home = "UIGameSelectionView", loading = "UIWinnersLoadingPopupView",
                          winners = "UIZentideWinnerPopupView", summary = "UIPrizeDrawsSummaryPopupView",
                          ending = "UIZentideEndGameVideoPopupView";
    static constexpr const char* winnersPath = Protocol_LeaderboardConstants::LeaderboardFetchWinnersUrl;

    WinnersRoadTest() { Testing::OpenWebVideosAsStills(); }

    // As they stand, the defaults make the player first of five in a world whose board is closed
    // at the first request.
    struct Boards {
        int players = 5;     // in the world; half as many in the city
        int ownPosition = 0; // counts from 0
        int mostListed = 100;
        int timesOpen = 0; // how often the world's board is answered as open
    };

    // The ids "world" and "city" given here are the ones that the game asks for later, and by
    // which Answer and Asked tell the two boards apart. The match has to be named before the cup
    // is entered, and the start comes first because the managers belong to the running app.
    void StartAsWinner() {
        StartAtHome();
        server.RecordRequests();
        App().ZentideManager()->SetMatchMakerZentideInfo(
            {"world", "city", "channel", "key", Protocol::Common::ZentidePubSubMessage()});
        App().ZentideManager()->EnterZentide(*App().ZentideManager()->EventToEnter());
    }
    /// Plays until the game has the changed configuration.
    void Configure(const std::function<void(Config::Data&)>& edit) {
        // This changes the server only; the game learns of it with its next poll, so that one is
        // requested and waited for.
        server.ChangeConfig(edit);
        bool isPolled = false;
        App().ServerConnection()->RequestPlayerPoll([&] { isPolled = true; });
        PlayUntil([&] { return isPolled; });
    }
    // Takes the place of all earlier faults. Each request is decoded and answered with the board
    // it asks for.
    void Answer(Boards boards) {
        server.ClearFaults();
        // The function that answers can't change what it has captured by value, so the count lies
        // behind a pointer, which copies of the function share.
        const auto left = std::make_shared<std::atomic<int>>(boards.timesOpen);
        server.Inject(
            Fault::Answer(
                [boards, left, own = std::string(server.Player().basicInfo->gamerId)](const Local::Request& request) {
                    const auto asked = VEXA::Decode<LeaderboardFetchWinnersRequest>(VEXA::Encoding::Tiny, request.body);
                    const bool isWorld = asked.leaderboardEventId == std::string("world");
                    // Only requests for the world count down, because the left side is tested
                    // first. With 4, the first four find 4, 3, 2 and 1 and get an open board, and
                    // the fifth finds 0 and gets a closed one, as do all after it. The city's
                    // board is always open.
                    const auto status = isWorld && (*left)-- <= 0 ? LeaderboardStatus::Closed : LeaderboardStatus::Open;
                    return VEXA::Encode(VEXA::Encoding::Tiny, BoardOf(boards, own, isWorld, status), Profile::Player());
                }),
            {winnersPath});
    }
    // Writes the board of the world or of the city from the same players, so that a player has the
    // same name and score on both.
    static LeaderboardFetchResponse BoardOf(const Boards& boards, const std::string& own, bool isWorld,
                                            LeaderboardStatus status) {
        LeaderboardFetchResponse board(boards.players, {}, status, "cup");
        const int step = isWorld ? 1 : 2; // every other player is from the city
        // Starts at the player's own parity, so that he is from the city too. With 8 players and
        // himself at 2, the city has the places 0, 2, 4 and 6; had he been at 3, it would have 1,
        // 3, 5 and 7. Without players there are no rows, and none of his own.
        for (int place = boards.ownPosition % step; place < boards.players; place += step) {
            const bool isOwn = place == boards.ownPosition;
            const std::string name = isOwn ? "Tess" : "Player " + std::to_string(place + 1);
            // The position is counted anew on each board: place 4 of the world is position 2 in
            // the city.
            LeaderboardPositionInfo row(place / step,
                                        Profile::SocialBasicInfo(isOwn ? own : name, name, Config::DateTimeUTC(), "owl",
                                                                 place % 2 == 0 ? "Perth" : "Oslo"),
                                        9000 - place);
            row.winner = true;
            // The second in the world can win no prize, which gives the tests one figure with a
            // remark and others without.
            row.eligible = place != 1;
            // The player's own row is handed over before the limit is looked at, so he gets it
            // even when the list ends above him: at place 120 with 50 listed, this is his only
            // row.
            if (isOwn)
                board.requestedPlayerInfo = row;
            if (std::ssize(board.positions) < boards.mostListed)
                board.positions.push_back(row);
        }
        return board;
    }

    /// Opens the celebration as the game does. `tornDown` counts how often that took the game away.
    void Celebrate() {
        const auto popup = UI().ShowPopup<UIWinnersLoadingPopupController>(ViewModelID::UIWinnersLoadingPopupView);
        // The listener counts up at each celebration, so a test with several of them sets the
        // count back itself.
        popup->OnTransitionInFinished.Add(&owner, [this] { ++tornDown; });
        PlayUntil([this] { return Has(Views(), loading); });
    }
    // The answer must be in place before the celebration opens, because the game asks for the
    // boards at once.
    void ShowWinners(Boards boards) {
        Answer(boards);
        Celebrate();
        PlayUntilOnly(winners);
    }

    // Walks from the winners to the home screen. Whether the summary lies on the way is the
    // caller's claim, and a wrong one fails, since each view has to stand alone before its button
    // is pressed.
    void ComeHome(bool withPrizes) {
        Press("Continue");
        if (withPrizes) {
            PlayUntilOnly(summary);
            Press("Continue");
        }
        PlayUntilOnly(ending);
        Press("Home");
        PlayUntilOnly(home);
    }

    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    static std::string TextIn(SceneObject& object, std::string_view path) {
        return object.Find(path)->GetComponent<Text>()->Content();
    }
    /// The rows of the list that are in sight, as "place name".
    static Words Rows() {
        Words rows;
        for (const Ref<RankItemController>& row : Part("Content")->GetComponentsInChildren<RankItemController>())
            rows.push_back(TextIn(row->Object(), "Rank") + " " + TextIn(row->Object(), "Name"));
        return rows;
    }
    /// The same, after the figures on the podium.
    static Words Shown() {
        Words shown;
        int place = 0;
        // The place goes up for hidden figures too, so the third is called 3 whether or not the
        // second is there.
        for (const char* name : {"First", "Second", "Third"})
            if (++place; Part(name)->IsActive())
                shown.push_back(Format("{0} {1}", place, TextIn(*Part(name), "Name")));
        const Words rows = Rows();
        shown.insert(shown.end(), rows.begin(), rows.end());
        return shown;
    }
    // Gives an empty text while the foot is hidden, so one comparison covers both its presence and
    // its content.
    static std::string OwnPlaceAtFoot() {
        return Part("OwnPlace")->IsActive() ? TextIn(*Part("Own"), "Rank") + " " + TextIn(*Part("Own"), "Name") : "";
    }
    // Both boards are fetched by the same path, so only the body of a request tells which one it
    // was for.
    std::size_t Asked(const std::string& board) const {
        const std::vector<Local::Request> requests = server.Requests(winnersPath);
        return std::size_t(std::ranges::count_if(requests, [&](const Local::Request& request) {
            return VEXA::Decode<LeaderboardFetchWinnersRequest>(VEXA::Encoding::Tiny, request.body).leaderboardEventId
                   == board;
        }));
    }

    // The listener of Celebrate is registered under this object, which lives as long as the
    // fixture that the listener writes to.
    struct : Trackable {
    } owner;
    int tornDown = 0;
};

TEST_F(WinnersRoadTest, AWonCupEndsWithItsWinnersWhoThenStandInTheRankings) {
    // With a goal of 0 the way through the gates doesn't hang on how well the scripted player
    // scores. The change is made before the start, so no poll is needed to bring it to the game.
    server.ChangeConfig([](Config::Data& data) {
        for (auto& [id, gate] : data.trialGateDatas)
            gate.scoreGoal = 0;
    });
    StartAtHome();
    PlayerPrefsSugar::SetInt("LocationBannerDontShowAgain", 1);
    PlayUntil([] { return App().ZentideManager()->ZentEventInfo()->phase == EventPhase::Preview; }, 300);
    finger.Tap(Part("Cup"));
    const auto passUntil = [this](const auto& condition) { // in few frames, because a cup takes minutes
        // Ends after 3000 frames, or 300 s of the game, without a word; the step after it then
        // fails on what hasn't come.
        for (int frame = 0; frame < 3000 && !condition(); ++frame)
            Frame(0.1);
    };
    passUntil([this] { return Has(Views(), "UIZentideLegalPopupView"); });
    PlayUntilShown("UIZentideLegalPopupView");
    Press("Accept");
    passUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
    // The scripted player holds on to the engine, so he is made only when the game has begun.
    Engine::ScriptedPlayer player(App().MinigameManager()->MainPlayerEngine());
    // The condition is asked once before each frame, so the player acts once a frame, and only
    // while there is a game to act in.
    passUntil([&] {
        if (App().MinigameManager()->IsPlayerPlaying())
            player.Act();
        return Has(Views(), loading);
    });
    PlayUntilOnly(winners);
    EXPECT_FALSE(App().MinigameManager()->IsPlayerPlaying());
    std::vector<Words> boards;
    // The order matters: the city's board comes to lie at 0 and the world's at 1, where the
    // rankings look for them below.
    for (const char* tab : {"Places/Local", "Places/Region"}) {
        finger.Tap(Part(tab));
        Play(4);
        boards.push_back(Shown());
    }
    EXPECT_NE(boards.at(1), boards.at(0));
    EXPECT_TRUE(std::ranges::any_of(boards.at(0), [](const std::string& row) { return row.ends_with(" Tess"); }));
    ComeHome(/*withPrizes*/ true);

    finger.Tap(Part("Ranks"));
    PlayUntilOnly("UILeaderboardView");
    finger.Tap(Part("Winners"));
    for (const char* tab : {"CupTabs/Local", "CupTabs/Region"}) {
        SCOPED_TRACE(tab);
        finger.Tap(Part(tab));
        Play(4);
        // The comparison serves as the index, false for the city at 0 and true for the world at 1.
        Words ranking = Rows(), board = boards.at(tab == std::string("CupTabs/Region"));
        const std::size_t both = std::min(board.size(), ranking.size()); // the screens have room for different numbers
        board.resize(both);
        ranking.resize(both);
        EXPECT_EQ(ranking, board);
    }
}

TEST_F(WinnersRoadTest, TheBoardIsAskedForUntilItIsClosed) {
    // The rate counts in whole seconds: 2900 ms become 2 s, which gives requests at about 0, 2, 4
    // and 6 s within the 7.5 s below. Intervals of 2.9 s would give only three.
    server.ChangeConfig([](Config::Data& data) { data.settings->zentideWinnerLeaderboardUpdateRateMs = 2900; });
    StartAsWinner();
    auto& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    // The player is last of five, which the analytics report as 5, counted from 1. Four open
    // answers mean that the fifth request brings the closed board.
    Answer({.ownPosition = 4, .timesOpen = 4});
    Celebrate();
    const AudioManagerConstants& sounds = App().Audio()->Constants();
    const Words heard = TakeSounds();
    EXPECT_TRUE(Has(heard, sounds.zentideTrialCompleteWin) && Has(heard, sounds.bgmVictory));

    Play(7.5);
    EXPECT_EQ(Asked("world"), 4u) << "one at once, and then one every two seconds";
    EXPECT_EQ(tornDown, 1);
    EXPECT_EQ(Views(), (Words{home, loading})) << "the celebration goes on";
    EXPECT_TRUE(Has(Texts(), "The others are still finishing."));
    PlayUntilOnly(winners);
    EXPECT_EQ(Asked("world"), 5u);
    // The city's board is answered as open, and yet a single request is enough: only the world's
    // is waited for.
    EXPECT_EQ(Asked("city"), 1u) << "it counts as it is, closed or not";
    EXPECT_EQ(tornDown, 1);
    EXPECT_TRUE(Has(analytics.Take(), "ZentideWinPosition|5"));

    ComeHome(/*withPrizes*/ true);
    const Words seen = analytics.Take();
    EXPECT_EQ(std::ranges::count_if(
                  seen, [](const std::string& report) { return report.starts_with("ScreenLeave|ZentideWinnerPopup"); }),
              1);
}

TEST_F(WinnersRoadTest, EnterPressedTwiceSkipsNothing) {
    StartAsWinner();
    ShowWinners({});
    for (const std::string next : {summary, ending, home}) {
        keyboard.Press(Key::Enter);
        // The second press falls in the change from one view to the next. It must not reach the
        // button of the view that is coming, or the road would run past it; the second of play
        // after the arrival shows that nothing follows late.
        Play(0.4);
        keyboard.Press(Key::Enter);
        PlayUntilOnly(next);
        Play(1);
        EXPECT_EQ(Views(), Words{next});
    }
}

TEST_F(WinnersRoadTest, WithoutBoardsThePlayerIsToldAndComesHome) {
    StartAsWinner();
    const struct {
        const char* what;
        int limit;
        Action prepare;
        // The requests for both boards together. A limit of 3 allows the first and three more, so
        // 4, and a limit of 2 allows 3; a limit of 0 allows not even the first. The city isn't
        // asked for when the world's board fails.
        std::size_t requests;
    } cases[] = {
        {"it stays open", 3, [this] { Answer({.timesOpen = 100}); }, 4},
        {"no request is answered", 2, [this] { server.Inject(Fault::Status(500), {winnersPath}); }, 3},
        {"the server is gone", 2, [this] { server.SetListening(false); }, 0},
        {"no request is allowed", 0, [this] { Answer({}); }, 0},
        {"the match named no boards", 3,
         [] {
             // This case has to be the last, because the empty ids stay with the manager and would
             // leave later cases without boards.
             App().ZentideManager()->SetMatchMakerZentideInfo(
                 {"", "", "", "", Protocol::Common::ZentidePubSubMessage()});
         },
         0},
    };
    for (const auto& [what, limit, prepare, requests] : cases) {
        SCOPED_TRACE(what);
        server.ClearFaults();
        // The limit is set before the case is prepared, since a server that no longer listens
        // couldn't answer the poll.
        Configure([limit](Config::Data& data) { data.settings->zentideWinnerLeaderboardRetries = limit; });
        // Begins a new record, so that the count has only the requests of this case.
        server.RecordRequests();
        tornDown = 0;
        prepare();
        Celebrate();
        PlayUntilShown("UIGenericPopupView", 60);
        EXPECT_TRUE(Has(Texts(), "Connection lost"));
        EXPECT_EQ(server.Requests(winnersPath).size(), requests);
        Press("OK");
        PlayUntilOnly(home);
        EXPECT_EQ(tornDown, 1) << "the game is taken away even if the player is quicker than the celebration";
        // Five seconds are longer than the pause between two requests, so a loop still running
        // would betray itself by a further one.
        Play(5);
        EXPECT_EQ(server.Requests(winnersPath).size(), requests) << "nothing of it runs on";
        // The next case needs the server again for its configuration.
        server.SetListening(true);
    }
}

TEST_F(WinnersRoadTest, TheFirstThreeStandApartFromTheList) {
    StartAsWinner();
    // From no winner at all to the first size at which rows follow below the podium.
    const std::pair<int, Words> cases[] = {
        {0, {}},
        {1, {"1 Tess"}},
        {2, {"1 Tess", "2 Player 2"}},
        {3, {"1 Tess", "2 Player 2", "3 Player 3"}},
        {5, {"1 Tess", "2 Player 2", "3 Player 3", "4 Player 4", "5 Player 5"}},
    };
    for (const auto& [players, shown] : cases) {
        SCOPED_TRACE(players);
        ShowWinners({.players = players});
        Play(3);
        // The number of players is that of the world, so its tab has to be open for the
        // comparison.
        finger.Tap(Part("Region"));
        Play(3);
        EXPECT_EQ(Shown(), shown);
        // The sentence fills the list while the podium has room for everyone, which is up to
        // three.
        EXPECT_EQ(Has(Texts(), "Nobody else came through every gate."), players <= 3);
        EXPECT_EQ(OwnPlaceAtFoot(), "");
        ComeHome(/*withPrizes*/ false);
    }
}

TEST_F(WinnersRoadTest, WinnersAppearOneAfterAnotherWithTheirSound) {
    StartAsWinner();
    ShowWinners({.players = 8, .ownPosition = 2});
    const std::string sound = App().Audio()->Constants().leaderboardZentideWinnersItemShowed;
    // The tabs bear the name of the player's city and that of the world, joined here into one
    // text.
    EXPECT_EQ(TextIn(*Part("Local"), "Selected") + TextIn(*Part("Region"), "Selected"), "AucklandWorld");
    EXPECT_EQ(Shown(), Words{});
    Play(0.5);
    // Drops what was heard before the figures appear, so that the count below is theirs alone.
    TakeSounds();
    Play(3);
    // Of the world's places 0 to 7 the city has 0, 2, 4 and 6, which are Player 1, Tess, Player 5
    // and Player 7.
    EXPECT_EQ(Shown(), (Words{"1 Player 1", "2 Tess", "3 Player 5", "4 Player 7"})) << "those from the city";
    // Four winners but three sounds: the figures on the podium have one, the row in the list has
    // none.
    EXPECT_EQ(std::ranges::count(TakeSounds(), sound), 3);
    const auto isShown = [](std::string_view path) { return Part(path)->IsActive(); };
    EXPECT_TRUE(isShown("Second/You") && !isShown("First/You"));
    EXPECT_FALSE(isShown("First/City"));

    finger.Tap(Part("Region"));
    Play(3);
    // The same player is second in the city and third in the world, so the marks have to move with
    // the tab.
    EXPECT_TRUE(isShown("First/City") && isShown("Third/You"));
    // A precondition for the taps below: place 1 is the one that BoardOf makes ineligible.
    ASSERT_TRUE(isShown("Second/NoPrize") && !isShown("First/NoPrize"));
    finger.Tap(Part("Second/NoPrize"));
    EXPECT_TRUE(isShown("Second/Explanation"));
    finger.Tap(Part("Second/Explanation"));
    EXPECT_FALSE(isShown("Second/Explanation"));
}

TEST_F(WinnersRoadTest, ATabStopsTheListingBefore) {
    StartAsWinner();
    ShowWinners({.players = 8, .ownPosition = 2});
    const std::string sound = App().Audio()->Constants().leaderboardZentideWinnersItemShowed;
    Play(1.3); // two figures are there
    TakeSounds();
    finger.Tap(Part("Region"));
    // A quarter of a second is too short for a figure to appear, so these two listings are broken
    // off before their first sound.
    Play(0.25);
    finger.Tap(Part("Local"));
    Play(0.25);
    finger.Tap(Part("Region"));
    Play(3);
    // Each place is there once: nothing of the three listings that were stopped is left among the
    // rows of the last.
    EXPECT_EQ(Shown(), (Words{"1 Player 1", "2 Player 2", "3 Tess", "4 Player 4", "5 Player 5", "6 Player 6",
                              "7 Player 7", "8 Player 8"}));
    EXPECT_EQ(std::ranges::count(TakeSounds(), sound), 3) << "of the last listing";
}

TEST_F(WinnersRoadTest, ThePlayersPlaceStaysInSight) {
    StartAsWinner();
    // With 200 the list holds all 150 and the player's row is in it. With 50 it ends long before
    // him, and he is seen only at the foot.
    for (const int mostListed : {200, 50}) {
        SCOPED_TRACE(mostListed);
        ShowWinners({.players = 150, .ownPosition = 120, .mostListed = mostListed});
        finger.Tap(Part("Region"));
        Play(5);
        EXPECT_EQ(OwnPlaceAtFoot(), "121 Tess");
        const std::string last = Format("{0} Player {0}", std::min(150, mostListed));
        // Scrolls until the last listed row is in sight, "150 Player 150" or "50 Player 50". The
        // limit of 500 keeps a list that doesn't move from holding up the test, and the check
        // after the loop then fails.
        for (int notch = 0; notch < 500 && !Has(Shown(), last); ++notch) {
            finger.Wheel(Part("List"), {0, -4});
            Play(0.5);
            // Exactly one of the two may hold at each notch: his row is in the list, or his place
            // is at the foot.
            EXPECT_NE(Has(Shown(), "121 Tess"), OwnPlaceAtFoot() == "121 Tess") << "the player is there, once";
        }
        EXPECT_TRUE(Has(Shown(), last));
        ComeHome(/*withPrizes*/ false);
    }
}

TEST_F(WinnersRoadTest, OnlyThoseWhoHearOfPrizesGetThemFromTheBoard) {
    using Profile::BanState;
    StartAsWinner();
    // The third case is the odd one: a blacklisted player who isn't eligible still passes the
    // summary of prizes, while one who is merely not eligible goes straight to the video.
    for (const auto& [eligible, banState, hasPrizes] :
         {std::tuple(true, BanState::NonBanned, true), std::tuple(false, BanState::NonBanned, false),
          std::tuple(false, BanState::Blacklisted, true)}) {
        SCOPED_TRACE(Format("{0} {1}", eligible, int(banState)));
        ProfileManager::Player()->zentideInfo->eligible = eligible;
        ProfileManager::Player()->basicInfo->banState = banState;
        // The cup was entered with the profile as it was before; leaving and entering it again
        // lets this round begin with the changed one.
        App().ZentideManager()->ExitZentide();
        App().ZentideManager()->EnterZentide(*App().ZentideManager()->EventToEnter());
        ShowWinners({});
        ComeHome(hasPrizes);
    }
}

TEST_F(WinnersRoadTest, TheEndShowsAVideoAndTheNextCupIfThereIsOne) {
    using enum UIZentideEndModel::VideoType;
    StartAtHome();
    const auto open = [this](UIZentideEndModel::VideoType type) {
        // Recording begins before the popup opens, so a request for a feed belongs to this popup
        // and not to the one before.
        server.RecordRequests();
        UI().ShowPopup<UIZentideEndGameVideoPopupController>(ViewModelID::UIZentideEndGameVideoPopupView, type);
        return PlayUntilShown(ending);
    };
    for (const auto& [type, feed] :
         {std::pair(WinVideo, "/videos/cup-won.json"), std::pair(LoseVideo, "/videos/cup-lost.json")}) {
        const Ref<SceneObject> popup = open(type);
        EXPECT_TRUE(popup->Find("Next")->IsActive());
        EXPECT_TRUE(Has(Texts(), "Quick Cup"));
        EXPECT_TRUE(Has(Texts(), "4 January 12:00 am")) << "not the one after it";
        // The feed may be asked for some frames after the popup is shown, so its request is waited
        // for, not expected at once.
        PlayUntil([&] { return !server.Requests(feed).empty(); });
        Press("Home");
        PlayUntilOnly(home);
    }
    // Without repetition no cup follows the present one, so the popup has no next one to announce.
    Configure([](Config::Data& data) {
        for (auto& [id, event] : data.events)
            event.repeatSeconds = 0;
    });
    // Makes the manager look at the events again now, as the configuration has just changed under
    // it.
    App().ZentideManager()->UpdateZentideEvent(true);
    EXPECT_FALSE(open(WinVideo)->Find("Next")->IsActive());
    Press("Home");
    PlayUntilOnly(home);
}

} // namespace
} // namespace Quarrow::Vexa
