// The events' way from the module to the collector, which is the local server's.
#include "analytics/WelkoAnalytics.h"
#include "backend/ConfigManager.h"
#include "runtime/device/Files.h"
#include "runtime/device/Jobs.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"

#include <nlohmann/json.hpp>
#include <sys/resource.h>

#include <csignal>
#include <random>
#include <set>

namespace Quarrow::Vexa {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;
using Lines = std::vector<std::string>;
using Local::CollectorPath;
using Local::Fault;

class EmptyApp : public AppManager {
    void LoadInitScene() override { Scene::Load("scenes/none"); }
};

// A line break at the end adds no empty line, and a last line without one still counts: "a\nb" and
// "a\nb\n" both give two lines. An empty text gives none.
Lines Split(const std::string& text) {
    Lines lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);)
        lines.push_back(line);
    return lines;
}

/// An event line that earlier runs may have left.
std::string OldLine(int number) {
    return R"({"ec":"OLD","seq":)" + std::to_string(number) + "}";
}

/// Such lines with a long text each.
std::string LongLines(int count, std::size_t textLength) {
    std::string lines;
    for (int number = 0; number < count; ++number)
        lines += R"({"text":")" + std::string(textLength, 'x') + R"(","seq":)" + std::to_string(number) + "}\n";
    return lines;
}

class WelkoTest : public Testing::GameTest {
protected:
    void SetUp() override {
        SceneObject::Create("App")->AddComponent<EmptyApp>();
        server.RecordRequests();
    }

    // The uid must be set before anything is logged, because events without one are dropped. Files
    // that a test wants to be found as left over have to be in the folder before this call.
    void Begin() {
        welko->uid = "player";
        welko->Init();
    }
    void Log(const std::string& details = "") {
        Events::APPBackground event;
        event.details = details;
        // The event is passed as a pointer to a local variable, so LogEvent must have turned it
        // into text by the time it returns.
        welko->LogEvent({event.Type, &event}, "schema", welko->uid, {});
    }
    // Both ends are included, so Log(0, 502) logs 503 events.
    void Log(int first, int last) {
        for (int number = first; number <= last; ++number)
            Log(std::to_string(number));
    }

    // A missing file and an empty one look the same here. Where the difference matters, the tests
    // ask fs::exists.
    std::string Queue(const char* name) const { return ReadFile(folder / name).value_or(""); }
    Lines Collected() const { return Split(ReadFile(folder / "server/events.jsonl").value_or("")); }
    /// The details of the events that the collector has, or else their numbers.
    std::string Arrived() const {
        // Each event adds a word and a space, in the order of the collector's file. An event with
        // the details "1" gives "1 ", and an old line without details and with the seq 3 gives "#3
        // ". A seq that is a string keeps its quotation marks.
        std::string details;
        for (const std::string& line : Collected())
            details += Json::parse(line).value("details", "#" + Json::parse(line)["seq"].dump()) + " ";
        return details;
    }

    const fs::path folder = host.facts.persistentFolder;
    Ref<WelkoManager> welko = AppManager::CreateManager<WelkoManager>();
};

TEST_F(WelkoTest, AnEventIsOneLineWithAllDimensionsInOrder) {
    host.status.advertisingId = {AdvertisingId::State::OptedOut, ""};
    host.facts.app.version = "2.3";
    welko->av = "2.3";
    welko->bn = "7";
    welko->did = "device";
    // The quotation mark, the backslash and the line break have to be escaped to keep the event on
    // one line. The last byte isn't valid UTF-8 and arrives as the replacement character.
    welko->pn = "Zoë \"\\\n\xFF";
    welko->theme = "Sunrise";
    welko->avatar = "fox";
    welko->iid = "game";
    // An absent value leaves its field out of the line, while the empty region labels below are
    // sent as "".
    welko->zentideId = VEXA::absent;
    welko->regionid = "world";
    welko->regionlabel = welko->regiondefid = "";
    welko->autodlc = 0;
    Begin();
    // The first event takes the highest int, 2147483647, and the next one goes on with 0 instead
    // of overflowing.
    welko->ResetSequenceNumber(std::numeric_limits<int>::max());
    clock.SetUtc(std::chrono::sys_days(std::chrono::year(2027) / 1 / 4) + std::chrono::milliseconds(1'250));
    Events::GAMESoloStart event;
    event.rseasonid = "config-weekly_1";
    event.rstartts = 1;
    // The extra fields go between the event's own and the common dimensions, so cfgver stands
    // before "v". TakeRecord relies on this place.
    welko->LogEvent({event.Type, &event}, "com.quarrow.vexa", "player", {{"cfgver", "12"}});
    Log();
    Play(0.1);

    ASSERT_EQ(server.Requests(CollectorPath).size(), 1u);
    const Local::Request upload = server.Requests(CollectorPath)[0];
    EXPECT_EQ(upload.Header("Content-Type"), "application/json");
    // The upload is one JSON array. The cut falls just behind the closing brace of the first
    // event, and the bracket that opens the array stays in.
    EXPECT_EQ(upload.body.substr(0, upload.body.find("},{") + 1),
              R"([{"ec":"GAME","en":"SoloStart","rseasonid":"config-weekly_1","rstartts":1,"cfgver":"12","v":"1",)"
              R"("sv":"1.0","cts":"1799020801.25","aid":"com.quarrow.vexa","av":"2.3","bn":"7","did":"device",)"
              R"("uid":"player","pn":"Zoë \"\\\n�","dos":"Android","dov":"1","dma":"Quarrow","dmo":"Stage One",)"
              R"("env":"Production","adi":"opt-out","snd":1,"locser":0,"ztnotif":0,"sens":2,"thm":"Sunrise",)"
              R"("avt":"fox","banned":0,"blacklist":0,"msc":1,"vibr":1,"iid":"game","regionid":"world",)"
              R"("regionlabel":"","regiondefid":"","iosprize":0,"androidprize":0,"eligible":0,"soloid_prev":"",)"
              R"("solo_prev_lvl":1,"solo_prev_score":0,"vantorid_prev":"","vantor_prev_lvl":1,)"
              R"("vantor_prev_score":0,"autodlc":0,"seq":2147483647})");
    EXPECT_TRUE(upload.body.ends_with(R"("seq":0}])"));
}

TEST_F(WelkoTest, AnEventOfNobodyOrWithoutItsNameIsDroppedAndNotCounted) {
    Begin();
    welko->uid = "";
    Log("nobody");
    welko->uid = "player";
    Events::APPBackground nameless;
    nameless.en = VEXA::absent;
    welko->LogEvent({nameless.Type, &nameless}, "schema", "player", {});
    Log("first");
    Play(0.1);
    EXPECT_EQ(Arrived(), "first ");
    // The first number is still free, so neither of the two dropped events has used one up.
    EXPECT_EQ(Json::parse(Collected().at(0))["seq"], 0);
}

TEST_F(WelkoTest, TheFilesSwapEveryTenSeconds) {
    Begin();
    Log(1, 2);
    // The first upload doesn't wait for ten seconds: what is logged right after the start arrives
    // within the first one.
    Play(1);
    EXPECT_EQ(Arrived(), "1 2 ");
    Log(3, 4);
    // This makes 9.8 seconds since the start, just before the swap, so 3 and 4 are still in their
    // file. The 0.4 seconds below go past the tenth second.
    Play(8.8);
    EXPECT_EQ(Split(Queue("welkoA.json")).size(), 2u);
    EXPECT_FALSE(fs::exists(folder / "welkoB.json"));
    Play(0.4);
    EXPECT_EQ(Arrived(), "1 2 3 4 ");
    EXPECT_FALSE(fs::exists(folder / "welkoA.json"));

    // The swap at 20 seconds sends 5 into the stall. 6 is logged after it and goes to the other
    // file, so each file holds one event until the server lets go.
    server.Inject(Fault::Stall(), {CollectorPath});
    Log("5");
    Play(10);
    Log("6");
    Play(1);
    EXPECT_EQ(Split(Queue("welkoA.json") + Queue("welkoB.json")).size(), 2u);
    server.ClearFaults();
    server.Release();
    Play(11);
    EXPECT_EQ(Arrived(), "1 2 3 4 5 6 ");
    // One upload each for 1 and 2, for 3 and 4, for 5, and for 6. The one that was held up has
    // ended normally and isn't repeated.
    EXPECT_EQ(server.Requests(CollectorPath).size(), 4u);
}

TEST_F(WelkoTest, WhatEarlierRunsHaveLeftIsSentWithTheFirstEvents) {
    // A line far longer than usual must come through whole, including the character of two bytes
    // near its end.
    const std::string longText = std::string(40'000, 'x') + "Zoë", longLine = "{\"seq\":\"" + longText + "\"}";
    WriteFile(folder / "welkoA.json", OldLine(3) + "\nnoise\n\n{\"details\":\"a}\n" + longLine + "\n{\"cut");
    // Both files end in the middle of a line, as after a crash. The new event is added behind this
    // one and must not be swallowed by the broken rest.
    WriteFile(folder / "welkoB.json", OldLine(1) + "\n" + OldLine(2) + "\n{\"ec\":\"CUT");
    Begin();
    Log("new");
    Play(0.1);
    // What was in welkoB.json comes first, then the new event, then welkoA.json. The broken lines
    // are left out, even the one that begins and ends with a brace but isn't valid JSON.
    EXPECT_EQ(Arrived(), "#1 #2 new #3 #\"" + longText + "\" ");
    EXPECT_EQ(Queue("welkoA.json") + Queue("welkoB.json"), "");
}

TEST_F(WelkoTest, AQueueFileTakesFiveHundredEventsAndAnUploadTheLatest) {
    std::string left;
    for (int number = 0; number < 700; ++number)
        left += OldLine(number) + "\n";
    WriteFile(folder / "welkoB.json", left);
    Begin();
    Play(1);
    // An upload keeps the newest 500 of the 700 lines, 200 to 699, and the older ones are given
    // up.
    ASSERT_EQ(Collected().size(), 500u);
    EXPECT_EQ(Collected().front(), OldLine(200));
    EXPECT_EQ(Collected().back(), OldLine(699));

    fs::remove(folder / "server/events.jsonl");
    // A file that is full turns new events away instead: 0 to 499 stay, and 500 to 502 are lost.
    // They have used up their numbers all the same, so "after" has the seq 503.
    Log(0, 502);
    Play(10);
    Log("after");
    Play(10);
    ASSERT_EQ(Collected().size(), 501u);
    EXPECT_EQ(Json::parse(Collected()[499])["details"], "499");
    EXPECT_EQ(Json::parse(Collected()[500])["seq"], 503);
}

TEST_F(WelkoTest, TheReplysTextDecidesWhetherEventsAreSentAgain) {
    struct Case {
        const char* what;
        std::optional<Fault> fault;
        bool isSentAgain;
    };
    // This is a good answer that comes too late. It can't count as one, because the upload has
    // been given up by then.
    Fault silence = Fault::Status(200, "200");
    silence.stalls = true;
    // The text alone decides: "200", "400" and the message about the payload end the matter even
    // with the status 500. Anything else keeps the events, even "200 OK" with the status 200,
    // since such a text may come from something other than the collector.
    const Case cases[] = {{"stored", Fault::Status(500, "200"), false},
                          {"refused", Fault::Status(200, "400"), false},
                          {"unreadable", Fault::Status(500, "x: Could not process payload."), false},
                          {"a whole status line", Fault::Status(200, "200 OK"), true},
                          {"a proxy", Fault::Status(502, "Bad gateway"), true},
                          {"nothing", Fault::Status(200, ""), true},
                          {"silence", silence, true},
                          {"no server", {}, true}};
    Begin();
    Play(0.1);
    for (const auto& [what, fault, isSentAgain] : cases) {
        SCOPED_TRACE(what);
        fs::remove(folder / "server/events.jsonl");
        if (fault)
            server.Inject(*fault, {CollectorPath, 1});
        else
            server.SetListening(false);
        Log(1, 2);
        // Longer than one cycle and shorter than two, so the upload of 1 and 2 has met the fault
        // and no second attempt has been made.
        Play(10.5);
        server.SetListening(true);
        if (fault && fault->stalls)
            Play(30.5);
        server.Release();
        Log("3");
        EXPECT_EQ(Arrived(), "");
        Play(10);
        // A reply that is injected takes the place of the collector's work, so nothing is stored
        // with it. Events that the manager takes for delivered therefore don't show up, and "3 "
        // alone means that they weren't sent again.
        EXPECT_EQ(Arrived(), isSentAgain ? "1 2 3 " : "3 ");
    }
}

TEST_F(WelkoTest, AnUploadIsBrokenOffByARestartAndDoneByTheNextRun) {
    Begin();
    Fault silence = Fault::Status(200, "");
    silence.stalls = true;
    server.Inject(silence, {CollectorPath, 1});
    Log(1, 2);
    Play(1);
    // Stopping must not wait for the silent collector: one frame later the routine has ended. The
    // event logged in between is kept in a file.
    const RoutineHandle stop = welko->StartRoutine(welko->Stop());
    Log("3");
    Frame();
    EXPECT_FALSE(stop.IsRunning());
    // The manager is gone before the server lets go, so the late reply finds nobody who could
    // remove the events from their file.
    welko->Object().Destroy();
    server.Release();
    Frame();
    EXPECT_EQ(Arrived(), "");

    welko = AppManager::CreateManager<WelkoManager>();
    Begin();
    Play(1);
    // The new manager finds both files of the old one and sends them together, each event once.
    EXPECT_EQ(Arrived(), "3 1 2 ");
}

/// With a full disk, say. A failure must not become an event itself, which would fail too, and so on for ever.
TEST_F(WelkoTest, AQueueThatCannotBeWrittenHoldsNothingUp) {
    // A folder that isn't empty can be neither opened as a file for writing nor removed like one.
    fs::create_directories(folder / "welkoA.json/taken");
    Begin();
    // This gets past the first swap, after which new events go to welkoA.json, the name that is
    // taken.
    Play(0.1);
    Log("lost");
    Play(10);
    fs::remove_all(folder / "welkoA.json");
    Log("kept");
    Play(20);
    EXPECT_EQ(Arrived(), "kept ");
    EXPECT_FALSE(TakeErrors().empty());
}

/// Also in the middle of a cycle, whatever the collector does.
TEST_F(WelkoTest, AtEveryMomentEachEventIsInAFileOrAtTheCollector) {
    // The fixed seed makes a failure repeatable with the same standard library.
    std::mt19937 random(1);
    // Both ends are included, so draw(9) is 0 in about one frame of ten. In 1,200 frames that
    // makes some 120 events, spread over 300 seconds or 30 cycles.
    const auto draw = [&](int most) { return std::uniform_int_distribution(0, most)(random); };
    const Fault faults[] = {Fault::Status(500, "no"), Fault::CutOff(), Fault::Stall(), Fault::Status(200, "")};
    Begin();
    std::size_t logged = 0;
    for (int frame = 0; frame < 1200; ++frame) {
        if (draw(9) == 0)
            Log(std::to_string(logged++));
        if (draw(60) == 0)
            server.Inject(faults[draw(3)], {CollectorPath, 1});
        if (draw(60) == 0)
            server.Release();
        Frame(0.25);
        Settle();
        // A set, because an event may be at the collector and still in its file for a moment. What
        // counts here is that none is missing, not that none is there twice.
        std::set<std::string> found;
        for (const Lines& lines : {Split(Queue("welkoA.json")), Split(Queue("welkoB.json")), Collected()})
            for (const std::string& line : lines)
                found.insert(line.substr(line.rfind(':')));
        ASSERT_EQ(found.size(), logged) << "in frame " << frame;
    }
    EXPECT_GT(server.Requests(CollectorPath).size(), 15u);
}

/// A file can't grow beyond this size while it exists, as on a full disk.
class FullDisk {
public:
    // A write beyond the limit raises SIGXFSZ, which would end the process. With the signal
    // ignored, the write fails with an error instead, much as on a full disk. Only the soft limit
    // is lowered, since a process without privileges couldn't raise the hard one again. The limit
    // holds for the whole process.
    explicit FullDisk(rlim_t mostBytes) {
        signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit full{mostBytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    FullDisk(const FullDisk&) = delete;
    // The limit goes first and the signal second, so no write in between can end the process.
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before);
        signal(SIGXFSZ, SIG_DFL);
    }

private:
    rlimit before{};
};

TEST_F(WelkoTest, OnAFullDiskEventsStayWhereTheyAreAndAreSentOnce) {
    const std::string left = LongLines(400, 2'000);
    WriteFile(folder / "welkoB.json", left);
    server.SetListening(false);
    {
        // The file that is already there has 808,690 bytes and may stay, but a file written anew
        // can take only about 300 of its 400 lines. A copy would thus break off partway, and the
        // original must outlive that.
        const FullDisk disk(left.size() * 3 / 4);
        Begin();
        Play(30);
    }
    EXPECT_FALSE(TakeErrors().empty());
    server.SetListening(true);
    Play(20);
    // Exactly 400 means that no line was lost in the failed cycles and none was sent twice.
    ASSERT_EQ(Collected().size(), 400u);
    EXPECT_EQ(Collected().front(), Split(left).front());
}

/// The collector would refuse them for ever, and no other event could get there.
TEST_F(WelkoTest, EventsThatAreTooLongForAnUploadAreDropped) {
    WriteFile(folder / "welkoB.json", LongLines(400, 10'000) + LongLines(1, 3 << 20) + OldLine(400) + "\n");
    Begin();
    Play(11);
    // The lines are taken from the newest back while they fit. OldLine(400) and 104 long lines,
    // 296 to 399, make about 1.04 million bytes, and one more long line would be too much. The
    // line of 3 MiB between them is passed over without ending the search.
    ASSERT_EQ(Collected().size(), 105u);
    EXPECT_TRUE(Collected().front().ends_with(R"("seq":296})"));
    EXPECT_EQ(Collected().back(), OldLine(400));
}

class WelkoAnalyticsTest : public WelkoTest {
protected:
    /// The events that were logged since the last call.
    std::vector<Json> Take() {
        // Ten seconds contain a swap wherever in the cycle the call falls, so what was logged
        // before it gets uploaded.
        Play(10);
        std::vector<Json> events;
        for (const std::string& line : Collected())
            events.push_back(Json::parse(line));
        // The collector's file is removed so that the next call doesn't return these events again.
        fs::remove(folder / "server/events.jsonl");
        return events;
    }
    /// The fields of the only new event, without what is the same in all.
    std::string TakeRecord() {
        // Everything from cfgver on is common to the events. The cut also takes the closing brace
        // away, so it is put back. With no new event, at(0) throws and the test fails.
        const std::string event = Take().at(0).dump();
        return event.substr(0, event.find(",\"cfgver\"")) + "}";
    }

    WelkoAnalytics module{welko};
};

TEST_F(WelkoAnalyticsTest, TheLaunchStreamEndsWithTheSignInAndTheMainStreamBeginsWithThePlayersId) {
    // Begin isn't called here, because it would set the uid that the module is to choose: first
    // one of 36 characters, the length of a UUID, then the player's id.
    module.Initialize();
    module.SendFreshInstall();
    module.SendClientError("early", "a hook");
    module.SendNetworkError("http://a", "Timeout", "slow");
    module.SendAppLaunchAuthSuccess();
    // Between the sign-in and the player's id neither stream is open, so this error and the second
    // fresh install are dropped.
    module.SendClientError("between", "");
    module.SendFreshInstall();
    module.SetGamerId("player");
    module.SendClientError("late", "a hook");

    std::string story;
    const std::vector<Json> events = Take();
    for (const Json& event : events)
        story += event["en"].get<std::string>() + event.value("reason", "") + event.value("url", "") + " ";
    EXPECT_EQ(story, "Launch FreshInstall Clientearly NetworkTimeouthttp://a AuthSuccess Clientlate ");
    EXPECT_EQ(events[0]["aid"], "com.quarrow.vexa.launch");
    EXPECT_EQ(events[0]["uid"].get<std::string>().size(), 36u);
    EXPECT_EQ(events[0]["did"], host.facts.uniqueId);
    EXPECT_EQ(events[0]["cfgver"], "-1");
    EXPECT_EQ(events[5]["aid"], "com.quarrow.vexa");
    EXPECT_EQ(events[5]["uid"], "player");
}

TEST_F(WelkoAnalyticsTest, TheContextOfTheGameIsInAllLaterEvents) {
    using Profile::BanState, Profile::LocationType;
    // The solo level and the battle score are left unset on purpose: they must be sent as 0.
    Profile::AnalyticsInfo past;
    past.previousSoloGameId = "solo";
    past.previousSoloGameScore = 900;
    past.previousVantorGameId = "battle";
    past.previousVantorGameLevel = 4;
    const Profile::PlayerPreferences preferences(false, true, false, true, "Base", 3, true, "fox");
    const std::pair<Action, Json> cases[] = {
        {[&] { module.SetAppVersion("2.3"), module.SetBuildNumber("7"); }, {{"av", "2.3"}, {"bn", "7"}}},
        {[&] { module.SetGamerName("Tess"); }, {{"pn", "Tess"}}},
        {[&] { module.SetGamerState(BanState::Banned); }, {{"banned", 1}, {"blacklist", 0}}},
        {[&] { module.SetGamerState(BanState::Blacklisted); }, {{"banned", 0}, {"blacklist", 1}}},
        {[&] { module.SetInstanceId("game"), module.SetZentideId("cup"); }, {{"iid", "game"}, {"ztid", "cup"}}},
        {[&] { module.ClearInstanceId(), module.ClearZentideId(); }, {{"iid", nullptr}, {"ztid", nullptr}}},
        {[&] { module.SetAnalyticsInfo({}, past); },
         {{"soloid_prev", "solo"},
          {"solo_prev_lvl", 0},
          {"solo_prev_score", 900},
          {"vantorid_prev", "battle"},
          {"vantor_prev_lvl", 4},
          {"vantor_prev_score", 0}}},
        {[&] { module.ClearAnalyticsInfo(); },
         {{"soloid_prev", ""}, {"solo_prev_score", 0}, {"vantorid_prev", ""}, {"vantor_prev_lvl", 0}}},
        {[&] { module.SetPreferences(preferences); },
         {{"snd", 1}, {"ztnotif", 1}, {"sens", 3}, {"msc", 0}, {"vibr", 0}}},
        {[&] { module.SetLocationType(LocationType::GPS); }, {{"locser", 1}}},
        {[&] { module.SetThemeName("Sunrise"), module.SetAvatarId("fox"); }, {{"thm", "Sunrise"}, {"avt", "fox"}}},
        {[&] { module.SetZentideInfo({"world", "World", true, false, true, "rule"}); },
         {{"regionid", "world"},
          {"regionlabel", "World"},
          {"regiondefid", "rule"},
          {"iosprize", 0},
          {"androidprize", 1},
          {"eligible", 1}}}};
    Begin();
    // The context isn't reset between the cases, so their order matters: the ids are set in one
    // case and cleared in the next.
    for (const auto& [set, expected] : cases) {
        set();
        module.SendOnBoardingClose();
        const Json event = Take().at(0);
        for (const auto& [key, value] : expected.items())
            EXPECT_EQ(event.value(key, Json()), value) << key;
    }
}

TEST_F(WelkoAnalyticsTest, EachReportIsTheEventOfItsKind) {
    Analytics::VantorSeasonAnalyticsInfo season;
    season.SetAnalyticsId("s");
    season.SetExpirationTimestamp(9);
    // The records are compared as text, so the order of the fields counts too. Times are rounded
    // to two places, 12.125 to 12.12. A content view without a type has no such field, while
    // "None" is sent as a word.
    const std::pair<Action, const char*> cases[] = {
        {[&] { module.SendScreenEnter("Home", "", "", {}); },
         R"({"ec":"APP","en":"ScreenView","name":"Home","details":""})"},
        {[&] { module.SendScreenLeave("Home", 12.125); },
         R"({"ec":"APP","en":"ScreenViewLeave","name":"Home","finalscreentime":12.12})"},
        {[&] { module.SendPopupLeave("Tip", "Home", 3); },
         R"({"ec":"APP","en":"PopupViewLeave","name":"Tip","details":"Home","finalscreentime":3})"},
        {[&] { module.SendContentView("HomeVideo", "turn", "Manual", {}); },
         R"({"ec":"APP","en":"ContentView","id":"turn","name":"HomeVideo","details":"Manual"})"},
        {[&] { module.SendContentView("Leaderboard", "Vantor", "Manual", "None"); },
         R"({"ec":"APP","en":"ContentView","id":"Vantor","name":"Leaderboard","details":"Manual","type":"None"})"},
        {[&] { module.SendShare("HomeScreen", ""); }, R"({"ec":"APP","en":"Share","details":"HomeScreen"})"},
        {[&] { module.SendVantorSeasonChange(season); },
         R"({"ec":"GAME","en":"EventChange","rseasonid":"s","rstartts":0,"rexpirationts":9,"rpoints":0})"},
        {[&] { module.SendNetworkError("u", "r", "d"); },
         R"({"ec":"ERROR","en":"Network","details":"d","reason":"r","endpoint":"u"})"},
        {[&] {
             // Two fields are sums: blockmoves is 3 left and 2 right, which makes 5, and
             // blockrotates is 1 clockwise and 4 counterclockwise, also 5. The time 0.126 is sent
             // as 0.13.
             module.SendZentidePause(12, 0.126f, {80, "10x20"},
                                     {.level = 1,
                                      .trial = 2,
                                      .score = 3,
                                      .frenzyScore = 4,
                                      .blocks = 5,
                                      .garbageBlocks = 6,
                                      .garbageRows = 7,
                                      .hardDropCount = 8,
                                      .leftMoves = 3,
                                      .rightMoves = 2,
                                      .cwRotations = 1,
                                      .ccwRotations = 4});
         },
         R"({"ec":"GAME","en":"ZtPause","ztpartstart":80,"ztpartremain":12,"score":3,"fscore":4,"zttgrows":7,)"
         R"("screentime_c":0.13,"hdc":8,"blockrotates":5,"blockmoves":5,"moveright":2,"moveleft":3,)"
         R"("counterclockwise":4,"clockwise":1,"gridsize":"10x20","blocks":5,"gblocks":6,"lvl":1,"trial":2})"}};
    Begin();
    for (const auto& [send, record] : cases) {
        send();
        EXPECT_EQ(TakeRecord(), record);
    }
}

TEST_F(WelkoAnalyticsTest, OnlyTheClaimOfAPrizeTellsTheIdsOfItsMessage) {
    // The label must be changed before LoadConfig, which brings the server's config into the game.
    server.ChangeConfig(
        [](Config::Data& data) { data.prizeDraws.begin()->second.objectiveLabel->value = "Pass a trial"; });
    LoadConfig(*this);
    Begin();
    module.SetInstanceId("game");
    Profile::InboxMessage message("message", "", "", 0, false, false, "", "campaign");
    message.zentideInstanceId = "cup:1";
    // No prize draw is named yet, so the event has the campaign but no name. The same message is
    // then given a draw, whose label becomes the name.
    module.SendInboxPrizeClaim(message);
    message.prizeDrawId = ConfigManager::Active().prizeDraws.begin()->first;
    module.SendInboxPrizeClaim(message);
    module.SendOnBoardingClose();
    const std::vector<Json> events = Take();
    EXPECT_EQ(events.at(0)["id"], "campaign");
    EXPECT_FALSE(events.at(0).contains("name"));
    EXPECT_EQ(events.at(1)["name"], "Pass a trial");
    EXPECT_EQ(events.at(1)["iid"], "message");
    EXPECT_EQ(events.at(1)["ztid"], "cup:1");
    // The claim has put its own ids in the place of the context's and leaves neither behind, so
    // even the "game" set above is gone.
    EXPECT_FALSE(events.at(2).contains("iid") || events.at(2).contains("ztid"));
}

} // namespace
} // namespace Quarrow::Vexa
