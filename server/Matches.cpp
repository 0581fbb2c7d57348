/*
 * Routes what each link sends to the match it plays in. A link's first message must win it a seat,
 * with a ticket or by reconnecting; later ones go straight to the match noted in `links`. The
 * first accepted ticket for a lobby's id opens the match, and Tick drops it once it is deserted.
 * The matches opened here share one outbox with the refusals.
 */
#include "server/Matches.h"

#include "server/battle/BattleMatch.h"
#include "server/cup/CupMatch.h"

#include <iostream>

namespace Quarrow::Local {

using namespace RealTime;

// The parameters are moved from, so `outbox` takes its clock from the member `settings`, which
// must stay declared before it.
Matches::Matches(Matchmaker& matchmaker, MatchSettings ownSettings, std::optional<CupSettings> ownCupSettings)
    : matchmaker(matchmaker),
      settings(std::move(ownSettings)),
      cupSettings(std::move(ownCupSettings)),
      outbox(settings.now) {}

void Matches::Receive(LinkId link, const ClientMessage& message) {
    // The null entry is made before the greeting. A refused link keeps it, so its second message
    // closes the link rather than being greeted again.
    const auto [known, isNew] = links.try_emplace(link, nullptr);
    if (isNew)
        Greet(link, message.messages.empty() ? ClientMessagePayload() : message.messages.front());
    else if (known->second)
        known->second->Receive(link, message);
    else
        outbox.Close(link);
}

void Matches::Lose(LinkId link) {
    // The entry is taken out before the match hears of the loss. A refused link has a null entry,
    // and no match to tell.
    const auto known = links.extract(link);
    if (!known.empty() && known.mapped())
        known.mapped()->Lose(link);
}

void Matches::Tick() {
    for (const auto& match : matches)
        match->Tick();
    // Links must let go of a deserted match before it is destroyed, or their pointers would
    // dangle. Their entries stay as null, so the next message closes the link.
    const auto isDeserted = [](const auto& match) { return match->IsDeserted(); };
    for (const auto& match : matches | std::views::filter(isDeserted))
        for (auto& [link, own] : links)
            own = own == match.get() ? nullptr : own;
    std::erase_if(matches, isDeserted);
}

void Matches::Greet(LinkId link, const ClientMessagePayload& first) {
    // Asked anew at each greeting, and before the kind of message matters, so it also keeps out
    // players who reconnect.
    if (const auto reason = settings.refusal ? settings.refusal() : std::nullopt)
        outbox.Refuse(link, *reason, "Nobody is let in");
    else if (first.eventType == ClientEventType::PlayerConnect && first.playerConnectEventPayload)
        Connect(link, *first.playerConnectEventPayload);
    else if (first.eventType == ClientEventType::PlayerReconnect && first.PlayerReconnectEventPayload)
        Reconnect(link, first.PlayerReconnectEventPayload->playerSessionID);
    else
        outbox.Refuse(link, RealTimeErrorReason::UserNotConnected, "A link begins with the player's ticket");
}

void Matches::Connect(LinkId link, const PlayerConnectEventPayload& ticket) {
    using enum RealTimeErrorReason;
    // This check and the next come before Redeem, so a client that they turn away has not redeemed
    // its ticket.
    if (ticket.engineHash != Engine::DravixEngine::Hash)
        return outbox.Refuse(link, EngineHashMismatch, "The server plays by other rules");
    if (MatchOf(ticket.playerSessionID))
        return outbox.Refuse(link, UserAlreadyConnected, "The seat is taken");
    const auto player = matchmaker.Redeem(ticket);
    if (!player)
        return outbox.Refuse(link, UserNotConnected, "There is no such ticket");
    // Making the match may throw. Then only this client is refused, and the server goes on.
    try {
        Match* const match = FindLobby(ticket.gameSessionID);
        if (!match)
            return outbox.Refuse(link, MatchAlreadyStarted, "The match has begun");
        if (!match->Join(link, ticket, *player))
            return outbox.Refuse(link, MaxPlayersReached, "All seats are taken");
        // Noted only after Join has given a seat; until then the entry is null.
        links[link] = match;
    } catch (const std::exception& error) {
        std::cerr << "There can't be a battle: " << error.what() << "\n";
        outbox.Refuse(link, Other, "The server has no rules for a battle");
    }
}

void Matches::Reconnect(LinkId link, const std::string& playerSessionId) {
    Match* match = MatchOf(playerSessionId);
    if (!match)
        return outbox.Refuse(link, RealTimeErrorReason::UserNotReconnected, "The seat is gone");
    match->Reconnect(link, playerSessionId);
    links[link] = match;
}

Match* Matches::MatchOf(const std::string& playerSessionId) const {
    const auto found =
        std::ranges::find_if(matches, [&](const auto& match) { return match->HasSeat(playerSessionId); });
    return found == matches.end() ? nullptr : found->get();
}

/// The lobby with this id, which the first player opens. Null when it is closed.
Match* Matches::FindLobby(const std::string& gameSessionId) {
    // A match that has begun is still found here, but isn't open. The result is then null, and no
    // second match gets the same id.
    const auto found = std::ranges::find(matches, gameSessionId, &Match::Id);
    Match* const match = found == matches.end() ? OpenLobby(gameSessionId) : found->get();
    return match && match->IsOpen() ? match : nullptr;
}

/// Null when the time for it is over.
Match* Matches::OpenLobby(const std::string& gameSessionId) {
    // Cups are looked up before battles. At the very moment of `gameStarts` it is already too late
    // to open one.
    if (const std::optional<Cup> cup = cupSettings ? cupSettings->cups.FindLobby(gameSessionId) : std::nullopt)
        return cupSettings->serverTime() < cup->gameStarts
                   ? matches.emplace_back(std::make_unique<CupMatch>(*cup, settings, *cupSettings, outbox)).get()
                   : nullptr;
    if (const auto config = matchmaker.ConfigOf(gameSessionId))
        return matches.emplace_back(std::make_unique<BattleMatch>(gameSessionId, config, settings, matchmaker, outbox))
            .get();
    return nullptr;
}

} // namespace Quarrow::Local
