/*
 * Checks how requests to the device are answered, with a fake host that records calls and gives
 * scripted answers. A request carries an owner and a handler, and the answer comes in a later
 * frame provided that the owner still lives. Notifications follow the test's clock in the same
 * way. The last tests check hashes, URL escaping and GUIDs, which need no stage.
 */
#include "base/Base64.h"
#include "runtime/core/Time.h"
#include "runtime/device/Codes.h"
#include "runtime/device/Url.h"
#include "tests/support/StageTest.h"

#include <set>

namespace Quarrow::Runtime {
namespace {

using namespace std::chrono_literals;
using Texts = std::vector<std::string>;

struct Owner : Trackable {};

struct HostTest : Testing::StageTest {
    Owner owner;
    Texts answers;

    // The owner is passed by address, so its lifetime decides whether the token arrives.
    void SignIn(const Owner& asking) {
        Host::Current().SignIn(SignInAction::SignIn,
                               {&asking, [this](std::string token) { answers.push_back(token); }});
    }
};

TEST_F(HostTest, AnAnswerComesOnceInALaterFrameAndNeverToTheDead) {
    host.signInToken = "token";
    // This handler asks again and then fails. The failure goes to the log without holding up the
    // other answers, and the new request waits for a later frame.
    Host::Current().ShowAlert({"Title", "Message", {"No", "Yes"}}, {&owner, [this](int) {
                                                                        SignIn(owner);
                                                                        throw Exception("broken");
                                                                    }});
    // The temporary owner dies at the end of this line. Its call is recorded, but its answer is
    // dropped: three calls, two tokens.
    SignIn(Owner());
    SignIn(owner);
    EXPECT_EQ(answers, Texts());
    Frame();
    EXPECT_EQ(answers, Texts{"token"});
    EXPECT_EQ(TakeErrors(), Texts{"broken"});
    Frames(3);
    EXPECT_EQ(answers, (Texts{"token", "token"}));
    EXPECT_EQ(host.TakeCalls(), (Texts{"ShowAlert|Title|Message|No|Yes", "SignIn", "SignIn", "SignIn"}));
}

TEST_F(HostTest, AHeldAnswerIsDecidedWhenItIsReleased) {
    host.holdsAnswers = true;
    host.status.fineLocation = Permission::ShouldAsk;
    std::optional<Permission> answer;
    host.RequestPermission(PermissionKind::FineLocation, {&owner, [&](Permission given) { answer = given; }});
    Play(1);
    EXPECT_FALSE(answer);

    // Set after the request was made, so the answer must be read at the release and not at the
    // asking.
    host.permissionAnswer = Permission::Denied;
    host.ReleaseAnswers();
    Frame();
    EXPECT_EQ(answer, Permission::Denied);
    EXPECT_EQ(host.Status().fineLocation, Permission::Denied);
}

TEST_F(HostTest, ANotificationComesAtItsTimeUnlessItWasCancelled) {
    host.OnNotification.Add([this](const LocalNotification& shown) { answers.push_back(shown.title); });
    host.Schedule({"later", "", Time::DeviceUtc() + 2h});
    host.Schedule({"soon", "", Time::DeviceUtc() + 1h});
    // One second short of the hour. The next frame reaches it, and the one after must not show it
    // twice.
    Frame(3599);
    EXPECT_EQ(answers, Texts());
    Frame(1);
    Frame(1);
    host.CancelNotifications();
    Frame(7200);
    EXPECT_EQ(answers, Texts{"soon"});
    host.Schedule({"while asleep", "", Time::DeviceUtc() + 1min});
    // One long frame stands for a sleeping game. The notification fell due during it and is not
    // raised afterwards.
    Frame(600);
    Frame(1);
    EXPECT_EQ(answers, Texts{"soon"});
}

TEST_F(HostTest, OnlyWebAddressesAreOpened) {
    using namespace std::string_literals;
    for (const std::string& url :
         Texts{"", "vexa.example", "file:///etc/passwd", "javascript:alert(1)", "--help", " https://a.example",
               "https://", "http:///etc", "https://a\nb", "http://a\0b"s})
        EXPECT_FALSE(host.OpenUrl(url)) << url;
    // The scheme is matched in either case and the address is passed on as written. The refused
    // ones above leave no call behind.
    EXPECT_TRUE(host.OpenUrl("HTTP://a.example/?q=1"));
    EXPECT_EQ(host.TakeCalls(), Texts{"OpenUrl|HTTP://a.example/?q=1"});
}

TEST(Codes, KnownValues) {
    // The digests are raw bytes, not hex digits. Escaping works byte by byte, so "é" gives two
    // codes, and a space becomes %20, not a plus.
    EXPECT_EQ(ToBase64(Sha1("abc")), "qZk+NkcGgWq6PiVxeFDCbJzQ2J0=");
    EXPECT_EQ(ToBase64(Md5("abc")), "kAFQmDzST7DWlj99KOF/cg==");
    EXPECT_EQ(EscapeUrl("a b+c&d=é/-._~"), "a%20b%2Bc%26d%3D%C3%A9%2F-._~");
    EXPECT_EQ(EscapeUrl({}), "");
}

TEST(Codes, GuidsHaveTheirFormAndDiffer) {
    std::set<std::string> guids;
    for (int i = 0; i < 100; ++i)
        guids.insert(NewGuid());
    EXPECT_EQ(guids.size(), 100u);
    for (std::string guid : guids) {
        // The version digit, read before the next line turns it into an x like the other digits.
        EXPECT_EQ(guid[14], '4');
        std::ranges::replace_if(guid, [](char c) { return std::isdigit(c) || (c >= 'a' && c <= 'f'); }, 'x');
        EXPECT_EQ(guid, "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx");
    }
}

} // namespace
} // namespace Quarrow::Runtime
