// Calls that search for a battle or a tournament. This server hosts none, so the answer is TimeOut. A client would take
// any error for a ban, and StopPlacement for a request to search again.
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol::MatchMaker;
using namespace Protocol::Zentide;

namespace {

template <class In>
MatchMakerStartResponse FindMatch(Call& call, const In&) {
    if (call.Player().basicInfo->banState == Profile::BanState::Banned)
        throw Refusal{ErrorReason::PlayerBanned, "The player is banned"};
    return MatchMakerStartResponse(MatchMakingStatus::TimeOut);
}

MatchMakerSessionStatusResponse SearchStatus(Call&, const MatchMakerSessionStatusRequest&) {
    return MatchMakerSessionStatusResponse(MatchMakingStatus::TimeOut);
}

} // namespace

Endpoints MatchCalls() {
    return {{Protocol_MatchMakerConstants::MatchMakerStartUrl, FindMatch<MatchMakerStartRequest>},
            {Protocol_MatchMakerConstants::MatchMakerSessionStatusUrl, SearchStatus},
            {Protocol_ZentideConstants::ZentideMatchUrl, FindMatch<ZentideMatchRequest>},
            {Protocol_ZentideConstants::ZentideReactionUrl, Acknowledge<ZentideReactionRequest>}};
}

} // namespace Quarrow::Local
