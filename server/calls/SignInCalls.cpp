// Calls that sign in, and those for the player's accounts at other services. A device's token is the only key to a
// player: an account elsewhere is only noted, because this server can't check it.
#include "config/DateTimes.h"
#include "protocol/protocol_auth.h"
#include "server/calls/Call.h"
#include "server/content/FirstMessages.h"

#include <iostream>

namespace Quarrow::Local {

using namespace Protocol::Auth;

namespace {

// Both bounds are allowed: tokens of 16 and of 256 bytes pass, those of 15 and 257 don't.
constexpr std::size_t fewestTokenBytes = 16, mostTokenBytes = 256;

/// A full disk is no reason to keep the player out.
void NoteActivity(const Account& known, Config::DateTimeUTC now, World& world) try {
    // The try block is the whole function, so a failure of the transaction or of the edit ends in
    // the message below and the sign-in goes on. The time and the welcome are one edit.
    world.database.TransactWithoutWaiting([&] {
        world.accounts.Edit(known, [&](Account& account) {
            account.profile.basicInfo->lastActivity = now;
            Welcome(account.profile, world.firstMessages, now);
        });
    });
} catch (const std::exception& error) {
    std::cerr << "The time of a sign-in isn't kept: " << error.what() << "\n";
}

// Finds the player of a device, or makes one for a token that isn't known yet. Unlike
// NoteActivity, it lets an error in adding a player through, because without an account there is
// nothing to sign in to.
const Account& AccountOf(const std::string& deviceToken, World& world) {
    const Config::DateTimeUTC now = Config::FromDateTime(world.Now());
    if (const Account* known = world.accounts.OfDevice(deviceToken)) {
        NoteActivity(*known, now, world);
        return *known;
    }
    // The count is taken before the player is added, so it doesn't include the new one: the first
    // player gets 0.
    Account account = NewAccount(world.configuration.Data(), now, world.accounts.Count());
    Welcome(account.profile, world.firstMessages, now);
    // Optional, and for new players only. It runs after the welcome and before the account is
    // added, so its changes are part of what is added.
    if (world.editNewPlayer)
        world.editNewPlayer(account.profile);
    return world.accounts.Add(deviceToken, std::move(account));
}

// Sets the caller's account, on which BeginSession and the account links rely. The request is
// checked before the token is looked up, so a refused one doesn't create a player.
void Identify(Call& call, const AuthRequest& request) {
    if (request.gameId != "VEXA" || request.grantType != "dat" || request.dat.size() < fewestTokenBytes
        || request.dat.size() > mostTokenBytes)
        throw Refusal{ErrorReason::Unknown, "That is no device token of this game"};
    call.account = &AccountOf(request.dat, call.world);
}

// The last step of each successful sign-in. The account must have been set by Identify.
AuthResponse BeginSession(const Call& call) {
    World& world = call.world;
    const std::string& gamerId = call.account->GamerId();
    world.lastSignedIn = gamerId;
    // The expiry told to the client is reckoned from Now(), while the session itself is opened
    // with the reading of clock(). It is sent as whole milliseconds since the epoch, rounded down,
    // so it is never later than the real one.
    const Instant expires = world.Now() + Sessions::lifetime;
    AuthResponse response(world.sessions.Open(gamerId, world.clock()), gamerId,
                          std::chrono::floor<std::chrono::milliseconds>(expires).time_since_epoch().count());
    response.linkedAccounts = world.accountLinks.Of(gamerId);
    return response;
}

AuthResponse SignIn(Call& call, const AuthRequest& request) {
    Identify(call, request);
    return BeginSession(call);
}

/// A first start may come this way, by force, and couldn't take a refusal.
AuthResponse Link(Call& call, const GoogleSignInLinkRequest& request) {
    // Checked before Identify, so that a request without a token doesn't create a player.
    if (request.authToken.empty())
        throw Refusal{ErrorReason::LinkAccount_Unauthorized, "The player isn't signed in to the game services"};
    Identify(call, *request.authRequest);
    // When the link is refused, no session begins, but a player whom Identify has just created
    // stays.
    if (!call.world.accountLinks.Add(call.account->GamerId(), LinkedAccountType::GooglePlay, request.authToken,
                                     request.force))
        throw Refusal{ErrorReason::LinkAccount_GamerIdWillChange, "The account is linked to another player"};
    return BeginSession(call);
}

// A template because each service has a request type of its own. It never returns, yet names
// AuthResponse so that the table has a reply type for the call.
template <class In>
AuthResponse RefuseLink(Call&, const In&) {
    throw Refusal{ErrorReason::LinkAccount_Unauthorized, "Accounts of this service can't be linked"};
}

// Whether there was such a link isn't looked at: the player gets a new session with the links that
// remain.
AuthResponse Unlink(Call& call, const UnlinkRequest& request) {
    Identify(call, *request.authRequest);
    call.world.accountLinks.Remove(call.account->GamerId(), request.linkedAccountType, request.externalId);
    return BeginSession(call);
}

// Needs a session, so the account is set already and Identify isn't called.
LinkedAccountsResponse LinkedAccounts(Call& call, const LinkedAccountsRequest&) {
    LinkedAccountsResponse response;
    response.linkedAccounts = call.world.accountLinks.Of(call.account->GamerId());
    return response;
}

} // namespace

Endpoints SignInCalls() {
    using namespace Protocol_AuthConstants;
    constexpr auto signIn = Endpoint::Access::SignIn;
    // The rows marked signIn start without an account, so their functions must call Identify
    // before they use it, or refuse. The last two rows have the default access and need a session.
    return {{AuthUrl, SignIn, signIn},
            {GoogleSignInLinkUrl, Link, signIn},
            {GooglePlayLinkUrl, RefuseLink<GooglePlayLinkRequest>, signIn},
            {GameCenterLinkUrl, RefuseLink<GameCenterLinkRequest>, signIn},
            {UnlinkUrl, Unlink, signIn},
            {LinkedAccountsUrl, LinkedAccounts},
            {WhoAmiUrl, Acknowledge<NoRecord>}};
}

} // namespace Quarrow::Local
