// Gives out the tickets for the seats of battles. Players ask for them through the backend, whose calls run on other
// threads than the matches.
#pragma once

#include "base/Instant.h"
#include "protocol/config.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_realtime.h"
#include "server/Names.h"

#include <deque>
#include <functional>
#include <memory>
#include <mutex>

namespace Quarrow::Local {

/// Its methods may be called from any thread, and never wait for anything but each other.
class Matchmaker {
public:
    using Info = Protocol::MatchMaker::MatchMakerInfo;
    using PlayerData = Protocol::RealTime::GameliftPlayerData;
    using SharedConfig = std::shared_ptr<const Config::Data>;

    static constexpr std::chrono::seconds ticketLifetime{60};
    static constexpr std::size_t mostTickets = 1000;

    /// The clock never goes back.
    explicit Matchmaker(std::function<Ticks()> elapsed);

    /// Tells where the battles are played. No search succeeds before.
    void OpenServer(std::string address, int port);

    // For the players

    /// Begins a search in place of the player's earlier one, and returns its id. None when there is no game server.
    std::optional<std::string> Search(std::string playerId, PlayerData data);
    /// The player's ticket, which is for the lobby that is open now. None when the search is unknown or too old.
    /// `config` is the present configuration, by which the lobby's battle will be played: a new one opens another
    /// lobby.
    std::optional<Info> TicketOf(const std::string& playerId, const std::string& placementId, SharedConfig config);

    /// A ticket for this game session, at once. None when there is no game server.
    std::optional<Info> TicketFor(std::string playerId, PlayerData data, const std::string& gameSessionId);

    // For the matches

    /// Uses up the ticket that a client shows. None when there is no such ticket.
    std::optional<PlayerData> Redeem(const Protocol::RealTime::PlayerConnectEventPayload& shown);
    /// The configuration of the open lobby. Null when that is another one.
    SharedConfig ConfigOf(const std::string& gameSessionId) const;
    /// From now on, tickets are for another lobby.
    void CloseLobby(const std::string& gameSessionId);

private:
    struct Ticket {
        std::string playerId;
        PlayerData data;
        Ticks expires;
        std::string placementId, playerSessionId; // the second is the player's secret
        std::string gameSessionId{};              // empty until the player has asked for the ticket
    };

    void DropExpired();

    mutable std::mutex mutex; // for all that follows
    std::function<Ticks()> elapsed;
    std::string address;
    int port = 0;
    std::string openLobby;      // the id of a game session
    SharedConfig lobbyConfig;   // null before the first ticket
    std::deque<Ticket> tickets; // oldest first, one for each player
};

} // namespace Quarrow::Local
