// The players' accounts at other services.
#include "server/Disk.h"
#include "server/Secrets.h"
#include "tests/server/ServerTest.h"

namespace Quarrow::Local {

using namespace Protocol::Auth;

namespace {

// Two players are signed in before a test begins. The one in device makes the calls and the one in
// other waits with a session of its own, so swapping them changes who is calling.
class Links : public ServerTest {
protected:
    // The device with the token below signs in first and goes back to other with its session. What
    // remains in device is a Device with default values, which signs in as the second player.
    // Members are initialised before this body runs, so other already has its token here.
    Links() {
        device = other;
        SignIn();
        other = std::exchange(device, {});
        SignIn();
    }

    GoogleSignInLinkRequest Request(const std::string& token, bool force = false) const {
        return {token, force, AuthRequest()};
    }
    std::string Link(const std::string& token, bool force = false) {
        return Ids(Call<AuthResponse>(linkPath, Request(token, force)).linkedAccounts);
    }
    std::string Unlink(const std::string& id) {
        const UnlinkRequest request(id, LinkedAccountType::GooglePlay, false, AuthRequest());
        return Ids(Call<AuthResponse>("authenticate/unlink", request).linkedAccounts);
    }
    /// What the present device's player has, as the server lists it.
    std::string Listed() {
        return Ids(Call<LinkedAccountsResponse>("authenticate/linkedaccounts", LinkedAccountsRequest()).linkedAccounts);
    }
    // Ids are joined without a separator: one link gives just its id, and a list that is present
    // but empty gives "". An absent list fails, so it can't pass for having no links.
    static std::string Ids(const VEXA::List<LinkedAccount>& accounts) {
        EXPECT_FALSE(accounts.IsAbsent());
        std::string ids;
        for (const LinkedAccount& account : accounts) {
            EXPECT_EQ(account.linkedAccountType, LinkedAccountType::GooglePlay);
            ids += account.externalId;
        }
        return ids;
    }

    static constexpr const char* linkPath = "authenticate/link/googlesignin";
    Device other{"another-device-with-its-own-token"};
};

} // namespace

TEST_F(Links, OutlastTheServerAsTheDigestOfTheirToken) {
    const std::string id = DigestOf("a-token-of-the-services");
    EXPECT_EQ(Link("a-token-of-the-services"), id);
    for (const std::filesystem::path& file : std::filesystem::directory_iterator(folder.Path()))
        EXPECT_EQ(ContentOf(file).find("a-token-of-the-services"), std::string::npos) << file;

    Restart();
    EXPECT_EQ(Ids(Call<AuthResponse>("authenticate/auth", AuthRequest()).linkedAccounts), id);
    // Sessions end with the server, so a new sign-in has to come before the list is asked for.
    SignIn();
    EXPECT_EQ(Listed(), id);
    // A later token replaces the first link instead of joining it, which is why unlinking the
    // first id then changes nothing.
    EXPECT_EQ(Link("a-later-token"), DigestOf("a-later-token"));
    EXPECT_EQ(Unlink(id), DigestOf("a-later-token"));
    EXPECT_EQ(Unlink(DigestOf("a-later-token")), "");
    EXPECT_EQ(Listed(), "");
}

TEST_F(Links, AnAccountOfAnotherPlayerIsRefusedUnlessForcedAndOpensNothing) {
    const std::string id = Link("shared");
    std::swap(device, other);
    const std::string own = device.gamerId, token = device.sessionToken;
    EXPECT_EQ(ReasonOf(Send(linkPath, Request("shared"))), ErrorReason::LinkAccount_GamerIdWillChange);
    EXPECT_EQ(Listed(), "");
    // Unlinking another player's account is no error. The reply lists the caller's own links, and
    // there are none.
    EXPECT_EQ(Unlink(id), "");

    std::swap(device, other);
    EXPECT_EQ(Listed(), id) << "nobody else can unlink it";
    std::swap(device, other);
    // Forcing moves the link to the caller, who keeps the same gamerId, and the former owner's
    // list ends up empty.
    const auto forced = Call<AuthResponse>(linkPath, Request("shared", true));
    EXPECT_EQ(forced.gamerId, own);
    EXPECT_EQ(Ids(forced.linkedAccounts), id);
    std::swap(device, other);
    EXPECT_EQ(Listed(), "");
}

TEST_F(Links, NeedASignInAtAServiceThatIsServed) {
    const GameCenterLinkRequest gameCenter("player", "", "", "", "", "", true, AuthRequest());
    // An empty token is refused even with force set.
    EXPECT_EQ(ReasonOf(Send(linkPath, Request("", true))), ErrorReason::LinkAccount_Unauthorized);
    EXPECT_EQ(ReasonOf(Send("authenticate/link/gamecenter", gameCenter)), ErrorReason::LinkAccount_Unauthorized);
}

} // namespace Quarrow::Local
