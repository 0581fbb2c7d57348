// What holds for every call: signing in, headers, sessions, retries and the changes of the profile.
#include "protocol/protocol_debug.h"
#include "tests/server/ServerTest.h"

namespace Quarrow::Local {

using namespace Protocol;
using Backend = ServerTest;
using VEXA::Encoding;

TEST_F(Backend, AFirstStartGetsAProfileTheTimeAndAConfigurationThatPointsHere) {
    // Send is used instead of Call because the headers of the reply are checked as well. Take must
    // run before the checks, since they read the response and device.delta.
    const Reply reply = Send("authenticate/auth", AuthRequest());
    Auth::AuthResponse response;
    Take(reply, {response.Type, &response});
    const Profile::Player& player = device.delta;
    EXPECT_EQ(player.basicInfo.value().gamerId, response.gamerId);
    EXPECT_EQ(player.basicInfo->name, " ");
    EXPECT_EQ(player.playerPreferences.value().selectedTheme, "Base");
    EXPECT_EQ(player.playerPreferences->selectedAvatar, "fox");
    EXPECT_FALSE(player.playerPreferences->enabledZTNotifications);
    EXPECT_EQ(player.zentideInfo.value().regionId, "world");
    EXPECT_TRUE(player.analyticsInfo && player.rateUsConfig && player.location && !player.inboxMessages.IsAbsent());
    EXPECT_EQ(reply.headers.at("X-VORN-CURRENT-TIME"), "1799020800");
    EXPECT_EQ(reply.headers.at("X-VORN-CURRENT-CONFIG-VERSION"), std::to_string(server->ConfigVersion()));

    // Follows the addresses as a client would: the header leads to the configuration, and the
    // configuration to a document that has to be served too. Both are fetched without call
    // headers.
    const auto config = VEXA::Decode<Config::Data>(
        Encoding::Tiny, Exchange(reply.headers.at("X-VORN-CURRENT-CONFIG-URL")).value().body);
    EXPECT_TRUE(Exchange(config.settings->OBVideosUrl).value().body.starts_with(R"({"storyMedias":[{)"));
    EXPECT_TRUE(config.bundlePaths->androidPath.starts_with("http://127.0.0.1:"));
}

TEST_F(Backend, ADeviceIsOnePlayerAndEachOfItsSignInsStaysGood) {
    SignIn();
    // Keeps the first session, so that it can be tried after a second sign-in has brought a
    // different session token.
    const Device first = device;
    SignIn();
    EXPECT_EQ(device.gamerId, first.gamerId);
    EXPECT_NE(device.sessionToken, first.sessionToken);
    device = first;
    EXPECT_EQ(ReasonOf(Send("player/poll", Poll())), std::nullopt);

    // Assigning a Device with nothing but a token also drops the gamerId, session and revision of
    // the first one, so the next sign-in starts from nothing.
    device = {"another-device-with-its-own-token"};
    SignIn();
    EXPECT_NE(device.gamerId, first.gamerId);
    EXPECT_EQ(device.delta.playerPreferences.value().selectedAvatar, "owl") << "the avatars take turns";
    // The first player does exist, but the answer to someone else's gamerId is the same as if
    // there were none. Asking for the own gamerId works.
    EXPECT_EQ(ReasonOf(Send("profile/fetch", ProfileFetchRequest(first.gamerId))), ErrorReason::PlayerDisplay_NotFound);
    EXPECT_EQ(
        Call<ProfileFetchResponse>("profile/fetch", ProfileFetchRequest(device.gamerId)).player->basicInfo->gamerId,
        device.gamerId);

    device.token = "short";
    EXPECT_EQ(ReasonOf(Send("authenticate/auth", AuthRequest())), ErrorReason::Unknown);
}

TEST_F(Backend, EveryHeaderIsNeeded) {
    SignIn();
    // A fresh set is made in each round, so exactly one header is missing at a time. Without
    // Authorization the client is told to renew its session; for the others the reason is Unknown.
    for (const auto& [name, value] : CallHeaders()) {
        Headers headers = CallHeaders();
        headers.erase(name);
        EXPECT_EQ(ReasonOf(Send("player/poll", Poll(), headers)),
                  name == "Authorization" ? ErrorReason::RenewSessionToken : ErrorReason::Unknown)
            << name;
    }
}

TEST_F(Backend, ASessionEndsWithTimeWithTheServerAndOnDemand) {
    // Four ways to end a session: 31 days of 86,400 seconds pass, the server restarts, the
    // sessions are expired on demand, or the client's token no longer matches because a character
    // was added.
    const std::function<void()> ends[] = {[&] { clock.Advance(31 * 86'400); }, [&] { Restart(); },
                                          [&] { server->ExpireSessions(); }, [&] { device.sessionToken += "0"; }};
    for (const auto& end : ends) {
        // Each round needs a session of its own because the round before ended the last one. The
        // poll before end() shows that the session was good, so the refusal afterwards is due to
        // end().
        SignIn();
        EXPECT_EQ(ReasonOf(Send("player/poll", Poll())), std::nullopt);
        end();
        EXPECT_EQ(ReasonOf(Send("player/poll", Poll())), ErrorReason::RenewSessionToken);
    }
}

TEST_F(Backend, AnswersInTheEncodingThatIsAccepted) {
    SignIn();
    Headers headers = CallHeaders();
    headers["Content-Type"] = "application/json";
    headers["Accept"] = "application/x-thrift";
    // The body is JSON, as Content-Type says, while the reply has to follow Accept. The two
    // headers differ on purpose, to show that neither decides for both directions.
    const Reply reply = Exchange(server->ServerUrl() + "player/poll", headers, "{}").value();
    EXPECT_EQ(reply.headers.at("Content-Type"), "application/x-thrift");
    EXPECT_EQ(reply.body, std::string(2, '\0'));
}

TEST_F(Backend, RefusesWhatIsNoCall) {
    SignIn();
    // A valid poll stands before the 40,000 spaces, so it is the length that gets this body
    // refused and not its content.
    const std::string tooLong = VEXA::Encode(Encoding::Tiny, Poll()) + std::string(40'000, ' ');
    const std::string inflatesTooMuch = // though the call would skip this text
        VEXA::Encode(Encoding::Tiny, PlayerDisplayChangeRequest(std::string(50'000, 'a')));
    for (const std::string& body : {std::string("\xff\xff"), tooLong, inflatesTooMuch})
        EXPECT_EQ(ReasonOf(Exchange(server->ServerUrl() + "player/poll", CallHeaders(), body).value()),
                  ErrorReason::Unknown);
    // A readable body that lacks what the call needs is refused with the same reason as a path
    // that names no call.
    EXPECT_EQ(ReasonOf(Send("player/display/change", Poll())), ErrorReason::Unknown);
    EXPECT_EQ(ReasonOf(Send("player/nothing", Poll())), ErrorReason::Unknown);
    // These three are turned down with an HTTP status instead of an error reason: a path that
    // climbs out of the collector, a URL with 8,000 extra characters, and a body of 3 << 20 =
    // 3,145,728 bytes.
    EXPECT_EQ(Exchange(server->CollectorUrl() + "/../players").value().status, 404);
    EXPECT_EQ(Exchange(server->ServerUrl() + std::string(8000, 'a')).value().status, 400);
    EXPECT_EQ(Exchange(server->CollectorUrl(), {}, std::string(3 << 20, ' ')).value().status, 413);
}

TEST_F(Backend, AReplyBringsThePartsThatChangedSinceTheClientsRevision) {
    SignIn();
    // The client's revision moves on with the replies. This one is kept so that the test can go
    // back to it.
    const std::int64_t first = device.revision;
    Call("player/poll", Poll());
    EXPECT_EQ(device.delta.ToString(), "Player()");

    // Only the changed part may come: the location here without the preferences, and the test
    // buckets below without the location, which the client has by then.
    server->EditPlayer([](Profile::Player& player) { player.location->city = "Hobart"; });
    Call("player/poll", Poll());
    EXPECT_EQ(device.delta.location.value().city, "Hobart");
    EXPECT_FALSE(device.delta.playerPreferences);

    server->EditPlayer([](Profile::Player& player) { player.testBuckets.insert("control"); });
    Call("player/poll", Poll());
    EXPECT_TRUE(device.delta.testBuckets.contains("control"));
    EXPECT_FALSE(device.delta.location);

    device.revision = first; // as if both replies had been lost
    Call("player/poll", Poll());
    EXPECT_TRUE(device.delta.location && !device.delta.testBuckets.empty());
    // The reply before has moved the revision forward again, so nothing is left to bring.
    Call("player/poll", Poll());
    EXPECT_EQ(device.delta.ToString(), "Player()");
}

TEST_F(Backend, ARetryHasItsEffectOnceAndBringsItAgain) {
    SignIn();
    Debug::AddCurrencyRequest gift(5);
    gift.currencyId = "cash";
    // Made once and used for both attempts, so that they differ in X-VORN-RETRY alone and count as
    // one call. The second reply has to show 5 again, neither 10 nor an empty delta.
    Headers headers = CallHeaders();
    for (const char* attempt : {"0", "1"}) {
        headers["X-VORN-RETRY"] = attempt;
        Nothing nothing;
        Take(Send("debug/addcurrency", gift, headers), {nothing.Type, &nothing});
        EXPECT_EQ(device.delta.currencies.at("cash").amount, 5);
    }
    // The same gift sent as a new call does count, so the amount becomes 5 + 5 = 10.
    Call("debug/addcurrency", gift);
    EXPECT_EQ(device.delta.currencies.at("cash").amount, 10);
}

} // namespace Quarrow::Local
