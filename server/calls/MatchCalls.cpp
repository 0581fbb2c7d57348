// Calls that search for a battle or a tournament. Where there is none, the answer is TimeOut. A client would
// take any error for a ban, and StopPlacement for a request to search again.
#include "config/EventWindows.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol::MatchMaker;
using namespace Protocol::Zentide;

namespace {

// Both searches call this first, before any ticket or search is made for the player. It throws
// instead of answering TimeOut, so that the client does show a ban.
void RefuseTheBanned(const Call& call) {
    if (call.Player().basicInfo->banState == Profile::BanState::Banned)
        throw Refusal{ErrorReason::PlayerBanned, "The player is banned"};
}

/// The cup of this tournament whose lobby is open.
std::optional<Cup> OpenCup(const Call& call, const std::string& eventId) {
    // The id comes from the client, so it may name no configured event. That counts as no open
    // cup, not as an error.
    const Config::ZentideEvent* event = call.Data().zentideEvents.Find(eventId);
    if (!event)
        return std::nullopt;
    const Instant now = call.world.Now();
    const auto main = GetConfigEventInfo(call.Data(), now, event->eventId, Config::EventPhases::Main, false);
    // The end of the lobby is exclusive: with a duration of 60, a player who comes 59 seconds
    // after the start still gets in, and one who comes at 60 doesn't.
    if (!main || now >= main->startTime + std::chrono::seconds(event->lobbyDuration))
        return std::nullopt;
    // The start is that of the event's window, not the present time, so all who come during one
    // lobby ask for the same run of the event.
    return call.cups.Open(call.world.configuration.SharedData(), *event, main->repeatCount, main->startTime);
}

MatchMakerStartResponse FindTournament(Call& call, const ZentideMatchRequest& request) {
    RefuseTheBanned(call);
    const std::optional<Cup> cup = OpenCup(call, request.zentideEventId);
    const Profile::Player& player = call.Player();
    // A missing cup and a matchmaker that gives no ticket both leave this empty, so one check
    // below covers them.
    const auto ticket = cup ? call.matchmaker.TicketFor(call.account->GamerId(),
                                                        {player.basicInfo->name, player.zentideInfo->eligible,
                                                         player.playerPreferences->selectedAvatar},
                                                        cup->gameSessionId)
                            : std::nullopt;
    if (!ticket)
        return MatchMakerStartResponse(MatchMakingStatus::TimeOut);
    MatchMakerStartResponse response(MatchMakingStatus::MatchFound);
    response.matchMakerInfo = *ticket;
    // Only a player with a ticket enters the cup. The cup can be dereferenced here because there
    // is no ticket without one.
    response.matchMakerZentideInfo = call.cups.Enter(*cup, call.world.accounts.CardOf(call.account->GamerId()));
    return response;
}

// Returns nothing, so the client gets an empty reply. The event id is handed on as it came.
void React(Call& call, const ZentideReactionRequest& request) {
    call.cups.React(call.account->GamerId(), request.zentideEventID, request.emoticons);
}

// The first of two steps: the answer holds only a placement id, with which the client then asks
// SearchStatus for the ticket.
MatchMakerStartResponse FindBattle(Call& call, const MatchMakerStartRequest&) {
    RefuseTheBanned(call);
    const Profile::Player& player = call.Player();
    // The false stands where FindTournament passes whether the player is eligible, which matters
    // to tournaments alone.
    const auto search = call.matchmaker.Search(
        call.account->GamerId(), {player.basicInfo->name, false, player.playerPreferences->selectedAvatar});
    if (!search)
        return MatchMakerStartResponse(MatchMakingStatus::TimeOut);
    MatchMakerStartResponse response(MatchMakingStatus::DescribePlacement);
    response.placementId = *search;
    return response;
}

// Asks with the caller's own id as well as the placement id from the request. Without a ticket the
// search is answered like one that found nothing.
MatchMakerSessionStatusResponse SearchStatus(Call& call, const MatchMakerSessionStatusRequest& request) {
    const auto ticket =
        call.matchmaker.TicketOf(call.account->GamerId(), request.placementId, call.world.configuration.SharedData());
    MatchMakerSessionStatusResponse response(ticket ? MatchMakingStatus::MatchFound : MatchMakingStatus::TimeOut);
    // Assigned even when empty, so the reply has match data exactly when its status is MatchFound.
    response.matchMakerInfo = ticket;
    return response;
}

} // namespace

Endpoints MatchCalls() {
    // The searches for battles and tournaments share a response type but not a path. All four
    // calls need a session, so their functions can use the account without a check.
    return {{Protocol_MatchMakerConstants::MatchMakerStartUrl, FindBattle},
            {Protocol_MatchMakerConstants::MatchMakerSessionStatusUrl, SearchStatus},
            {Protocol_ZentideConstants::ZentideMatchUrl, FindTournament},
            {Protocol_ZentideConstants::ZentideReactionUrl, React}};
}

} // namespace Quarrow::Local
