// Replies that no sound server sends, and the small things around the queue.
#include "backend/requests/BackendReply.h"

#include "backend/Constants.h"
#include "backend/requests/ThriftServer.h"
#include "protocol/protocol_auth.h"
#include "runtime/device/Preferences.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Protocol::ErrorReason;
using Protocol::Auth::AuthResponse;

// A sign-in reply that is sound but for the token, which the caller chooses. Its success header
// has no value and its header names are in lower case, so each test that uses it also relies on
// the reader to accept both.
ReplyReader SignInWith(const std::string& token) {
    return {.status = 200,
            .headers = {{"x-vorn-success", ""}, {"content-type", "application/x-thrift"}},
            .body = Encode(VEXA::Encoding::Compact, AuthResponse(token, "g1", 0), Profile::Player()),
            .payloadType = &AuthResponse::Type,
            .authing = true,
            .activeConfigUrl = "http://127.0.0.1/1"};
}

// Gives "Reason: details", or an empty text if the reply is no error. A comparison with a text
// thus checks the kind of the reply as well.
std::string ErrorOf(const ReplyReader& reader) {
    const BackendReply reply = reader.Read();
    const auto* error = std::get_if<Protocol::Error>(&reply);
    return error ? VEXA::NameOf(error->errorReason) + ": " + error->errorDetails : "";
}

TEST(ReplyReader, HeadersCountWithoutAValueAndInAnyCase) {
    ReplyReader reader = SignInWith("t");
    reader.headers["X-Vorn-Global-Time-Travel"] = "";
    // The address is the one already in use, so there is no new configuration, and the missing
    // version header is no error. With another address it would be, as the fault table shows with
    // its unreadable version.
    reader.headers["X-Vorn-Current-Config-Url"] = reader.activeConfigUrl; // whose version nobody needs
    const auto success = std::get<BackendSuccess>(reader.Read());
    EXPECT_TRUE(success.globalTimeTravel);
    EXPECT_FALSE(success.newConfig);
    EXPECT_EQ(success.payload.As<AuthResponse>()->gamerId, "g1");

    // The success header is still there, but it doesn't save a reply whose body can't be decoded.
    reader.headers["Content-Type"] = "text/html";
    EXPECT_EQ(ErrorOf(reader), "Unknown: Unknown Content-Type: text/html");
}

TEST(ReplyReader, ATokenThatCannotBeSentBackIsNoSession) {
    // The token goes back to the server in the Authorization header. A line break would end that
    // header and begin another, and 9000 characters are too long for it.
    for (const std::string& token : {std::string("t\r\nX-Admin: 1"), std::string(9000, 't')})
        EXPECT_EQ(ErrorOf(SignInWith(token)), "Unknown: The reply has no session that can be used");
}

TEST(ReplyReader, ABrokenEnvelopeCountsAsFarAsItGoes) {
    const std::string body = Encode(VEXA::Encoding::Compact, Protocol::Error(ErrorReason::Recoverable, "Busy"));
    // The last field is the text to use where the envelope gives no details. Three bytes still
    // hold the reason but not the details, so the result is "Recoverable: HTTP 500". Without any
    // bytes the reason falls back to NetworkCommunication as well.
    const auto cutAt = [&](std::size_t size) {
        return ErrorOf({500, {{"Content-Type", "application/x-thrift"}}, body.substr(0, size), "HTTP 500"});
    };
    EXPECT_EQ(cutAt(body.size()), "Recoverable: Busy");
    EXPECT_EQ(cutAt(3), "Recoverable: HTTP 500");
    EXPECT_EQ(cutAt(0), "NetworkCommunication: HTTP 500");
}

TEST(ReplyReader, TheDetailsOfAnErrorAreBounded) {
    const Protocol::Error error(ErrorReason::Unknown, std::string(100000, 'x'));
    // The content type also chooses the decoder: "-tiny" goes with the Tiny encoding, the plain
    // name above with Compact.
    const ReplyReader reader{500, {{"Content-Type", "application/x-thrift-tiny"}}, Encode(VEXA::Encoding::Tiny, error)};
    EXPECT_EQ(ErrorOf(reader), "Unknown: " + std::string(ReplyReader::mostDetailBytes, 'x'));
}

TEST(ReplyReader, MaintenanceNeedsAllThreeTexts) {
    // In turn: no action, an empty description, an action that is a number, an array instead of an
    // object, and brackets nested 20000 deep, which a parser that recurses without a limit
    // wouldn't survive. The status 418 alone makes each a maintenance notice, and one bad text
    // discards the good ones too: the title is the default, not "Closed".
    const std::string bodies[] = {R"({"title":"Closed","description":"Soon"})",
                                  R"({"title":"Closed","description":"","action":"Bye"})",
                                  R"({"title":"Closed","description":"Soon","action":7})", R"(["title"])",
                                  std::string(20000, '[') + std::string(20000, ']')};
    for (const std::string& body : bodies)
        EXPECT_EQ(std::get<MaintenanceNotice>(ReplyReader{418, {}, body}.Read()).title, "Maintenance Mode");
}

TEST(BackendResponse, AMockIsDoneAndOnlySomeTakeErrors) {
    const auto plain = ThriftServer::MockRequest({}, AuthResponse("t", "g1", 0));
    const auto withErrors = ThriftServer::MockRequestWithErrors({}, AuthResponse("t", "g2", 0));
    // A mock has its payload from the start, so nothing has to be played or awaited.
    EXPECT_TRUE(plain.IsDone() && withErrors.IsDone() && !withErrors.Error());
    EXPECT_EQ(plain.Payload()->gamerId + withErrors.Payload()->gamerId, "g1g2");
    // The caller of a plain request has no way to receive an error, so making one is a mistake in
    // the code and throws.
    EXPECT_THROW(plain.MakeError({}), Exception);
}

class SessionTest : public StageTest {};

TEST_F(SessionTest, ItsTextHasNoToken) {
    // 3600000 milliseconds are one hour after the epoch, hence 01:00. The token "secret" must not
    // appear in the text.
    EXPECT_EQ(Session("secret", "g1", 3600000).ToString(),
              "[QWSession: gamerId=g1, expires=3600000 (1970-01-01T01:00:00.0000000Z)]");
    // Times beyond the range end at its limits instead of overflowing.
    EXPECT_EQ(Session::FromUnixTimeMilliseconds(9e18), MaxInstant);
    EXPECT_EQ(Session::FromUnixTimeMilliseconds(-9e18), MinInstant);
}

TEST_F(SessionTest, AnEmptyTokenDeletesTheStoredOne) {
    ThriftServer::SetCachedSessionToken("t");
    EXPECT_EQ(Preferences::GetString("SESSION_TOKEN"), "t");
    ThriftServer::SetCachedSessionToken("");
    // The key itself is gone; an empty text isn't stored in its place.
    EXPECT_FALSE(Preferences::Has("SESSION_TOKEN"));
}

TEST_F(SessionTest, OnlyDebugOptionsChooseAnotherEnvironment) {
    const Deployment deployment;
    const std::map<std::string, ServerEnvironment> all{{"live", {.name = "Live"}}, {"test", {.name = "Test"}}};
    Preferences::SetString("ServerEnvironment", "test");
    // Without debug options the stored choice is ignored but kept, since the next line still finds
    // it.
    EXPECT_EQ(Constants::GetCurrentEnv(all, "live", false).name, "Live");
    EXPECT_EQ(Constants::GetCurrentEnv(all, "live", true).name, "Test");
    // A stored name that no longer exists gives the default, and the preference is overwritten
    // with it, so later starts don't meet the unknown name again.
    Preferences::SetString("ServerEnvironment", "gone");
    EXPECT_EQ(Constants::GetCurrentEnv(all, "live", true).name, "Live");
    EXPECT_EQ(Preferences::GetString("ServerEnvironment"), "live");
}

} // namespace
} // namespace Quarrow::Testing
