// The queue from call to reply: headers, the schedule of attempts, what a reply changes, and traces.
#include "analytics/AnalyticsPreferences.h"
#include "app/log/L.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/auth/AuthManager.h"
#include "backend/requests/RequestTrace.h"
#include "protocol/protocol_auth.h"
#include "runtime/device/Files.h"
#include "runtime/device/Preferences.h"
#include "runtime/scene/Resources.h"
#include "tests/support/game/BackendTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using namespace std::chrono_literals;
using Local::Fault;
using Protocol::ErrorReason;

// Runs calls through the queue against a local server whose replies are bent by faults, then
// checks the recorded requests, the state of the client and the log. Poll serves as the plain call
// whose reply can bring a new profile, configuration, clock or cookie. Faults have to be injected
// before the call that they should hit, and Sent and Paths tell what went out since the record was
// started. The tests start the app themselves, as some prepare the server or stored values first.
class ThriftServerTest : public BackendTest {
protected:
    /// When the server got each of the next polls, in seconds after the first.
    std::vector<double> TimesOfPolls(std::size_t count) {
        // Starts the record anew, so a poll that is queued but not yet sent counts as the first,
        // and time runs from its arrival.
        server.RecordRequests();
        std::vector<double> times;
        for (double first = 0; times.size() < count;) {
            PlayUntil([&] { return server.Requests(pollPath).size() > times.size(); });
            first = times.empty() ? Time::RealNow() : first;
            // Rounds to half seconds to absorb the length of frames: 2.1 gives round(4.2) / 2 = 2,
            // and 2.3 gives round(4.6) / 2 = 2.5.
            times.push_back(std::round((Time::RealNow() - first) * 2) / 2);
        }
        return times;
    }
    void PollWith(Fault fault) {
        server.Inject(std::move(fault), {pollPath, 1});
        PlayUntilDone(Poll());
    }
    void Restart() {
        App().RestartApp();
        Frames(2);
        PlayUntilIdleAtHome();
    }
};

TEST_F(ThriftServerTest, ASignInSendsTheStoredTokenAndOtherCallsTheSession) {
    // Comes before the start, as the sign-in has to be in the record.
    server.RecordRequests();
    StartAtHome();
    const std::string token = Queue().ActiveSession()->sessionToken;
    const std::string revision = std::to_string(Player().basicInfo->revision);
    EXPECT_EQ(Queue().ActiveSession()->gamerId, Player().basicInfo->gamerId);
    PlayUntilDone(Poll());

    const Local::Headers common{{"Client-Version", AppInfo::Version()},
                                {"Client-Build", AppInfo::BuildNumber()},
                                {"Client-Platform", "Android"},
                                {"X-VORN-LANG", "English"},
                                {"X-VORN-RETRY", "0"},
                                {"Content-Type", "application/x-thrift-tiny"},
                                {"Accept", "application/x-thrift-tiny"}};
    // These need a session, a profile or a configuration, which the first sign-in does not have
    // yet; the second loop checks that they are absent there.
    const Local::Headers ofSession{{"Authorization", "Bearer " + token},
                                   {"X-VORN-PROFILE-REVISION", revision},
                                   {"X-VORN-CONFIG-VERSION", std::to_string(server.ConfigVersion())}};
    for (const auto& [name, value] : common) {
        EXPECT_EQ(Sent(name, signInPath), Strings{value});
        EXPECT_EQ(Sent(name, pollPath).back(), value);
    }
    for (const auto& [name, value] : ofSession) {
        EXPECT_FALSE(server.Requests(signInPath).back().headers.contains(name)) << name;
        EXPECT_EQ(Sent(name, pollPath).back(), value);
    }

    Restart();
    EXPECT_EQ(Sent("Authorization", signInPath).back(), "Bearer " + token);
    EXPECT_EQ(Sent("X-VORN-CONFIG-VERSION", signInPath).back(), "");
    // A line break would end the header early, so a stored token that contains one must not go
    // out.
    Preferences::SetString("SESSION_TOKEN", "damaged\r\n");
    Restart();
    EXPECT_EQ(Sent("Authorization", signInPath).back(), "");
}

TEST_F(ThriftServerTest, SpeaksEachEncoding) {
    StartIdle();
    for (const auto encoding : {VEXA::Encoding::Compact, VEXA::Encoding::Json}) {
        // Each encoding has a name of its own, so the second pass cannot succeed on the name left
        // by the first.
        const std::string name = "Mo" + std::to_string(int(encoding));
        PlayUntilDone(Queue().QueueRequest<Protocol::PlayerDisplayChangeResponse>(
            {.url = namePath, .payload = Protocol::PlayerDisplayChangeRequest(name), .protocol = encoding}));
        EXPECT_EQ(Player().basicInfo->name, name);
    }
    EXPECT_EQ(Sent("Accept", namePath), (Strings{"application/x-thrift", "application/json"}));
}

TEST_F(ThriftServerTest, AttemptsKeepTheirSchedule) {
    StartIdle();
    // Two failures and then a normal reply: the second attempt follows after 2 seconds, the third
    // 4 seconds after that.
    server.Inject(Fault::Status(500), {pollPath, 2});
    const BaseResponse afterFailures = Poll();
    EXPECT_EQ(TimesOfPolls(3), (std::vector<double>{0, 2, 6}));
    PlayUntilDone(afterFailures);

    // A stalled attempt reports no failure to count from, so the next one goes out 4 seconds after
    // it while the old one is still open.
    server.Inject(Fault::Stall(), {pollPath, 2});
    const BaseResponse afterStalls = Poll({.customTimeout = 10});
    EXPECT_EQ(TimesOfPolls(3), (std::vector<double>{0, 4, 8}));
    PlayUntilDone(afterStalls);
    EXPECT_TRUE(afterStalls.PayloadBase());
    EXPECT_EQ(networkErrors, Strings());

    server.Inject(Fault::Status(500));
    server.RecordRequests();
    PlayUntilDone(Poll({.muteError = true, .customAttempts = 1}));
    EXPECT_EQ(Paths(), Strings{pollPath});
}

TEST_F(ThriftServerTest, AnAttemptThatTimedOutCanStillWin) {
    StartIdle();
    server.Inject(Fault::Stall(), {pollPath, 1});
    // Without a count the fault stays for later polls, so only the stalled first attempt can bring
    // a good reply.
    server.Inject(Fault::Status(500), {pollPath});
    const BaseResponse response = Poll();
    TimesOfPolls(2);
    // The second attempt has just arrived; this lets its failure come back before the stalled one
    // is released.
    Wait(1);
    server.Release();
    PlayUntilDone(response);
    EXPECT_TRUE(response.PayloadBase());
    // The third attempt would be due 4 seconds after the second, so this shows that the success
    // called it off.
    Wait(5);
    EXPECT_EQ(Paths(), (Strings{pollPath, pollPath}));
}

TEST_F(ThriftServerTest, AReplyIsDoneOnlyWhenItsConfigurationClockAndProfileAreInPlace) {
    StartIdle();
    const int before = server.ConfigVersion();
    server.ChangeConfig();
    const int after = server.ConfigVersion();
    server.EditPlayer([](Profile::Player& player) { player.basicInfo->name = "Renamed"; });
    // The reply names a newer configuration, and fetching that fails twice. With gaps of 2 and 4
    // seconds it arrives after about 6, so the poll is still open after the wait of 5, and the
    // profile is still the old one.
    server.Inject(Fault::Status(404), {Local::ConfigPath, 2});
    ServerTimeManager::Instance().ResetSamples();
    const BaseResponse response = Poll();
    Wait(5);
    EXPECT_FALSE(response.IsDone());
    EXPECT_EQ(Player().basicInfo->name, "Tess");

    int finished = 0;
    // The checks run inside the event, as a listener may read configuration, profile and clock
    // right there. finished does not count a handle that is not done or whose payload has another
    // type.
    response.ResponseFinishedEvent().Add([&](const BaseResponse& sender, const ResponseFinishedEventArgs& args) {
        finished += sender.IsDone() && args.payload.As<Protocol::PlayerPollResponse>();
        EXPECT_EQ(ConfigManager::Version(), after);
        EXPECT_EQ(Player().basicInfo->name, "Renamed");
        EXPECT_LT(std::chrono::abs(Time::ServerUtc() - clock.Utc()), 2s); // though the reply is six seconds old
    });
    PlayUntilDone(response);
    PlayUntilDone(Poll());
    EXPECT_EQ(finished, 1);
    // Two failures and one success; the second poll finds the version current and fetches nothing.
    EXPECT_EQ(server.Requests(Local::ConfigPath).size(), 3u);
    EXPECT_EQ(Sent("X-VORN-CONFIG-VERSION", pollPath), (Strings{std::to_string(before), std::to_string(after)}));
}

TEST_F(ThriftServerTest, ANewConfigurationGetsTheHeldTestBucketsWhenTheReplyNamesNone) {
    StartIdle();
    server.EditPlayer([](Profile::Player& player) { player.testBuckets = {"early-access"}; });
    // Brings the bucket into the client's profile. The reply injected below carries a default
    // profile that names none, so the new configuration has to be worked out with the bucket
    // already held.
    PlayUntilDone(Poll());
    server.ChangeConfig();
    PollWith(Fault::Body(Encode(VEXA::Encoding::Tiny, Protocol::PlayerPollResponse(), Profile::Player())));
    EXPECT_EQ(ConfigManager::Version(), server.ConfigVersion());
    EXPECT_EQ(ConfigManager::Active().settings->zentideBannerCountdownSeconds, 7200);
}

TEST_F(ThriftServerTest, AServerThatIsStartedAnewIsAskedOnlyForAConfigurationThatHasChanged) {
    const std::filesystem::path folder = host.facts.persistentFolder / "restarted-server";
    std::optional<Local::LocalServer> restarted;
    const auto restart = [&](const std::filesystem::path& offered, int port) {
        // The old server must let go of the port before the new one can listen on it.
        restarted.reset();
        restarted.emplace(Local::LocalServer::Settings{folder, offered, [this] { return clock.Utc(); }, port});
        restarted->RecordRequests();
    };
    const std::filesystem::path content = CONTENT;
    restart(content, 0);
    deployment.serverUrl = restarted->ServerUrl();
    // Port 0 left the choice to the system; it is read back from behind the last colon of the URL
    // so that the later servers can take the same one.
    const int port = std::stoi(deployment.serverUrl.substr(deployment.serverUrl.rfind(':') + 1));
    Start();
    PlayUntilDone(Poll());

    restart(content, port);
    PlayUntilDone(Poll());
    // The record began with this server, so 0 means that the client kept its configuration across
    // the exchange.
    EXPECT_EQ(restarted->Requests(Local::ConfigPath).size(), 0u);

    Config::Data other = ConfigManager::Active();
    other.settings->playerNameMaxLength = 3;
    WriteFile(folder / "other/config.bin", VEXA::Encode(VEXA::Encoding::Tiny, other));
    restart(folder / "other", port);
    PlayUntilDone(Poll());
    EXPECT_EQ(ConfigManager::Active().settings->playerNameMaxLength, 3);
}

TEST_F(ThriftServerTest, TheClockFollowsTheRepliesThatTellATime) {
    StartIdle();
    // An hour ahead, far beyond the tolerance of 5 seconds below, so a clock that lost this time
    // would be noticed.
    const std::int64_t ahead = ServerTimeManager::ConverToUnixSeconds(Time::ServerUtc()) + 3600;
    PollWith(Fault::Change([ahead](Local::Reply& reply) {
        reply.headers["X-VORN-CURRENT-TIME"] = std::to_string(ahead);
        reply.headers["X-VORN-GLOBAL-TIME-TRAVEL"] = "";
    }));
    // Not a number, not a whole number, and one that fits 64 bits as seconds but would overflow
    // them as milliseconds; with each the clock keeps the time it had.
    for (const char* unreadable : {"noon", "1.5", "9000000000000000000"}) {
        PollWith(Fault::Header("X-VORN-CURRENT-TIME", unreadable));
        EXPECT_NEAR(double(ServerTimeManager::ConverToUnixSeconds(Time::ServerUtc())), double(ahead), 5) << unreadable;
        EXPECT_TRUE(ServerTimeManager::Instance().GlobalTimeTravel());
    }
}

TEST_F(ThriftServerTest, SendsBackTheCookieThatItWasGiven) {
    StartIdle();
    // Pairs of a header and the cookie that the next poll sends. Text without a semicolon, an
    // empty pair, control characters and a value of 9000 characters leave the old cookie in place;
    // "id=9" replaces "id=7", and a maximum age of 0, here in capitals, removes it.
    const std::pair<std::string, std::string> steps[] = {
        {"id=7; Path=/", "id=7"},        {"id=8", "id=7"},         {"; Path=/", "id=7"},
        {"id=\x01\x1b; Path=/", "id=7"}, {"id=9; Path=/", "id=9"}, {"id=" + std::string(9000, 'x') + ";", "id=9"},
        {"id=9; Path=/; MAX-AGE=0", ""}};
    for (const auto& [given, sentBack] : steps) {
        PollWith(Fault::Header("Set-Cookie", given));
        // The cookie shows in the request after the reply that set it, hence a second poll.
        PlayUntilDone(Poll());
        EXPECT_EQ(Sent("Cookie", pollPath).back(), sentBack) << given.substr(0, 30);
    }
    EXPECT_EQ(networkErrors, Strings());
}

TEST_F(ThriftServerTest, ACallThatCannotBeEncodedFailsUnsent) {
    StartIdle();
    // The required Display is not set, so encoding fails before anything is sent. Muting does not
    // hide the error from networkErrors.
    ThriftServer::Request request{
        .url = namePath, .payload = Protocol::PlayerDisplayChangeRequest(), .muteError = true};
    const auto muted = Queue().QueueRequest<Protocol::PlayerDisplayChangeResponse>(request);
    PlayUntilDone(Poll());
    EXPECT_TRUE(muted.IsDone() && !muted.Payload());
    EXPECT_EQ(networkErrors, Strings{server.ServerUrl() + namePath + "|Unknown|required field Display not set"});

    request.muteError = false;
    Queue().QueueRequest<Protocol::PlayerDisplayChangeResponse>(request);
    PlayUntilShown("UIGenericPopupView");
    EXPECT_EQ(Texts().back(), "Restart");
    EXPECT_EQ(Paths(), Strings{pollPath});
}

TEST_F(ThriftServerTest, ListenersThatThrowDoNotHoldUpTheQueue) {
    StartIdle();
    // One listener throws while the reply's header is handled, the other when the handle finishes;
    // both exceptions are logged, and the poll queued behind still completes.
    ServerTimeManager::Instance().OnGlobalTimeTravelChanged.Add([] { throw Exception("of the clock"); });
    server.Inject(Fault::Header("X-VORN-GLOBAL-TIME-TRAVEL", "1"));
    Poll().ResponseFinishedEvent().Add([](auto&, auto&) { throw Exception("of the handle"); });
    PlayUntilDone(Poll());
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(ThriftServerTest, AListenerToANewConfigurationThatThrowsDoesNotHoldUpTheQueue) {
    struct Failing : Analytics::IAnalyticsModule {
        bool IsThirdParty() const override { return false; }
        void SendVantorSeasonChange(const VantorSeasonAnalyticsInfo&) override { throw Exception("of the season"); }
    };
    StartIdle();
    App().Analytics()->AddModule(std::make_unique<Failing>());
    server.ChangeConfig();
    PlayUntilDone(Poll());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(ThriftServerTest, ASignInStoresThePrivacyChoiceOfTheProfile) {
    // Set against the expected value, so the false below has to come from the sign-in.
    AnalyticsPreferences::SetDisableShareWithThirdParty(true);
    StartIdle();
    EXPECT_FALSE(AnalyticsPreferences::GetDisableShareWithThirdParty());
    for (const bool refuses : {true, false}) {
        server.EditPlayer([=](Profile::Player& player) { player.gdprPreferences.emplace(refuses, !refuses); });
        // The choice is stored at sign-in, so the session has to end for the next poll to bring
        // one about.
        server.ExpireSessions();
        PlayUntilDone(Poll());
        EXPECT_EQ(AnalyticsPreferences::GetDisableShareWithThirdParty(), refuses);
    }
}

TEST_F(ThriftServerTest, RestartDropsCallsAndSession) {
    StartIdle();
    // Keeps the first poll in its retries, with the second waiting behind it, when the restart
    // comes.
    server.Inject(Fault::Status(500), {pollPath});
    const BaseResponse current = Poll(), waiting = Poll();
    TimesOfPolls(1);
    Queue().Restart();
    EXPECT_FALSE(Queue().IsAuthenticated());
    Queue().StartRoutine(Queue().InitSession());
    // Longer than the 6 seconds over which a failing call spreads three attempts, so a dropped
    // call that lived on would show in Paths. The dropped handles stay unfinished instead of
    // failing.
    Wait(8);
    EXPECT_TRUE(Queue().IsAuthenticated());
    EXPECT_EQ(Paths(), (Strings{pollPath, signInPath}));
    EXPECT_FALSE(current.IsDone() || waiting.IsDone());
}

// Gathers the log in one string for searching. Tracing is switched on after the start, so the log
// begins with the test's own calls. The destructor switches the flag off again, as it is shared
// and would outlast the test.
class TraceTest : public ThriftServerTest {
protected:
    void SetUp() override {
        host.signInToken = "from-the-services";
        StartIdle();
        L::enabled = true;
        Log::Current().OnLine.Add([this](const LogLine& line) { log += line.message + "\n"; });
    }
    ~TraceTest() override { L::enabled = false; }

    bool Logged(const std::string& text) const { return log.find(text) != std::string::npos; }

    std::string log;
};

TEST_F(TraceTest, TellsAllButSecrets) {
    const std::string token = Queue().ActiveSession()->sessionToken;
    PollWith(Fault::Header("Set-Cookie", "id=first-cookie; Path=/"));
    EXPECT_TRUE(Logged("QueueRequest player/poll"));
    EXPECT_FALSE(Logged("Request (0)"));

    ThriftServer::Request signIn = AuthManager::CreateInitialAuthRequest(host.DeviceToken());
    // On a request, None brings the full text into the log, as the checks for headers and payload
    // below show; the default poll above was merely named.
    signIn.trace = TraceLevel::None;
    // The refusal quotes four secrets, which have to come out as four runs of ***, followed by a
    // tail far too long for one piece of the log.
    const std::string quotes =
        token + " id=first-cookie " + host.DeviceToken() + " " + host.signInToken + std::string(100000, '.');
    server.Inject(Fault::Refusal(ErrorReason::Recoverable, quotes), {signIn.url, 1});
    // Taken by the second attempt, hence the retry number 1 and "Success Response (1)" below.
    server.Inject(Fault::Header("Set-Cookie", "id=second-cookie; Path=/"), {signIn.url, 1});
    PlayUntilDone(Queue().QueueRequest<Protocol::Auth::AuthResponse>(signIn));

    const std::string url = server.ServerUrl() + signIn.url;
    for (const std::string& text : Strings{
             "Request (0) " + url + "\n", "   X-VORN-RETRY: 1\n", "\nPayload:\n{", "grantType", "\nProfile:\n{",
             "Error Response (0) [", "Success Response (1) [", "\nReason: Recoverable\nDetails: *** *** *** ***..."})
        EXPECT_TRUE(Logged(text)) << text;
    // The sign-in has opened a new session, so its token is looked for as well as the old one.
    for (const std::string& secret : Strings{token, Queue().ActiveSession()->sessionToken, host.DeviceToken(),
                                             host.signInToken, "first-cookie", "second-cookie"})
        EXPECT_FALSE(Logged(secret)) << secret;
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(TraceTest, AFailureOfTheNetworkOutweighsLaterOnesAndATimeOutIsTold) {
    server.Inject(Fault::Status(502), {pollPath, 1});
    // The second attempt fails too, by a body that cannot be read, but the error that is reported
    // remains the 502.
    server.Inject(Fault::BrokenBody(), {pollPath, 1});
    PlayUntilDone(Poll({.trace = TraceLevel::None, .muteError = true, .customAttempts = 2}));
    server.Inject(Fault::Stall());
    PlayUntilDone(Poll({.trace = TraceLevel::None, .muteError = true, .customAttempts = 1}));

    const std::string url = server.ServerUrl() + pollPath;
    EXPECT_EQ(networkErrors, (Strings{url + "|NetworkCommunication|HTTP 502", url + "|Timeout|"}));
    EXPECT_TRUE(Logged("Error Response (Mute) " + url + "\n\nReason: Timeout\n"));
    EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST(RequestTrace, ALongTextGoesInPiecesThatLoseNothing) {
    // line has 10000 bytes, and two of them are cut after the first newline. head has 14999 and é
    // adds two in UTF-8, so a cut at 15000 would split that character; it moves whole into the
    // next piece. The newline that opens head is not used for a cut, as it would leave a nearly
    // empty piece.
    const std::string line = std::string(9999, 'a') + "\n", head = "\n" + std::string(14998, 'b');
    const std::string more = "  CONTINUED\n\n";
    using Strings = std::vector<std::string>;
    EXPECT_EQ(RequestTrace::Pieces(line + line), (Strings{line, more + line}));
    EXPECT_EQ(RequestTrace::Pieces(head + "é"), (Strings{head, more + "é"}));
}

} // namespace
} // namespace Quarrow::Testing
