/*
 * Checks the sign-in from the device token to the session: which request goes to the server, what
 * it carries, and what is kept for the next start. The host plays the device with its token store
 * and game services, and the recorded requests show which way AuthManager took: AuthUrl for the
 * device token alone, GoogleSignInLinkUrl when the services gave a token to link. Later tests link
 * and unlink accounts in a running game and refresh the list of them. Faults and host settings
 * have to be in place before Start() or Launch().
 */
#include "backend/auth/AuthManager.h"

#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/auth/QWGooglePlay.h"
#include "backend/requests/ThriftServer.h"
#include "runtime/device/Files.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using namespace Protocol::Auth;
using namespace Protocol_AuthConstants;
using Paths = std::vector<std::string>;

struct SignIn : Testing::GameTest {
    SignIn() { server.RecordRequests(); }

    // Lists the sign-in requests in the order they were sent and leaves out the rest, such as the
    // config's.
    Paths SignIns() const {
        Paths paths;
        for (const Local::Request& request : server.Requests())
            if (request.path.starts_with("authenticate/"))
                paths.push_back(request.path);
        return paths;
    }
    template <class T>
    T Sent(const std::string& path) const {
        // Decodes the first recorded request to the path; at(0) throws if there was none.
        return VEXA::Decode<T>(VEXA::Encoding::Tiny, server.Requests(path).at(0).body);
    }
    // Taking the calls also clears them, so each count covers the time since the last one.
    long TakeHostSignIns() { return std::ranges::count(host.TakeCalls(), "SignIn"); }
    void Restart() {
        App().RestartApp();
        // Lets the restart get under way first, since the managers from before it could otherwise
        // end the wait at once.
        Frames(2);
        PlayUntil([] { return App().ManagersLoaded(); });
    }
    static std::string GamerId() { return App().ThriftServer()->ActiveSession().value().gamerId; }
};

TEST_F(SignIn, AFreshDeviceGetsATokenASessionAndAProfile) {
    host.facts.model = "Slate";
    host.facts.memoryMegabytes = 2048;
    Start();
    EXPECT_TRUE(App().AuthManager()->IsFreshInstall());
    // The services are asked once; as they give no token here, the sign-in goes on with the device
    // token.
    EXPECT_EQ(TakeHostSignIns(), 1);
    EXPECT_EQ(SignIns(), Paths{AuthUrl});

    const auto sent = Sent<AuthRequest>(AuthUrl);
    EXPECT_EQ(sent.dat, host.DeviceToken());
    // The length of a UUID in its usual text form.
    EXPECT_EQ(sent.dat.size(), 36u);
    EXPECT_EQ(sent.gameId + sent.grantType + sent.deviceInfo->device, "VEXAdatSlate");
    EXPECT_EQ(sent.deviceInfo->ram, 2048);
    EXPECT_EQ(ProfileManager::Player()->basicInfo->gamerId, GamerId());
}

TEST_F(SignIn, AKnownDeviceSendsItsTokenWithoutAskingTheGameServices) {
    host.StoreDeviceToken("0f8fad5b-d9cb-469f-a165-70867728950e");
    host.signInToken = "from-the-services";
    Start();
    EXPECT_FALSE(App().AuthManager()->IsFreshInstall());
    EXPECT_EQ(TakeHostSignIns(), 0);
    EXPECT_EQ(Sent<AuthRequest>(AuthUrl).dat, "0f8fad5b-d9cb-469f-a165-70867728950e");
    // The hash is given as the Base64 of its 20 bytes, not as hex digits.
    EXPECT_EQ(DeviceAuthToken::ComputeSHA1("abc"), "qZs+LnfWnPs2YfGwvWKTgQeC5O4=");
}

TEST_F(SignIn, TheGameServicesAreWaitedForAndLinkedAlsoAfterARestart) {
    host.signInToken = "from-the-services";
    host.holdsAnswers = true;
    Launch();
    // Ten seconds without an answer from the services must not lead to a sign-in without them.
    Play(10);
    EXPECT_EQ(SignIns(), Paths{});
    host.holdsAnswers = false;
    host.ReleaseAnswers();
    PlayUntil([] { return App().ManagersLoaded(); });

    const auto sent = Sent<GoogleSignInLinkRequest>(GoogleSignInLinkUrl);
    EXPECT_EQ(sent.authToken, "from-the-services");
    EXPECT_TRUE(sent.force);
    EXPECT_EQ(sent.authRequest->dat, host.DeviceToken());

    Restart();
    EXPECT_FALSE(App().AuthManager()->IsFreshInstall());
    // The recording runs on through the restart, so both sign-ins are listed. The second one links
    // as well, although the device is no longer new.
    EXPECT_EQ(SignIns(), (Paths{GoogleSignInLinkUrl, GoogleSignInLinkUrl}));
}

TEST_F(SignIn, TheAutomaticOneOnlyKeepsItsToken) {
    host.StoreDeviceToken("0f8fad5b-d9cb-469f-a165-70867728950e");
    host.status.gameServices.shouldSignInByItself = true;
    host.signInToken = "from-the-services";
    Start();
    // The token that the services give by themselves is kept but not linked: the request is the
    // plain one of a known device.
    EXPECT_EQ(SignIns(), Paths{AuthUrl});

    QWGooglePlay& services = QWGooglePlay::Instance();
    // A completion that nobody asked for brings another token. It must not replace the kept one,
    // which also outlasts the sign-out.
    services.GooglePlayAuthCompleted("unasked");
    const RoutineHandle signingOut = services.StartRoutine(services.SignOut());
    PlayUntil([&] { return !signingOut.IsRunning(); });
    EXPECT_FALSE(services.IsSignedIn());
    EXPECT_EQ(services.GoogleAuthToken(), "from-the-services");
}

TEST_F(SignIn, ATokenThatCannotBeReadIsNotWrittenOver) {
    const std::filesystem::path file = host.facts.persistentFolder / "device-token";
    const std::string unreadable(5000, 'k'); // unlike missing rights, its length stops the superuser too
    WriteFile(file, unreadable);
    Start();
    // Compared with == inside EXPECT_TRUE, so that a failure doesn't print 5000 characters.
    EXPECT_TRUE(ReadFile(file) == unreadable);
}

TEST_F(SignIn, ADamagedTokenIsPutAsideForANewOne) {
    const std::string whole = "0f8fad5b-d9cb-469f-a165-70867728950e";
    // One token is too short, one has the right length but holds zero bytes, and one is a good
    // token written twice.
    for (const std::string& damaged : {std::string("0f8fad5b"), std::string(36, '\0'), whole + whole}) {
        host.DeleteDeviceToken();
        host.StoreDeviceToken(damaged);
        // The first round has no game yet and starts one; the later rounds restart it.
        AppManager::Instance() ? Restart() : Start();
        EXPECT_EQ(server.Requests(AuthUrl).size(), 1u);
        EXPECT_EQ(Sent<AuthRequest>(AuthUrl).dat, host.DeviceToken());
        EXPECT_EQ(host.DeviceToken().size(), whole.size());
        EXPECT_NE(host.DeviceToken(), damaged);
        // Some file in the folder must still hold the damaged text, so it was moved and not lost.
        EXPECT_TRUE(std::ranges::any_of(std::filesystem::directory_iterator(host.facts.persistentFolder),
                                        [&](const auto& file) { return ReadFile(file) == damaged; }));
        // Begins a new recording, so that the next round again finds exactly one request.
        server.RecordRequests();
    }
}

TEST_F(SignIn, ATokenThatCannotBeKeptServesThroughRestarts) {
    // The host drops what it is told to store, so the token can live on in memory alone. It still
    // has to lead to the same player after a restart.
    host.keepsDeviceToken = false;
    Start();
    const std::string first = GamerId();
    Restart();
    EXPECT_EQ(GamerId(), first);
    EXPECT_EQ(host.DeviceToken(), "");

    // With the token in memory gone too, the restart makes a new one and with it another player.
    App().AuthManager()->DeviceAuthToken().ResetAuthToken();
    Restart();
    EXPECT_NE(GamerId(), first);
}

TEST_F(SignIn, SetsTheClockByTheServers) {
    serverClockLead = std::chrono::hours(2);
    Start();
    // Two hours are 7200 s; the tolerance allows for a sample that is slightly off.
    EXPECT_NEAR(std::chrono::duration<double>(ServerTimeManager::GetUTC() - Time::DeviceUtc()).count(), 7200, 1.5);
}

TEST_F(SignIn, WritesNoSecretToTheLog) {
    std::string log;
    // Listens before the start, so that the lines of the whole sign-in are gathered.
    const Subscription listening = Log::Current().OnLine.Add([&](const LogLine& line) { log += line.message; });
    host.signInToken = "from-the-services";
    L::enabled = true;
    EXPECT_NO_THROW(Start());
    L::enabled = false;
    // The handler refers to the local text and must be gone before that is.
    Log::Current().OnLine.Remove(listening);

    // Proves that the log was on and was heard; on an empty text the checks below would prove
    // nothing.
    EXPECT_NE(log.find("Hello Cruel World!"), std::string::npos);
    // An empty secret would be found at position 0 and fail, so the loop also demands that each
    // one exists.
    for (const std::string& secret : {host.DeviceToken(), App().AuthManager()->DeviceAuthToken().GetSHA1(),
                                      host.signInToken, App().ThriftServer()->ActiveSession()->sessionToken})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;
}

TEST_F(SignIn, TheAccountOfTheGameServicesIsLinkedUnlessAnotherPlayerHasIt) {
    Start();
    AuthManager& auth = *App().AuthManager();
    const auto run = [&](Routine operation) {
        const RoutineHandle running = auth.StartRoutine(std::move(operation));
        PlayUntil([&] { return !running.IsRunning(); });
    };
    // Gives the name of the server's refusal or "none"; without any response value() throws.
    const auto reason = [&] {
        const Protocol::Error* error = auth.AccountLinkResponse().value().Error();
        return error ? VEXA::NameOf(error->errorReason) : "none";
    };
    const auto isLinked = [&] { return auth.GetLinkedAccounts().IsGooglePlayLinked(); };
    // Drops the request of the start, so that the lists below hold the linking alone.
    server.RecordRequests();
    run(auth.LinkGooglePlay(true));
    run(auth.UnlinkAccount(true, LinkedAccountType::GooglePlay));
    EXPECT_FALSE(auth.AccountLinkResponse() || auth.AccountUnlinkResponse());
    EXPECT_EQ(SignIns(), Paths{}) << "nobody is signed in to the services, and nothing is linked";

    host.signInToken = "from-the-services";
    run(QWGooglePlay::Instance().SignIn());
    EXPECT_TRUE(auth.IsSignedInGooglePlay());
    run(auth.LinkGooglePlay(false));
    EXPECT_EQ(reason(), "none");
    EXPECT_TRUE(isLinked());
    // While the response of the link before is still held, another link sends nothing, so the list
    // keeps its single entry.
    run(auth.LinkAccount(true, auth.CreateDATAuthRequest(host.DeviceToken())));
    EXPECT_EQ(SignIns(), Paths{GoogleSignInLinkUrl}) << "the last response is still there";
    run(auth.LinkGameCenter(true));
    // This one ends without a response of its own, and the earlier one is cleared.
    EXPECT_FALSE(auth.AccountLinkResponse());

    const std::string first = GamerId();
    host.StoreDeviceToken("0f8fad5b-d9cb-469f-a165-70867728950e"); // now the device is another player's
    // The account belongs to the first player while the stored token now names another. Without
    // force the server refuses, since linking would change the player.
    run(auth.LinkGooglePlay(false));
    EXPECT_EQ(reason(), "LinkAccount_GamerIdWillChange");
    run(auth.FetchUpdateLinkedAccounts());
    EXPECT_EQ(GamerId(), first) << "a refusal leaves the session as it was";
    EXPECT_TRUE(isLinked());
    // With force the same request goes through, and session and profile both move to the other
    // player.
    run(auth.LinkGooglePlay(true));
    EXPECT_EQ(reason(), "none");
    EXPECT_NE(GamerId(), first);
    EXPECT_EQ(ProfileManager::Player()->basicInfo->gamerId, GamerId());
    EXPECT_TRUE(isLinked());
    run(auth.UnlinkAccount(false, LinkedAccountType::GooglePlay));
    EXPECT_TRUE(auth.AccountUnlinkResponse().value().Payload());
    EXPECT_FALSE(isLinked());
}

TEST(LinkedAccounts, AreKnownAgainAtTheNextStart) {
    // Declared before both games, so that the folder outlives them. The inner block ends the first
    // game before the second opens the same folder.
    const Testing::TemporaryFolder device;
    {
        Testing::ScriptedGame first({480, 1038}, device.Path());
        first.host.signInToken = "from-the-services";
        first.Start();
        EXPECT_TRUE(App().AuthManager()->GetLinkedAccounts().IsGooglePlayLinked());
    }
    // This host has no token from the services, so the link must be known from what the first game
    // left behind.
    Testing::ScriptedGame second({480, 1038}, device.Path());
    second.Start();
    EXPECT_TRUE(App().AuthManager()->GetLinkedAccounts().IsGooglePlayLinked());
    EXPECT_EQ(second.TakeErrors(), Paths());
}

TEST_F(SignIn, LinkedAccountsAreFetchedOnlyWhenTheReplyLacksThem) {
    Start();
    AuthManager& auth = *App().AuthManager();
    // Runs one refresh to its end and returns how many fetches there have been in all.
    const auto refresh = [&] {
        const RoutineHandle refreshing = auth.LinkedAccounts().WaitForRefreshRoutine(auth);
        PlayUntil([&] { return !refreshing.IsRunning(); });
        return server.Requests(LinkedAccountsUrl).size();
    };
    AuthResponse reply;
    // A list with two accounts of one type: the check below finds the first, "same", and not
    // "later".
    reply.linkedAccounts = {{LinkedAccountType::GameCenter, "same"},
                            {LinkedAccountType::Facebook, "other"},
                            {LinkedAccountType::GooglePlay, "same"},
                            {LinkedAccountType::GooglePlay, "later"}};
    auth.SessionDidRefresh(reply);
    // A reference, so the later checks read what each refresh has made of the list.
    const LinkedAccountRegistry& accounts = auth.LinkedAccounts().Value();
    EXPECT_EQ(refresh(), 0u);
    EXPECT_FALSE(accounts.IsGameCenterLinked());
    EXPECT_EQ(accounts.LinkedAccountWithType(LinkedAccountType::GooglePlay)->externalId, "same");
    EXPECT_FALSE(accounts.IsAccountLinked(LinkedAccountType::Facebook));

    // A reply without a list makes a fetch necessary. The first is refused and leaves the old
    // accounts in place; the second succeeds and clears them, as nothing is linked on the server.
    // After that no further fetch is needed, so the count stays at 2.
    auth.SessionDidRefresh(AuthResponse());
    server.Inject(Local::Fault::Refusal(Protocol::ErrorReason::LinkAccount_Unauthorized), {LinkedAccountsUrl, 1});
    EXPECT_EQ(refresh(), 1u);
    EXPECT_TRUE(accounts.IsGooglePlayLinked());
    EXPECT_EQ(refresh(), 2u);
    EXPECT_FALSE(accounts.IsGooglePlayLinked());
    EXPECT_EQ(refresh(), 2u);
}

} // namespace
} // namespace Quarrow::Vexa
