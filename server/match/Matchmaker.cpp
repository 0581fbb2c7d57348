/*
 * Keeps a bounded list of short-lived tickets that lead a player from a search to a seat. Search
 * makes a ticket, TicketOf binds it to the open lobby, and Redeem hands out its player data once
 * and deletes it. TicketFor does the first two steps at once for a given session. One mutex guards
 * this state, and the lobby's id changes when the lobby closes or the configuration does.
 */
#include "server/match/Matchmaker.h"

#include "server/Secrets.h"

namespace Quarrow::Local {

namespace {

/// Clients show the part before the "-".
std::string NewGameSessionId() {
    return "vexa/battle/" + RandomHex(4) + "-" + RandomHex(8);
}

} // namespace

Matchmaker::Matchmaker(std::function<Ticks()> elapsed) : elapsed(std::move(elapsed)), openLobby(NewGameSessionId()) {}

void Matchmaker::OpenServer(std::string newAddress, int newPort) {
    const std::lock_guard lock(mutex);
    address = std::move(newAddress);
    port = newPort;
}

// Takes no lock itself, so the caller must hold the mutex. A ticket made at 5 s is gone at 65 s
// exactly.
void Matchmaker::DropExpired() {
    std::erase_if(tickets, [now = elapsed()](const Ticket& ticket) { return ticket.expires <= now; });
}

std::optional<std::string> Matchmaker::Search(std::string playerId, PlayerData data) {
    const std::lock_guard lock(mutex);
    if (port == 0)
        return std::nullopt;
    DropExpired();
    std::erase_if(tickets, [&](const Ticket& ticket) { return ticket.playerId == playerId; });
    if (tickets.size() == mostTickets)
        tickets.pop_front();
    tickets.push_back({std::move(playerId), std::move(data), elapsed() + ticketLifetime, "search-" + RandomHex(8),
                       "psess-" + RandomHex(16)});
    return tickets.back().placementId;
}

std::optional<Matchmaker::Info> Matchmaker::TicketOf(const std::string& playerId, const std::string& placementId,
                                                     SharedConfig config) {
    const std::lock_guard lock(mutex);
    DropExpired();
    const auto ticket = std::ranges::find(tickets, placementId, &Ticket::placementId);
    if (ticket == tickets.end() || ticket->playerId != playerId)
        return std::nullopt;
    // The exchange stores the new configuration and returns the earlier one, so the id changes
    // only if they differ.
    if (std::exchange(lobbyConfig, config) != config)
        openLobby = NewGameSessionId();
    ticket->gameSessionId = openLobby;
    return Info(placementId, address, port, openLobby, ticket->playerSessionId);
}

std::optional<Matchmaker::Info> Matchmaker::TicketFor(std::string playerId, PlayerData data,
                                                      const std::string& gameSessionId) {
    // Search locks the mutex itself, which isn't recursive, so the lock here comes after it. The
    // ticket is looked up again because another thread may have removed it in between.
    const auto search = Search(std::move(playerId), std::move(data));
    const std::lock_guard lock(mutex);
    const auto ticket = std::ranges::find(tickets, search.value_or(""), &Ticket::placementId);
    if (ticket == tickets.end())
        return std::nullopt;
    ticket->gameSessionId = gameSessionId;
    return Info(ticket->placementId, address, port, gameSessionId, ticket->playerSessionId);
}

std::optional<Matchmaker::PlayerData> Matchmaker::Redeem(const Protocol::RealTime::PlayerConnectEventPayload& shown) {
    const std::lock_guard lock(mutex);
    DropExpired();
    const auto ticket = std::ranges::find_if(tickets, [&](const Ticket& one) {
        // A ticket that isn't bound to a session yet can't be redeemed, even when the client shows
        // an empty session id.
        return !one.gameSessionId.empty() && one.gameSessionId == shown.gameSessionID
               && one.playerSessionId == shown.playerSessionID && one.playerId == shown.playerID;
    });
    if (ticket == tickets.end())
        return std::nullopt;
    PlayerData data = std::move(ticket->data);
    tickets.erase(ticket);
    return data;
}

Matchmaker::SharedConfig Matchmaker::ConfigOf(const std::string& gameSessionId) const {
    const std::lock_guard lock(mutex);
    return gameSessionId == openLobby ? lobbyConfig : nullptr;
}

void Matchmaker::CloseLobby(const std::string& gameSessionId) {
    const std::lock_guard lock(mutex);
    // A late call for an earlier lobby must not close the one that is open now.
    if (gameSessionId == openLobby)
        openLobby = NewGameSessionId();
}

} // namespace Quarrow::Local
