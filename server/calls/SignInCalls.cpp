// Calls that sign in. A device's token is the only key to an account. This server links no accounts of other services,
// because it can't check them.
#include "config/DateTimes.h"
#include "protocol/protocol_auth.h"
#include "server/calls/Call.h"

#include <iostream>

namespace Quarrow::Local {

using namespace Protocol::Auth;

namespace {

constexpr std::size_t fewestTokenBytes = 16, mostTokenBytes = 256;

/// A full disk is no reason to keep the player out.
void NoteActivity(const Account& known, Config::DateTimeUTC now, World& world) try {
    world.accounts.Edit(known, [&](Account& account) { account.profile.basicInfo->lastActivity = now; });
} catch (const std::exception& error) {
    std::cerr << "The time of a sign-in isn't kept: " << error.what() << "\n";
}

const Account& AccountOf(const std::string& deviceToken, World& world) {
    const Config::DateTimeUTC now = Config::FromDateTime(world.Now());
    if (const Account* known = world.accounts.OfDevice(deviceToken)) {
        NoteActivity(*known, now, world);
        return *known;
    }
    Account account = NewAccount(world.configuration.Data(), now, world.accounts.Count());
    if (world.editNewPlayer)
        world.editNewPlayer(account.profile);
    return world.accounts.Add(deviceToken, std::move(account));
}

AuthResponse SignIn(Call& call, const AuthRequest& request) {
    if (request.gameId != "VEXA" || request.grantType != "dat" || request.dat.size() < fewestTokenBytes
        || request.dat.size() > mostTokenBytes)
        throw Refusal{ErrorReason::Unknown, "That is no device token of this game"};

    World& world = call.world;
    call.account = &AccountOf(request.dat, world);
    world.lastSignedIn = call.account->GamerId();

    const Instant expires = world.Now() + Sessions::lifetime;
    AuthResponse response(world.sessions.Open(call.account->GamerId(), world.clock()), call.account->GamerId(),
                          std::chrono::floor<std::chrono::milliseconds>(expires).time_since_epoch().count());
    response.linkedAccounts.Renew();
    return response;
}

template <class In>
AuthResponse RefuseLink(Call&, const In&) {
    throw Refusal{ErrorReason::LinkAccount_Unauthorized, "This server can't check accounts of other services"};
}

/// A first start may come this way, by force, and can't take a refusal: the device is signed in without the link.
AuthResponse SignInWithLink(Call& call, const GoogleSignInLinkRequest& request) {
    return request.force ? SignIn(call, *request.authRequest) : RefuseLink(call, request);
}

AuthResponse Unlink(Call& call, const UnlinkRequest& request) {
    return SignIn(call, *request.authRequest);
}

LinkedAccountsResponse LinkedAccounts(Call&, const LinkedAccountsRequest&) {
    LinkedAccountsResponse response;
    response.linkedAccounts.Renew();
    return response;
}

} // namespace

Endpoints SignInCalls() {
    using namespace Protocol_AuthConstants;
    constexpr auto signIn = Endpoint::Access::SignIn;
    return {{AuthUrl, SignIn, signIn},
            {GoogleSignInLinkUrl, SignInWithLink, signIn},
            {GooglePlayLinkUrl, RefuseLink<GooglePlayLinkRequest>, signIn},
            {GameCenterLinkUrl, RefuseLink<GameCenterLinkRequest>, signIn},
            {UnlinkUrl, Unlink, signIn},
            {LinkedAccountsUrl, LinkedAccounts},
            {WhoAmiUrl, Acknowledge<NoRecord>}};
}

} // namespace Quarrow::Local
