// Battles and tournaments, of which this server hosts none. It says TimeOut, the one answer that ends a search for
// what it is: a client reads any error as a ban, and StopPlacement as a call to search again.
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
