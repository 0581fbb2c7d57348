// The rankings: the season's boards, whose rows come page by page, and the winners of the cup.
#include "analytics/AnalyticsManager.h"
#include "app/media/AudioManager.h"
#include "app/profile/ProfileManager.h"
#include "config/DateTimes.h"
#include "protocol/protocol_leaderboard.h"
#include "runtime/canvas/Image.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/format/Format.h"
#include "runtime/text/Text.h"
#include "tests/support/game/LongBoard.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/rankings/LeaderboardPositionInfoView.h"
#include "ui/screens/rankings/UILeaderboardController.h"

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::Leaderboard;
using Local::Fault;

// The tests use these paths to count requests and to choose which of them get a prepared or
// delayed answer.
const std::string firstPath = Protocol_LeaderboardConstants::LeaderboardFetchGamerUrl,
                  pagePath = Protocol_LeaderboardConstants::LeaderboardFetchPageUrl,
                  winnersPath = Protocol_LeaderboardConstants::LeaderboardFetchWinnersUrl;

// Most tests here start at home, put a board on the server, record the requests from then on and
// open the screen. They then read it the way a player would, through its texts and visible rows.
class RankingsTest : public ScreenTest {
protected:
    void SetUp() override {
        using enum Config::LeaderboardViewType;
        // The order decides the tabs: FirstView is Global, SecondView is Region and ThirdView is
        // City. This runs before the test's own body, so a test can still replace the list as long
        // as it does so before StartAtHome.
        server.ChangeConfig(
            [](Config::Data& data) { data.leaderboards["season"].leaderboardViewTypes = {Global, Region, City}; });
    }

    // Returns only when the rankings are the sole view, and then plays half a second more so that
    // the first answer can fill the rows.
    void Open() {
        UI().ShowScreen<UILeaderboardController>(ViewModelID::UILeaderboardView);
        PlayUntilOnly("UILeaderboardView");
        Play(0.5);
    }
    // Works only from the rankings with nothing above them, because a single Escape has to lead
    // home.
    void Leave() {
        keyboard.Press(Key::Escape);
        PlayUntilOnly("UIGameSelectionView");
    }
    // Takes a path below the current view, so a nested tab such as "CupTabs/Region" works too. The
    // half second lets an undelayed answer arrive.
    void Choose(std::string_view tab) {
        finger.Tap(Part(tab));
        Play(0.5);
    }

    // Looks in whatever view is current at the time of the call. A test that needs a part after
    // the screen has begun to leave must hold its own reference.
    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    static Ref<TableRect> Players() { return Part("Players")->GetComponent<TableRect>(); }
    static std::string TextIn(const Ref<SceneObject>& object, std::string_view path) {
        return object->Find(path)->GetComponent<Text>()->Content();
    }
    /// The visible row of this place, counted from 1, as "name score". It is "waiting" while it has no data, and empty
    /// if the row isn't in view.
    static std::string Row(int place) {
        // Places count from 1 and table items from 0, so place 1 is item {0, 0}.
        const Ref<SceneObject> row = Players()->ItemAt({0, place - 1});
        if (!row)
            return "";
        // Asked before the texts are read, so that a row without data gives "waiting" and is never
        // taken for a filled one.
        if (row->GetComponent<LeaderboardPositionInfoView>()->IsLoading())
            return "waiting";
        return TextIn(row, "Other/Name") + " " + TextIn(row, "Other/Score");
    }
    // Takes the table item at half the width and height of the list and adds 1, which gives a
    // place that fits Row.
    static int PlaceInMiddle() {
        return Players()->IndexPathForPointInTable(Players()->Object().Size() / 2.0f, true).index + 1;
    }
    /// The player's own place at the foot, or the sentence that stands there without one.
    static std::string OwnPlace() {
        // There are three outcomes: empty when the whole foot is hidden, the sentence when "Empty"
        // is shown, and otherwise rank and value with a space between.
        const Ref<SceneObject> own = Part("Own");
        if (!own->IsActive())
            return "";
        return own->Find("Empty")->IsActive() ? TextIn(own, "Empty/Sentence")
                                              : TextIn(own, "Rank") + " " + TextIn(own, "Value");
    }
    // Gives the path once per recorded request. A comparison with Words() therefore asks for none
    // at all, and a failure prints what was sent.
    Words Sent(const std::string& path) const { return Words(server.Requests(path).size(), path); }
};

TEST_F(RankingsTest, RowsComePageByPageWhereverThePlayerScrolls) {
    StartAtHome();
    // The player has position 1520 counted from 0, which is place 1,521. Scores fall by one per
    // place from 3,000, so a place has 3,001 less its number: 3,001 - 1,521 = 1,480.
    const Testing::LongBoard board(server, 3000, 1520);
    // Recording starts before Open, so that the counts below cover what the screen asks for from
    // its first frame.
    server.RecordRequests();
    Open();
    EXPECT_EQ(PlaceInMiddle(), 1521);
    EXPECT_EQ(OwnPlace(), "1,521 1,480");
    EXPECT_EQ(Row(1520), "Player 1520 1,481");
    // The rows around the player come with the first answer, so nothing else is needed until
    // somebody scrolls.
    EXPECT_EQ(server.Requests(pagePath).size(), 0u);

    // Turns the wheel until the row comes into view, with a limit of 2,000 turns so that a list
    // that is stuck fails instead of hanging. The two seconds afterwards let the last pages
    // arrive.
    const auto scrollTo = [this](int place, float notches) {
        for (int i = 0; i < 2000 && Row(place).empty(); ++i)
            finger.Wheel(Part("Players"), {0, notches});
        Play(2);
    };
    scrollTo(1, 6);
    EXPECT_EQ(Row(1), "Player 1 3,000");
    EXPECT_EQ(Row(6), "Player 6 2,995");
    // The count fits pages of 50 rows: position 1520 lies in the page that starts at 1500, and 30
    // pages come before it.
    EXPECT_EQ(server.Requests(pagePath).size(), 30u);
    scrollTo(3000, -6);
    EXPECT_EQ(Row(3000), "Player 3000 1");
    // The way down passes the first 1,520 rows again without a request and adds only the 29 pages
    // after the first answer: 30 + 29 = 59.
    EXPECT_EQ(server.Requests(pagePath).size(), 59u) << "each page once";
    // Counts the inactive rows as well. The list has to reuse a few row objects however far it
    // scrolls, and 3,000 places must not leave more than 20 of them.
    EXPECT_LE(Part("Players")->GetComponentsInChildren<LeaderboardPositionInfoView>(Inactive::Include).size(), 20u);
}

// Scrolling through all rows would need far more requests than the limit at the end allows, so the
// list may fetch only what lies near the place where it lands.
TEST_F(RankingsTest, AJumpSkipsThePagesInBetween) {
    StartAtHome();
    const Testing::LongBoard board(server, 100'000, 50'000);
    server.RecordRequests();
    Open();
    // End goes first, because the player starts in the middle and both jumps should cover a long
    // way. The score is 100,001 less the place, which gives 1 for the last row and 100,000 for the
    // first.
    for (const auto& [key, row, text] :
         {std::tuple(Key::End, 100'000, "Player 100000 1"), std::tuple(Key::Home, 1, "Player 1 100,000")}) {
        keyboard.Press(key);
        Play(2);
        EXPECT_EQ(Row(row), text);
    }
    EXPECT_LT(server.Requests(pagePath).size(), 20u);
}

TEST_F(RankingsTest, PagesMayBeginAnywhere) {
    StartAtHome();
    const Testing::LongBoard board(server, 700, 203, 37);
    server.RecordRequests();
    Open();
    // Height 1 is the top of the list and 0 the bottom. The steps are small enough to come to rest
    // in many different parts of the 700 rows.
    for (const float height : {1.0f, 0.9f, 0.75f, 0.6f, 0.45f, 0.3f, 0.15f, 0.0f}) {
        Players()->SetNormalizedPosition(Vertical, height);
        Play(3);
        const int middle = PlaceInMiddle();
        // Rows on both sides of the middle are checked too, since a page border may run between
        // them. Place 350, for example, must show 701 - 350 = 351, and a page put in one row too
        // early or late would break that.
        for (const int place : {middle - 3, middle, middle + 3})
            EXPECT_EQ(Row(place), Format("Player {0} {1}", place, 701 - place));
    }
    EXPECT_LE(server.Requests(pagePath).size(), 14u) << "each page once";
}

TEST_F(RankingsTest, WithoutItsServerTheGameSaysSoAndLeavesThePlayerAlone) {
    StartAtHome();
    const Testing::LongBoard board(server, 200, 3);
    // This visit has to come while the server still answers, because the later ones can't fetch
    // any pictures.
    Open(); // which downloads the pictures
    Leave();

    // From here on requests fail, until the server listens again near the end of the test.
    server.SetListening(false);
    Press("Battle");
    PlayUntilShown("UIGenericPopupView");
    Press("RETRY");
    Play(1);
    keyboard.Press(Key::Escape); // and nobody looks for a battle any more
    PlayUntilOnly("UIGameSelectionView");
    Open();
    // The cup and the season are fetched separately, so each tab has to report the failure itself.
    // The foot must be hidden as well, since no place is known.
    for (const char* boardTab : {"Winners", "Battle"}) {
        Choose(boardTab);
        PlayUntil([&] { return Has(Texts(), "No connection"); });
        EXPECT_FALSE(Part("Coming")->IsActive());
        EXPECT_EQ(OwnPlace(), "");
    }
    // The server is still away, so this starts another attempt that can't succeed, and the screen
    // has to let the player go in the middle of it.
    Press("Try again");
    Leave();
    const Engine::DravixEngine& engine = StartSolo();
    // The engine makes 60 steps a second, so 20 seconds must add exactly 1,200. A popup that
    // paused the game would leave fewer.
    const int step = engine.Step();
    Play(20);
    EXPECT_EQ(engine.Step(), step + 20 * 60) << "nothing interrupts the game";
    keyboard.Press(Key::Escape);
    Play(1);
    Press("Quit");
    PlayUntilOnly("UIGameSelectionView");

    Open();
    PlayUntil([&] { return Has(Texts(), "No connection"); });
    // Only now can a retry work. The board has 200 players, so the first of them has 200 points.
    server.SetListening(true);
    Press("Try again");
    PlayUntil([&] { return Row(1) == "Player 1 200"; });
    EXPECT_FALSE(Has(Texts(), "No connection"));
}

// There are few expectations to read here: a round passes if the screen opens, changes its tab and
// leads home again.
TEST_F(RankingsTest, ImpossibleNumbersFromTheServerBreakNothing) {
    constexpr int least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
    StartAtHome();
    LeaderboardFetchResponse board(most, {}, LeaderboardStatus::Open, "season");
    // Places are shown as position + 1, which doesn't fit into an int for the largest position.
    // The score is the smallest 64-bit number, which can't be negated either.
    for (const int position : {0, most, least, most - 1})
        board.positions.emplace_back(position,
                                     Profile::SocialBasicInfo("g1", "Bo", Config::DateTimeUTC(), "owl", "Oslo"),
                                     std::numeric_limits<std::int64_t>::min());
    // Each round gives the player's own position and the ids of the pages before and after. The
    // combinations put the extremes on both sides, also in the wrong order, as when the page
    // before is the largest number and the one after the smallest.
    for (const auto& [own, previous, next] :
         {std::tuple(least, least, least), {most, most, least}, {most - 1, least, most}}) {
        board.requestedPlayerInfo = board.positions.front();
        board.requestedPlayerInfo->position = own;
        board.prevPageId = std::to_string(previous);
        board.nextPageId = std::to_string(next);
        // Without this the answers of the round before would still be in place beside the new
        // ones.
        server.ClearFaults();
        // All three requests get the same body, so the pages and the winners meet the same numbers
        // as the first answer.
        for (const std::string& path : {firstPath, pagePath, winnersPath})
            server.Inject(Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, board, Profile::Player())), {path});
        Open();
        Choose("Winners");
        Leave();
    }
}

TEST_F(RankingsTest, APageThatIsGoneIsNotAskedForAgain) {
    StartAtHome();
    // A page without rows, from a board without players or id: a proper answer that brings
    // nothing.
    const LeaderboardFetchResponse nothing(0, {}, LeaderboardStatus::Closed, "");
    server.Inject(Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, nothing, Profile::Player())), {pagePath});
    const Testing::LongBoard board(server, 500, 203);
    server.RecordRequests();
    Open();
    Play(3);
    // Place 200 is in view just above the player's own place, 204, but isn't among the rows of the
    // first answer. It has to keep waiting, as its page came back empty.
    EXPECT_EQ(Row(200), "waiting");
    // The row stays in view for the whole three seconds, so a list that asked again for missing
    // rows would send more than one request.
    EXPECT_EQ(server.Requests(pagePath).size(), 1u);
}

TEST_F(RankingsTest, AServerMayRepeatItsLastPageForAllThatItLacks) {
    StartAtHome();
    // Page n holds the positions from 50n to 50n + 49, each with its position as the score. The
    // board claims 1,000 players, so the list makes room for 20 pages.
    const auto page = [](int number) {
        LeaderboardFetchResponse board(1000, {}, LeaderboardStatus::Open, "season");
        for (int position = 50 * number; position < 50 * (number + 1); ++position)
            board.positions.emplace_back(
                position, Profile::SocialBasicInfo("g1", "Bo", Config::DateTimeUTC(), "owl", "Oslo"), position);
        board.nextPageId = std::to_string(number + 1);
        return VEXA::Encode(VEXA::Encoding::Tiny, board, Profile::Player());
    };
    server.Inject(Fault::Body(page(0)), {firstPath});
    server.Inject(Fault::Answer([page](const Local::Request& request) {
                      const auto asked =
                          VEXA::Decode<LeaderboardFetchByPageRequest>(VEXA::Encoding::Tiny, request.body);
                      // Page 9, with positions 450 to 499, is the last that exists. A request for
                      // page 19 gets page 9 again, whose rows must go by their own positions and
                      // not by the number that was asked for. The value() relies on page ids being
                      // plain numbers.
                      return page(std::min(VEXA::NumberIn<int>(asked.pageId).value(), 9));
                  }),
                  {pagePath});
    server.RecordRequests();
    Open();
    // The bottom comes first, where the server has nothing to give. Then 0.56 leads back to a part
    // with real rows, a little above position 450.
    for (const float height : {0.0f, 0.56f}) {
        Players()->SetNormalizedPosition(Vertical, height);
        Play(5);
    }
    const int middle = PlaceInMiddle();
    EXPECT_LT(middle, 450);
    // The score equals the position, which is one less than the place. Place 441 therefore shows
    // "Bo 440".
    EXPECT_EQ(Row(middle), Format("Bo {0}", middle - 1));
    // The places that never get their rows must not cause a stream of requests.
    EXPECT_LE(server.Requests(pagePath).size(), 8u);
}

TEST_F(RankingsTest, EachViewKeepsItsPlaceAndIsFetchedOnce) {
    StartAtHome();
    const Testing::LongBoard board(server, 500, 220);
    server.RecordRequests();
    Open();
    EXPECT_EQ(PlaceInMiddle(), 221);
    finger.Drag(Part("Players"), {0, 300});
    const int left = PlaceInMiddle();
    // Makes sure that the drag has moved the list. Otherwise the comparisons below would hold even
    // if the place were forgotten.
    ASSERT_GT(left, 223);
    // Battle leads back to the view that was chosen before Winners. Later the tabs change
    // directly, and FirstView and SecondView both come up more than once.
    for (const char* tab : {"Winners", "Battle", "SecondView", "ThirdView", "FirstView", "SecondView", "FirstView"}) {
        Choose(tab);
        // The string_view makes this a comparison of the text, where two char pointers would
        // compare addresses.
        if (tab == std::string_view("Battle"))
            EXPECT_EQ(PlaceInMiddle(), left);
    }
    EXPECT_EQ(PlaceInMiddle(), left);
    EXPECT_EQ(Row(left), Format("Player {0} {1}", left, 501 - left));

    std::vector<Config::LeaderboardViewType> asked;
    for (const Local::Request& request : server.Requests(firstPath))
        asked.push_back(
            VEXA::Decode<LeaderboardFetchByGamerRequest>(VEXA::Encoding::Tiny, request.body).leaderboardViewType);
    using enum Config::LeaderboardViewType;
    // One request per view, in the order of their first visit. Coming back to a view uses the rows
    // that it already has.
    EXPECT_EQ(asked, (std::vector{Global, Region, City}));
}

TEST_F(RankingsTest, AnAnswerIsShownOnlyOnTheBoardThatAskedForIt) {
    StartAtHome();
    server.AddPlayer("Sol", 900);
    const std::string far = server.AddPlayer("Clover", 800);
    // Clover now belongs to Perth and so appears on the global board but not on that of Auckland.
    server.EditPlayer([](Profile::Player& player) { player.location->locId = "Perth"; }, far);
    server.RecordRequests();
    auto& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    Open();
    EXPECT_EQ(Row(2), "Clover 800");
    EXPECT_TRUE(Has(analytics.Take(), "ContentView|Leaderboard|Vantor|Manual|None"));

    // The City board asks and its answer is held back. The player is already at the winners when
    // Release lets it through, so it must change neither the texts nor the foot.
    server.Inject(Fault::Stall(), {firstPath, 1});
    Choose("ThirdView");
    Choose("Winners");
    server.Release();
    Play(1);
    EXPECT_TRUE(Has(Texts(), "Nobody from Auckland has won yet."));
    EXPECT_EQ(OwnPlace(), "");
    const Words seen = analytics.Take();
    EXPECT_TRUE(Has(seen, "ContentView|Leaderboard|Zentide|Manual|Local")) << testing::PrintToString(seen);

    // Again an answer is on its way while the tabs change, this time between two boards of the
    // season, which share the same list.
    server.Inject(Fault::Stall(), {firstPath, 1});
    Choose("Battle");
    Choose("SecondView");
    Choose("ThirdView");
    server.Release();
    Play(1);
    // Row(2) has to be empty, so the sum is only the first row. Clover there would mean that rows
    // of another board had come in.
    EXPECT_EQ(Row(1) + Row(2), "Sol 900") << "only this city's players";
    // Open and the first tap on ThirdView send one request each, so the three taps since then may
    // send only two.
    EXPECT_EQ(server.Requests(firstPath).size(), 4u) << "nothing is asked again while its answer is on the way";
}

TEST_F(RankingsTest, ItFollowsTheSeasons) {
    StartAtHome();
    server.AddPlayer("Sol", 900);
    server.AddPoints(50);
    Open();
    EXPECT_EQ(OwnPlace(), "2 50");
    EXPECT_EQ(TextIn(Part("Ending"), "Time"), "6d 23h");

    // The request of the Region board is held back so that its answer belongs to a season that is
    // over by the time it arrives.
    server.Inject(Fault::Stall(), {firstPath, 1});
    Choose("SecondView");
    // One frame of seven days carries the open screen into the next season, in which nobody has
    // played yet.
    Frame(7 * 86400);
    PlayUntil([&] { return OwnPlace() == "Play a battle to join."; });
    EXPECT_TRUE(Has(Texts(), "There are no results yet."));
    server.Release(); // the answer of last season
    Play(1);
    // The late answer has Sol in it, who must not turn up on the new board.
    EXPECT_EQ(Row(1), "");
    EXPECT_EQ(TextIn(Part("Ending"), "Time"), "6d 23h");
}

TEST_F(RankingsTest, WithoutASeasonTheCupIsStillThere) {
    server.ChangeConfig([end = clock.Utc() + std::chrono::hours(1)](Config::Data& data) {
        Config::Event& season = data.events["season"];
        // Without a repeat no other season follows, and the end an hour from now is final.
        season.repeatSeconds = 0;
        season.mainEndTime = season.recapEndTime = Config::FromDateTime(end);
    });
    StartAtHome();
    server.AddPlayer("Sol", 900);
    Open();
    EXPECT_EQ(Row(1), "Sol 900");
    // The first round lets the season end while the screen is open, and the second opens it when
    // there is none. The order matters, because only the first round moves the clock past the end.
    for (const bool isOpen : {true, false}) {
        if (isOpen)
            Frame(7200);
        else {
            Leave();
            Open();
        }
        Play(1);
        EXPECT_TRUE(Has(Texts(), "There are no results yet."));
        EXPECT_EQ(Row(1) + OwnPlace(), "");
        EXPECT_FALSE(Part("Ending")->IsActive() || Part("FirstView")->IsActive());
        Choose("Winners");
        EXPECT_TRUE(Has(Texts(), "Nobody from Auckland has won yet."));
        Choose("Battle");
    }
}

TEST_F(RankingsTest, ASeasonWhoseRowsCannotBeMadeLeavesTheCup) {
    // This asset is no row, so the list has nothing to build its rows from.
    server.ChangeConfig([](Config::Data& data) { data.assets["LeaderboardRow"].assetPath = "currencies/cash"; });
    StartAtHome();
    Open();
    // One error for the whole board and not one for each row or attempt. The screen stays usable
    // and says that there are no results.
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(Has(Texts(), "There are no results yet."));
    Choose("Winners");
    EXPECT_TRUE(Has(Texts(), "Nobody from Auckland has won yet."));
}

TEST_F(RankingsTest, TheSeasonMayEndWhileThePlayerLeaves) {
    const Instant end = clock.Utc() + std::chrono::hours(1);
    server.ChangeConfig([end](Config::Data& data) {
        Config::Event& season = data.events["season"];
        season.repeatSeconds = 0;
        season.mainEndTime = season.recapEndTime = Config::FromDateTime(end);
    });
    StartAtHome();
    const Testing::LongBoard board(server, 500, 250);
    Open();
    // Stops a tenth of a second before the end, measured from now because starting and opening
    // took time. After the next 0.05 seconds the season ends while the screen is on its way out.
    Frame(std::chrono::duration<double>(end - clock.Utc()).count() - 0.1);
    Play(0.05);
    // Held here because Players() looks in the current view, which may already be another one. The
    // reference turns false when the list is gone, which ends the loop.
    const Ref<TableRect> players = Players();
    keyboard.Press(Key::Escape);
    for (int i = 0; i < 20 && players; ++i) {
        players->SetNormalizedPosition(Vertical, float(i % 2)); // brings rows that have to be filled in
        Frame();
    }
    PlayUntilOnly("UIGameSelectionView");
}

TEST_F(RankingsTest, ASeasonThatBeginsBringsItsBoard) {
    server.ChangeConfig([start = clock.Utc() + std::chrono::hours(1)](Config::Data& data) {
        // The season starts in an hour and lasts a day, so the rankings open before there is a
        // board.
        data.events["season"].previewStartTime = data.events["season"].mainStartTime = Config::FromDateTime(start);
        data.events["season"].mainEndTime = data.events["season"].recapEndTime =
            Config::FromDateTime(start + std::chrono::days(1));
    });
    StartAtHome();
    Open();
    EXPECT_TRUE(Has(Texts(), "There are no results yet."));
    Frame(3600);
    // Sol gets the points only after the clock has reached the start, so they count for the new
    // season.
    server.AddPlayer("Sol", 900);
    PlayUntil([&] { return Row(1) == "Sol 900"; });
    // The board has to appear in the open screen, without a popup above it or a way through
    // another view.
    EXPECT_EQ(Views(), Words{"UILeaderboardView"});
    Leave();
}

TEST_F(RankingsTest, ItCanBeLeftInTheMiddleOfARequest) {
    StartAtHome();
    const Testing::LongBoard board(server, 500, 205);
    // Each round holds back one of the three requests and leaves while it is open.
    for (const std::string& path : {firstPath, pagePath, winnersPath}) {
        SCOPED_TRACE(path);
        server.ClearFaults();
        server.Inject(Fault::Stall(), {path});
        Open();
        // The winners are asked for only when their tab is chosen, while the other requests follow
        // from opening the screen.
        if (path == winnersPath)
            Choose("Winners");
        Leave();
        server.ClearFaults();
        // The answer arrives when its screen has gone. It must not bring the rankings back or
        // disturb the home screen.
        server.Release();
        Play(1);
        EXPECT_EQ(Views(), Words{"UIGameSelectionView"});
    }

    // Home is chosen again while the rankings come in.
    UI().ShowScreen<UILeaderboardController>(ViewModelID::UILeaderboardView);
    // Waits only until the rankings are among the views, not until they are alone, so that the way
    // home starts in the middle of the change.
    PlayUntil([&] { return Has(Views(), "UILeaderboardView"); });
    server.RecordRequests();
    ShowHomeScreen();
    PlayUntilOnly("UIGameSelectionView");
    // A screen that is left before it has come in doesn't ask for its board, and the next visit
    // sends exactly one request.
    EXPECT_EQ(Sent(firstPath), Words());
    Open();
    EXPECT_EQ(server.Requests(firstPath).size(), 1u);
}

TEST_F(RankingsTest, NamesAndPlacesFromTheServerBreakNothing) {
    const std::string longText(5000, 'W');
    // Tags, a symbol in braces, a name far too long, an empty one, joined characters with a loose
    // accent, and bytes that are never valid in UTF-8.
    const Words names{"<b>Bo</b><br><color=sun>ld",        "{lb.score}", longText, "",
                      "\U0001F98A\u200D\U0001F525 \u0301", "\xff\xfe"};
    StartAtHome();
    for (const std::string& name : names)
        server.EditPlayer(
            [&](Profile::Player& player) {
                // The city gets the same text. The avatar is one that the game doesn't know, for
                // which the rows must show the fox.
                player.basicInfo->cityId = name;
                player.playerPreferences->selectedAvatar = "retired";
            },
            server.AddPlayer(name, 900));
    // These two are changed in the game's own copy of the player, so they have to be set before
    // Open makes the tabs from them.
    ProfileManager::Player()->location->city = "<b>Oslo";
    ProfileManager::Player()->zentideInfo->regionLabel = longText;
    Open();
    for (int index = 0; index < std::ssize(names); ++index) {
        const Ref<SceneObject> row = Players()->ItemAt({0, index});
        ASSERT_TRUE(row) << index;
        // Holds for the empty name and for the one with a line break tag too, so no name can
        // change the height of its row.
        EXPECT_EQ(row->Find("Other/Name")->GetComponent<Text>()->LineCount(), 1) << index;
        EXPECT_TRUE(row->Find("Avatar")->GetComponent<Image>()->Sprite()->Name().ends_with("avatars/fox")) << index;
    }
    const Ref<Text> first = Players()->ItemAt({0, 0})->Find("Other/Name")->GetComponent<Text>();
    // The name is cut after 16 characters, in the middle of the second tag. All 16 must be drawn
    // as they are, which the count below checks.
    EXPECT_EQ(first->Content(), "<b>Bo</b><br><co");
    EXPECT_EQ(first->CharacterCount(), 16) << "a tag had an effect";
    // Braces in a name are no symbol to fill in, or the score would stand here twice.
    EXPECT_EQ(Row(2), "{lb.score} 900");
    EXPECT_EQ(TextIn(Part("ThirdView"), "NotSelected"), "<b>Oslo");
    EXPECT_LE(Part("SecondView/NotSelected")->Size().x, Part("SecondView")->Size().x);
}

TEST_F(RankingsTest, APlayerWithoutAPlaceOfOriginSeesTheKindsOfBoards) {
    StartAtHome();
    ProfileManager::Player()->location.reset();
    ProfileManager::Player()->zentideInfo.reset();
    Open();
    // Without a region and a city the tabs fall back to the names of their kinds, read here as one
    // string.
    EXPECT_EQ(TextIn(Part("SecondView"), "NotSelected") + TextIn(Part("ThirdView"), "NotSelected"), "RegionCity");
    Choose("Winners");
    EXPECT_TRUE(Has(Texts(), "Nobody from your city has won yet."));
}

TEST_F(RankingsTest, TabsFollowTheConfiguredViews) {
    using enum Config::LeaderboardViewType;
    // Replaces the list from SetUp. With only two views the third tab has to disappear, and the
    // first in the list is the one that is chosen and fetched.
    server.ChangeConfig([](Config::Data& data) { data.leaderboards["season"].leaderboardViewTypes = {City, Global}; });
    StartAtHome();
    server.RecordRequests();
    Open();
    EXPECT_EQ(TextIn(Part("FirstView"), "Selected") + TextIn(Part("SecondView"), "Selected"), "AucklandGlobal");
    EXPECT_FALSE(Part("ThirdView")->IsActive());
    EXPECT_EQ(VEXA::Decode<LeaderboardFetchByGamerRequest>(VEXA::Encoding::Tiny, server.Requests(firstPath).at(0).body)
                  .leaderboardViewType,
              City);
}

TEST_F(RankingsTest, ViewsHaveTheSymbolsThatTheyPromise) {
    StartAtHome();
    server.AddPoints(10);
    Open();
    std::size_t count = 0;
    for (const Ref<SceneObject>& object : {Part("Ending"), Players()->ItemAt({0, 0})}) {
        const Ref<TemplateAssetView> view = object->GetComponent<TemplateAssetView>();
        view->PromiseImplicits([&](auto, const std::string& symbol) {
            // A promised symbol that the view can't fill in throws here. The braces give it the
            // form in which it stands in a text.
            EXPECT_NO_THROW(view->GetReplacement("{" + symbol + "}", false)) << symbol;
            ++count;
        });
    }
    // Two symbols for the time that is left and twelve for a row. Without the count the test would
    // pass even if nothing were promised.
    EXPECT_EQ(count, 2u + 12u);
}

/// Answers with as many winners, of whom the player is the second.
class WinnersTest : public RankingsTest {
protected:
    void OpenWinners(int count) {
        LeaderboardFetchResponse answer(count, {}, LeaderboardStatus::Closed, "cup");
        for (int i = 0; i < count; ++i) {
            // The second winner gets the player's own id, by which the screen can recognise them.
            // The others have their index as id, and "<b>" before each name shows whether tags are
            // taken literally.
            const std::string id = i == 1 ? std::string(server.Player().basicInfo->gamerId) : std::to_string(i);
            answer.positions.emplace_back(
                i, Profile::SocialBasicInfo(id, "<b>" + id, Config::DateTimeUTC(), "owl", "Perth"), 9000 - i);
            // Only the third winner may not receive a prize.
            answer.positions.back().eligible = i != 2;
        }
        server.Inject(Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, answer, Profile::Player())), {winnersPath});
        Open();
        // Drops the sounds from opening the screen, so that a test counts only those from here on.
        TakeSounds();
        // Choose would play half a second, in which several rows would already appear. This way
        // the test goes on as soon as the first one is there.
        finger.Tap(Part("Winners"));
        PlayUntil([] { return !Winners().empty(); });
    }
    static std::vector<Ref<RankItemController>> Winners() {
        return Part("Content")->GetComponentsInChildren<RankItemController>();
    }
};

TEST_F(WinnersTest, AppearOneAfterAnother) {
    StartAtHome();
    OpenWinners(30);
    EXPECT_EQ(Winners().size(), 1u);
    Play(0.35);
    // Three more rows in 0.35 seconds, so about a tenth of a second lies between two of them.
    EXPECT_EQ(Winners().size(), 4u);
    Play(2);
    EXPECT_EQ(std::ranges::count(TakeSounds(), App().Audio()->Constants().leaderboardItemShowed), std::ssize(Winners()))
        << "those below the view come without a sound";
    // Of the 30 winners only those near the view have a row, and the others get theirs when the
    // list is scrolled.
    EXPECT_LT(Winners().size(), 15u);

    const auto rows = Winners();
    EXPECT_EQ(TextIn(rows[1]->Object(), "Rank"), "2");
    // Counts the rows from 0 and uses at(), so a row that is missing fails the test with an
    // exception.
    const auto isShown = [&](int row, const char* part) {
        return rows.at(std::size_t(row))->Object().Find(part)->IsActive();
    };
    EXPECT_TRUE(isShown(1, "You") && !isShown(0, "You"));
    EXPECT_TRUE(isShown(2, "NoPrize") && !isShown(1, "NoPrize"));
    EXPECT_FALSE(isShown(0, "Place")) << "all are from this city";
    EXPECT_FALSE(isShown(0, "Prize")) << "the prizes go by the places among all players";
    // The mark opens its explanation, and a tap on the explanation closes it again.
    finger.Tap(rows[2]->Object().Find("NoPrize"));
    EXPECT_TRUE(isShown(2, "Explanation"));
    finger.Tap(rows[2]->Object().Find("Explanation"));
    EXPECT_FALSE(isShown(2, "Explanation"));

    finger.Drag(Part("List"), {0, 700});
    Play(1);
    // The flick carries on where the drag ends, to reach the sentence at the foot of the list.
    finger.Flick(Part("List"), {0, 700});
    Play(2);
    EXPECT_TRUE(Has(Texts(), "Prizes are play money."));
    // The region takes in more than one city, so the rows now name the place, and the prizes
    // appear.
    Choose("CupTabs/Region");
    Play(2);
    EXPECT_TRUE(Winners().front()->Object().Find("Place")->IsActive());
    EXPECT_TRUE(Has(Texts(), "$240"));
    finger.Drag(Part("List"), {0, 700});
    Play(1);
    EXPECT_TRUE(Has(Texts(), "$0")) << "only the first ten win something";
}

} // namespace
} // namespace Quarrow::Vexa
