// What the single calls do.
#include "protocol/protocol_debug.h"
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "tests/server/ServerTest.h"

namespace Quarrow::Local {

using namespace Protocol;
using namespace Protocol::Leaderboard;
using View = Config::LeaderboardViewType;

namespace {

constexpr int day = 86'400;

class Calls : public ServerTest {
protected:
    Calls() { SignIn(); }

    LeaderboardFetchResponse Board(const std::string& call, const auto& request) {
        return Call<LeaderboardFetchResponse>("leaderboard/" + call, request);
    }
    LeaderboardFetchResponse Season(View view = View::Global) {
        return Board("fetchbygamer", LeaderboardFetchByGamerRequest("season", view));
    }
    /// "u" for each unread message and "r" for each other.
    std::string Inbox() {
        std::string marks;
        for (const Profile::InboxMessage& message : server->Player().inboxMessages)
            marks += message.unread ? 'u' : 'r';
        return marks;
    }
};

// Writes each row as position, name and score without separators, so "0Bo900;" is Bo in first
// place with 900 points. Positions count from zero.
std::string Rows(const LeaderboardFetchResponse& board) {
    std::string rows;
    for (const LeaderboardPositionInfo& row : board.positions)
        rows += std::to_string(row.position) + row.player->name + std::to_string(row.score) + ";";
    return rows;
}

} // namespace

TEST_F(Calls, NamesAreCheckedAndBelongToOnePlayer) {
    server->AddPlayer("Taken");
    constexpr ErrorReason invalid = ErrorReason::PlayerDisplay_ProfanityFilter;
    // The limit is 16 characters, not bytes: the accented name has 16 characters in 32 bytes and
    // passes, while "Seventeen letters" has 17 and fails. Case is ignored when names are compared,
    // yet "tess" is accepted because "Tess" is the player's own name. The last entry gives its
    // length, since a C string would end at the zero byte.
    const std::pair<std::string, std::optional<ErrorReason>> cases[] = {
        {"Tess", {}},
        {"tess", {}},
        {"āēīōūāēīōūāēīōūā", {}},
        {"tAKEN", ErrorReason::PlayerDisplay_AlreadyTaken},
        {"Seventeen letters", invalid},
        {"", invalid},
        {" ", invalid},
        {"Taken ", invalid},
        {"<b>Tess", invalid},
        {"Te\xc3", invalid},
        {std::string("Te\0ss", 5), invalid}};
    for (const auto& [name, reason] : cases) {
        const std::string before = server->Player().basicInfo->name;
        EXPECT_EQ(ReasonOf(Send("player/display/change", PlayerDisplayChangeRequest(name))), reason) << name;
        EXPECT_EQ(server->Player().basicInfo->name, reason ? before : name);
    }
}

TEST_F(Calls, PreferencesAreKeptButForWhatIsNotConfigured) {
    Profile::PlayerPreferences chosen = *device.delta.playerPreferences;
    chosen.enabledMusic = false;
    chosen.selectedAvatar = "owl";
    // One unknown value does not spoil the request: music and avatar are taken over, and the theme
    // stays one that is configured. Once "Nowhere" is added, the same request changes the theme as
    // well.
    chosen.selectedTheme = "Nowhere";
    Call("player/preferences/change", PlayerPreferencesChangeRequest(chosen));
    EXPECT_FALSE(device.delta.playerPreferences.value().enabledMusic);
    EXPECT_EQ(device.delta.playerPreferences->selectedAvatar, "owl");
    EXPECT_EQ(device.delta.playerPreferences->selectedTheme, "Base");

    server->ChangeConfig([](Config::Data& data) { data.themes.insert_or_assign("Nowhere", data.themes.at("Base")); });
    Call("player/preferences/change", PlayerPreferencesChangeRequest(chosen));
    EXPECT_EQ(device.delta.analyticsInfo.value().hasChangedTheme, true);
}

TEST_F(Calls, APositionOnEarthMovesThePlayerToTheNearestCity) {
    // Latitude 91, longitude 181 and a value that is not a number are no positions on Earth, so no
    // location comes back.
    for (const auto& [longitude, latitude] : {std::pair{174.0, 91.0}, {181.0, 0.0}, {std::nan(""), 0.0}}) {
        Call("authenticate/location", UpdateLocationRequest(Common::GPSLocation(longitude, latitude)));
        EXPECT_FALSE(device.delta.location);
    }
    // Fiji lies near 178 degrees east. From -179.9 that is about two degrees across the date line,
    // but some 358 if the longitudes are simply subtracted.
    for (const auto& [longitude, latitude, city] : {std::tuple{-73.9, 40.8, "New York"},
                                                    {-179.9, -18.5, "Fiji"}, // across the date line
                                                    {174.0, -36.0, "Auckland"}}) {
        Call("authenticate/location", UpdateLocationRequest(Common::GPSLocation(longitude, latitude)));
        EXPECT_EQ(device.delta.location.value().locationType, Profile::LocationType::GPS);
        EXPECT_EQ(device.delta.location->city, city);
    }
}

TEST_F(Calls, ASoloGameCountsOnceAndAnImpossibleOneNever) {
    EXPECT_TRUE(PlaySolo("game", 700));
    EXPECT_EQ(device.delta.analyticsInfo.value().previousSoloGameScore, 700);
    // Sending the same game again succeeds, as a client may repeat a request, but it adds nothing
    // to the count. The negative score and the ID that is not valid UTF-8 are refused.
    EXPECT_TRUE(PlaySolo("game", 700));
    EXPECT_FALSE(PlaySolo("other", -1));
    EXPECT_FALSE(PlaySolo("\xff", 1));
    EXPECT_EQ(server->Player().analyticsInfo->soloGameCount, 1);
}

TEST_F(Calls, EveryTenthGameAsksForARatingUntilThePlayerDecides) {
    int games = 0;
    // Counts the games until the question appears and stops at 12, so 12 stands for not being
    // asked. Every game gets a new ID because a repeated one would not count. "Later" starts
    // another ten, and "don't remind me" ends the matter.
    const auto gamesUntilAsked = [&] {
        int played = 0;
        for (; played < 12 && !server->Player().rateUsConfig->showRateUs; ++played)
            PlaySolo(std::to_string(++games), 1);
        return played;
    };
    RateUsPayload later, never;
    later.maybeLater = never.dontRemindMe = true;
    for (const RateUsPayload& answer : {later, never}) {
        EXPECT_EQ(gamesUntilAsked(), 10);
        Call("player/rateus/handle", RateUsHandleRequest(answer));
    }
    EXPECT_EQ(gamesUntilAsked(), 12);
}

TEST_F(Calls, MessagesAreReadOneByOneOrInBulkAndDeleted) {
    server->EditPlayer([](Profile::Player& player) { player.inboxMessages.Renew(); });
    Debug::GenerateInboxMessagesRequest generate;
    generate.messageAmount = 4;
    Call("debug/generateinboxmessages", generate);
    const auto messages = device.delta.inboxMessages;
    // The fourth message is exempt from bulk reading. An empty list means all that may be read in
    // bulk, which turns "ruru" into "rrru" and leaves the last one unread. The unknown ID "gone"
    // in the list before it is passed over.
    server->EditPlayer([](Profile::Player& player) { player.inboxMessages.at(3).bulkReadable = false; });

    Call("inbox/read", ReadInboxMessageRequest(messages[0].inboxMessageId));
    EXPECT_EQ(Inbox(), "ruuu");
    BulkReadInboxMessagesRequest listed;
    listed.inboxMessageIds = {messages[2].inboxMessageId, "gone"};
    Call("inbox/bulkread", listed);
    EXPECT_EQ(Inbox(), "ruru");
    Call("inbox/bulkread", BulkReadInboxMessagesRequest());
    EXPECT_EQ(Inbox(), "rrru");
    Call("debug/unreadallinboxmessages", Nothing());
    EXPECT_EQ(Inbox(), "uuuu");

    Call("inbox/completeform", CompleteInboxFormRequest(messages[1].inboxMessageId));
    EXPECT_EQ(device.delta.inboxMessages.at(1).formCompleted, true);
    for (const Profile::InboxMessage& message : messages)
        Call("inbox/delete", DeleteInboxMessageRequest(message.inboxMessageId));
    // After the last deletion the reply must carry an empty list. One that is absent would not
    // tell the client that the messages are gone.
    EXPECT_TRUE(device.delta.inboxMessages.empty() && !device.delta.inboxMessages.IsAbsent());
}

TEST_F(Calls, TheSeasonRanksPointsAmongThePlayersOfAPlace) {
    using enum LeaderboardRequestType;
    Call("player/display/change", PlayerDisplayChangeRequest("Me"));
    server->AddPlayer("Idle");
    const std::string ann = server->AddPlayer("Ann", 500), bo = server->AddPlayer("Bo", 900);
    const std::string cheat = server->AddPlayer("Cheat", 9999);
    server->AddPoints(400);
    EXPECT_EQ(Rows(Season(View::Region)), "0Cheat9999;1Bo900;2Ann500;3Me400;");
    server->EditPlayer([](auto& player) { player.zentideInfo->regionId = "australia"; }, bo);
    server->EditPlayer([](auto& player) { player.basicInfo->banState = Profile::BanState::Banned; }, cheat);
    // Ann already has her 500 points when the player reaches 400 + 100 = 500 a day later. Of equal
    // scores the earlier one ranks higher, so Ann keeps position 1.
    clock.Advance(day);
    server->AddPoints(100); // as many as Ann, but later

    EXPECT_EQ(Rows(Season()), "0Bo900;1Ann500;2Me500;");
    EXPECT_EQ(Rows(Season(View::Region)), "0Ann500;1Me500;");
    EXPECT_EQ(Season().requestedPlayerInfo.value().position, 2);
    EXPECT_EQ(Season().leaderboardStatus, LeaderboardStatus::Open);
    EXPECT_EQ(Rows(Board("fetchbygamer", LeaderboardFetchByGamerRequest("other", View::Global))), "");
    // The summary shows just the leader and the caller, with their positions on the full board,
    // hence 0 and 2 without Ann in between.
    const auto summary = Board("daily", LeaderboardFetchByGamerRequest("season", View::Global));
    EXPECT_EQ(Rows(summary), "0Bo900;2Me500;");
    EXPECT_EQ(summary.closeTime.value().epochSeconds, 1799020800 + 7 * day);
    // A solo game, however high its score, adds nothing to the season. The board is the same after
    // it and also after a restart, so the points have been stored.
    EXPECT_TRUE(PlaySolo("game", 99'999));
    Restart();
    SignIn();
    EXPECT_EQ(Rows(Season()), "0Bo900;1Ann500;2Me500;");

    // With the season over, the current board starts empty and the old rows move to the board of
    // the previous one, which is closed.
    clock.Advance(7 * day);
    SignIn();
    EXPECT_EQ(Rows(Season()), "");
    const auto previous = Board("fetchwinners", LeaderboardFetchWinnersRequest(PreviousVantorLeaderboard));
    EXPECT_EQ(Rows(previous), "0Bo900;1Ann500;2Me500;");
    EXPECT_EQ(previous.leaderboardStatus, LeaderboardStatus::Closed);
    EXPECT_EQ(Rows(Board("fetchwinners", LeaderboardFetchWinnersRequest(GlobalZentideLeaderboard))), "");
}

TEST_F(Calls, BetweenSeasonsEachDayHasItsPoints) {
    server->ChangeConfig([](Config::Data& data) { data.vantorSeasons.Renew(); });
    const auto today = [&] { return Rows(Board("daily", LeaderboardFetchByGamerRequest("", View::Global))); };
    server->AddPoints(5);
    // The player has chosen no name yet, and the row shows a single space in its place.
    EXPECT_EQ(today(), "0 5;");
    clock.Advance(day);
    EXPECT_EQ(today(), "");
    server->AddPoints(7);
    EXPECT_EQ(today(), "0 7;");
}

TEST_F(Calls, ALongBoardOpensAtTheCallersPage) {
    // The others have 2 to 52 points and the caller 1, so the caller is last of 52. With 50 rows
    // to a page, positions 50 and 51 make up the second page, whose ID is "1", and no page
    // follows.
    for (int other = 1; other <= 51; ++other)
        server->AddPlayer("Other", other + 1);
    server->AddPoints(1);
    const LeaderboardFetchResponse own = Season();
    EXPECT_EQ(own.totalPlayers, 52);
    EXPECT_EQ(Rows(own), "50Other2;51 1;");
    EXPECT_TRUE(own.nextPageId.IsAbsent());

    const auto page = [&](const std::string& id) {
        return Board("fetchbypage", LeaderboardFetchByPageRequest("season", View::Global, id));
    };
    EXPECT_EQ(page(own.prevPageId).positions.size(), 50u);
    EXPECT_EQ(page(own.prevPageId).nextPageId, "1");
    // IDs past the end, negative, huge or not numeric bring an empty board instead of an error.
    // The largest 32-bit number would overflow if it were multiplied by the page size in 32 bits.
    for (const char* none : {"2", "-1", "2147483647", "x"})
        EXPECT_EQ(Rows(page(none)), "") << none;
}

TEST_F(Calls, ASearchForAMatchEndsAtOnce) {
    using namespace MatchMaker;
    EXPECT_EQ(Call<MatchMakerStartResponse>("zentide/match", Zentide::ZentideMatchRequest("cup")).matchMakingStatus,
              MatchMakingStatus::TimeOut);
    server->EditPlayer([](auto& player) { player.basicInfo->banState = Profile::BanState::Banned; });
    EXPECT_EQ(ReasonOf(Send("matchmaker/start", MatchMakerStartRequest())), ErrorReason::PlayerBanned);
}

TEST_F(Calls, TimeTravelMovesTheClockThatRepliesTellButEndsNoSession) {
    const auto travel = [&](std::int64_t seconds) {
        return Send("debug/globaltimetravel", Debug::SetGlobalTimeTravelRequest(seconds));
    };
    const std::int64_t now = std::stoll(travel(0).headers.at("X-VORN-CURRENT-TIME"));
    const Reply ahead = travel(100 * day);
    // The clock of the test stands still between calls, so the difference is exact. Each call sets
    // the distance from the real time and does not add to the last one, which is why 0 ends the
    // journey and removes the header.
    EXPECT_EQ(std::stoll(ahead.headers.at("X-VORN-CURRENT-TIME")), now + 100 * day);
    EXPECT_TRUE(ahead.headers.contains("X-VORN-GLOBAL-TIME-TRAVEL"));
    EXPECT_EQ(ReasonOf(travel(INT64_MIN)), ErrorReason::RequestSpecific);
    EXPECT_EQ(travel(0).headers.count("X-VORN-GLOBAL-TIME-TRAVEL"), 0u);
}

TEST_F(Calls, BoostersNeitherOverflowNorGoBelowNothing) {
    Debug::AddBoosterRequest add(INT64_MAX);
    add.boosterId = "slow-start";
    Call("debug/addbooster", add);
    // Adding the largest 64-bit number a second time would overflow. The amount must stay above
    // zero, just as using up an empty booster must leave it at zero.
    Call("debug/addbooster", add);
    EXPECT_GT(server->Player().boosters.at("slow-start").amount, 0);
    Debug::DepleteBoosterRequest deplete;
    deplete.boosterId = "slow-start";
    Call("debug/depletebooster", deplete);
    Call("debug/depletebooster", deplete);
    EXPECT_EQ(server->Player().boosters.at("slow-start").amount, 0);
    add.boosterId = "unknown";
    EXPECT_EQ(ReasonOf(Send("debug/addbooster", add)), ErrorReason::RequestSpecific);
}

} // namespace Quarrow::Local
