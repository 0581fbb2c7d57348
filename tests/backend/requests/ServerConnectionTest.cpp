// The operations of the facade: what each sends, and what its caller hears.
#include "protocol/protocol_debug.h"
#include "protocol/protocol_game.h"
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_zentide.h"
#include "tests/support/game/BackendTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using namespace Protocol;
using namespace Protocol::Leaderboard;
using Config::LeaderboardViewType;
using Local::Fault;

// Calls the operations of Connection() one after another and compares the records that reach the
// local server, as compact JSON, with the expected ones. Callbacks made by Hear append a word to
// heard, so its order and length show who was called and how often. ExpectSent puts a poll behind
// the call under test, waits for it and then starts the record anew for the next call. The other
// tests change data after queueing, or make calls fail.
class ServerConnectionTest : public BackendTest {
protected:
    void SetUp() override { StartIdle(); }

    /// A callback for any operation.
    auto Hear(std::string what) {
        // Taking any arguments lets one helper serve callbacks with different parameters; the word
        // is copied, as the callback outlives this call.
        return [this, what](auto&&...) { heard.push_back(what); };
    }
    /// The calls that were made since the last time have been sent, and this is the only one.
    template <class T>
    void ExpectSent(const std::string& path, const std::string& json) {
        // Calls go out in order, so once this poll is done the call before it has had its reply,
        // and a stray third request would show in Paths.
        PlayUntilDone(Poll());
        Frame();
        ASSERT_EQ(Paths(), (Strings{path, pollPath}));
        const T record = VEXA::Decode<T>(VEXA::Encoding::Tiny, server.Requests(path).front().body);
        EXPECT_EQ(ToFieldNameJson(record, VEXA::FieldNameForm::Compact), json);
        server.RecordRequests();
    }

    Strings heard;
};

TEST_F(ServerConnectionTest, EachOperationSendsItsRecordAndCallsBackOnce) {
    Connection().RequestLeaderboardByPage("season", LeaderboardViewType::City, "1", Hear("page"));
    ExpectSent<LeaderboardFetchByPageRequest>("leaderboard/fetchbypage",
                                              R"({"leaderboardId":"season","leaderboardViewType":2,"pageId":"1"})");
    Connection().RequestLeaderboardByGamer("season", LeaderboardViewType::Region, Hear("gamer"));
    ExpectSent<LeaderboardFetchByGamerRequest>("leaderboard/fetchbygamer",
                                               R"({"leaderboardId":"season","leaderboardViewType":1})");
    Connection().RequestZentWinnersLeaderboard(LeaderboardRequestType::LocalZentideLeaderboard, Hear("winners"));
    ExpectSent<LeaderboardFetchWinnersRequest>("leaderboard/fetchwinners", R"({"leaderboardRequestType":3})");
    Connection().RequestZentWinnersLeaderboardById("z1", Hear("by id"));
    ExpectSent<LeaderboardFetchWinnersRequest>("leaderboard/fetchwinners",
                                               R"({"leaderboardRequestType":4,"leaderboardEventId":"z1"})");
    // The caller names no leaderboard, yet the record asks for season with view type 0.
    Connection().RequestMinimumLeaderboard(Hear("daily"));
    ExpectSent<LeaderboardFetchByGamerRequest>("leaderboard/daily",
                                               R"({"leaderboardId":"season","leaderboardViewType":0})");

    // 5900 milliseconds go as "5": whole seconds, cut and not rounded, and written as text.
    Connection().RequestAddSoloGameResult("s1", 700, 2, Instant(std::chrono::milliseconds(5900)), Hear("solo"));
    ExpectSent<Game::GameSoloAddResultRequest>(
        soloPath, R"({"gameSessionID":"s1","score":700,"level":2,"gameSessionStartDate":"5"})");
    Connection().RequestChangeName("Mo", Hear("name"), Hear("taken"), Hear("refused"));
    ExpectSent<PlayerDisplayChangeRequest>(namePath, R"({"display":"Mo"})");
    // The second argument becomes maybeLater, which is the last field of the payload, so the two
    // orders differ.
    Connection().RequestUpdateRateUs(false, true, false, Hear("rate"));
    ExpectSent<RateUsHandleRequest>("player/rateus/handle",
                                    R"({"payload":{"rate":0,"dontRemindMe":0,"maybeLater":1}})");

    Connection().SendReaction("z1", {{"wow", 2}});
    ExpectSent<Zentide::ZentideReactionRequest>(
        "zentide/reaction", R"({"zentideEventID":"z1","emoticons":[{"emoticonID":"wow","count":2}]})");
    Connection().RequestUpdateLocation({8.5, 47.5});
    ExpectSent<UpdateLocationRequest>("authenticate/location", R"({"location":{"longitude":8.5,"latitude":47.5}})");
    Connection().RequestGlobalTimeTravel(5);
    ExpectSent<Debug::SetGlobalTimeTravelRequest>("debug/globaltimetravel", R"({"timeSeconds":5})");

    Player().pollTags = VEXA::absent;
    Connection().RequestPlayerPoll(Hear("poll"));
    ExpectSent<PlayerPollRequest>(pollPath, "{}");
    // Tags held in the profile go along with the next poll; when they are absent the record is
    // empty.
    Player().pollTags = {{"inbox", "4"}};
    Connection().RequestPlayerPoll();
    ExpectSent<PlayerPollRequest>(pollPath, R"({"pollTags":[{"inbox":"4"}]})");

    Connection().RequestReadInboxMessage("m1", Hear("read"));
    ExpectSent<ReadInboxMessageRequest>("inbox/read", R"({"inboxMessageId":"m1"})");
    Connection().RequestBulkReadInboxMessages(Strings{"m1", "m2"}, Hear("bulk"));
    ExpectSent<BulkReadInboxMessagesRequest>("inbox/bulkread", R"({"inboxMessageIds":["m1","m2"]})");
    // Without a list the field is left out instead of being sent as an empty list.
    Connection().RequestBulkReadInboxMessages(std::nullopt);
    ExpectSent<BulkReadInboxMessagesRequest>("inbox/bulkread", "{}");
    Connection().RequestCompleteInboxForm("m1", Hear("form"));
    ExpectSent<CompleteInboxFormRequest>("inbox/completeform", R"({"inboxMessageId":"m1"})");

    // "taken" and "refused" are missing because the name change succeeded; a callback made twice
    // would lengthen the list.
    EXPECT_EQ(heard, (Strings{"page", "gamer", "winners", "by id", "daily", "solo", "name", "rate", "poll", "read",
                              "bulk", "form"}));
    EXPECT_EQ(networkErrors, Strings());
}

TEST_F(ServerConnectionTest, PreferencesGoAsTheyWereWhenTheyWereQueued) {
    Profile::PlayerPreferences preferences = *Player().playerPreferences;
    preferences.enabledMusic = false;
    Connection().RequestUpdatePlayerPref(preferences, Hear("saved"));
    // Changed before a frame has run, so the server gets false only if the value was fixed at the
    // time of the call.
    preferences.enabledMusic = true;
    PlayUntil([&] { return !heard.empty(); });
    EXPECT_FALSE(server.Player().playerPreferences->enabledMusic);
    EXPECT_FALSE(Player().playerPreferences->enabledMusic);
}

TEST_F(ServerConnectionTest, EveryReasonThatBelongsToTheCallerReachesIt) {
    for (const auto& [name, value] : VEXA::TypeOfEnumeration<ErrorReason>::Type.members) {
        const ErrorReason reason{value};
        // The order of the enumeration divides the reasons: those after RequestSpecific are the
        // caller's.
        if (reason <= ErrorReason::RequestSpecific)
            continue;
        // Used twice, by the name change and by the rating below.
        server.Inject(Fault::Refusal(reason), {"", 2});
        Connection().RequestChangeName("Mo", Hear("name"), Hear("taken"),
                                       [&](ErrorReason told) { heard.push_back(VEXA::NameOf(told)); });
        Connection().RequestUpdateRateUs(true, false, false, Hear("rate"));
        PlayUntil([&] { return heard.size() == 2; });
        const bool isTaken = reason == ErrorReason::PlayerDisplay_AlreadyTaken;
        // A taken name has a callback of its own, and the other reasons go to the last one. The
        // exchange leaves heard empty for the next reason.
        EXPECT_EQ(std::exchange(heard, {}), (Strings{isTaken ? "taken" : std::string(name), "rate"}));
    }
    // Nine reasons with two calls each: no refusal is tried a second time.
    EXPECT_EQ(Paths().size(), 18u);
    EXPECT_EQ(Views(), Strings{"UIGameSelectionView"});
}

TEST_F(ServerConnectionTest, AReactionFailsUnseenAndALocationDoesNot) {
    server.SetListening(false);
    Connection().SendReaction("z1", {});
    Connection().RequestUpdateLocation({0, 0});
    PlayUntilShown("UIGenericPopupView");
    // The reaction goes first, so a popup for it would have come while only one error was noted.
    EXPECT_EQ(networkErrors.size(), 2u);
}

} // namespace
} // namespace Quarrow::Testing
