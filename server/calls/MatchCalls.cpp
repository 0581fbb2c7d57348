// Calls that search for a battle or a tournament. Where this server hosts none, the answer is TimeOut. A client would
// take any error for a ban, and StopPlacement for a request to search again.
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol::MatchMaker;
using namespace Protocol::Zentide;

namespace {

void RefuseTheBanned(const Call& call) {
    if (call.Player().basicInfo->banState == Profile::BanState::Banned)
        throw Refusal{ErrorReason::PlayerBanned, "The player is banned"};
}

MatchMakerStartResponse FindTournament(Call& call, const ZentideMatchRequest&) {
    RefuseTheBanned(call);
    return MatchMakerStartResponse(MatchMakingStatus::TimeOut);
}

MatchMakerStartResponse FindBattle(Call& call, const MatchMakerStartRequest&) {
    RefuseTheBanned(call);
    const Profile::Player& player = call.Player();
    const auto search = call.world.matchmaker.Search(
        call.account->GamerId(), {player.basicInfo->name, false, player.playerPreferences->selectedAvatar});
    if (!search)
        return MatchMakerStartResponse(MatchMakingStatus::TimeOut);
    MatchMakerStartResponse response(MatchMakingStatus::DescribePlacement);
    response.placementId = *search;
    return response;
}

MatchMakerSessionStatusResponse SearchStatus(Call& call, const MatchMakerSessionStatusRequest& request) {
    const auto ticket = call.world.matchmaker.TicketOf(call.account->GamerId(), request.placementId);
    MatchMakerSessionStatusResponse response(ticket ? MatchMakingStatus::MatchFound : MatchMakingStatus::TimeOut);
    response.matchMakerInfo = ticket;
    return response;
}

} // namespace

Endpoints MatchCalls() {
    return {{Protocol_MatchMakerConstants::MatchMakerStartUrl, FindBattle},
            {Protocol_MatchMakerConstants::MatchMakerSessionStatusUrl, SearchStatus},
            {Protocol_ZentideConstants::ZentideMatchUrl, FindTournament},
            {Protocol_ZentideConstants::ZentideReactionUrl, Acknowledge<ZentideReactionRequest>}};
}

} // namespace Quarrow::Local
