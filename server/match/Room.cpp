/*
 * Seats the players of a match and tells the persons among them who comes and goes, even across a
 * lost link. Add and Remove change the seats first and then call Announce, which records the news
 * and sends it to the others under the names that each reader knows. NoteSignOfLife moves a
 * person's marks in the recorded list forward, RepeatNews sends again what lies after them, and
 * DropOldNews empties the list once nobody needs it.
 */
#include "server/match/Room.h"

namespace Quarrow::Local {

using namespace RealTime;

std::int32_t Room::PlayersLeft() const {
    return std::int32_t(std::ranges::count(Seats(), false, &Seat::isOut));
}

std::string Room::UniqueName(const std::string& name) const {
    const auto isTaken = [this](const std::string& wanted) {
        return std::ranges::any_of(Seats(), [&](const Seat& seat) { return seat.player.name == wanted; });
    };
    std::string unique = name;
    for (int number = 2; isTaken(unique); ++number)
        unique = name + " " + std::to_string(number);
    return unique;
}

Seat& Room::Add(RealTimePlayer player, std::string clientId, std::optional<Person> person) {
    player.name = UniqueName(player.name);
    player.battlePosition = 0;
    while (seats.contains(player.battlePosition))
        ++player.battlePosition;
    Seat& seat = seats[player.battlePosition];
    seat.player = std::move(player);
    seat.clientId = std::move(clientId);
    seat.person = std::move(person);
    Announce(ServerEventType::PlayerConnected, seat.player);
    // Set after Announce, so that the marks lie past all news up to this arrival. Left at 0, they
    // would make RepeatNews send what happened before the person came.
    if (seat.person)
        seat.person->newsHeard = seat.person->newsSent = news.size();
    return seat;
}

void Room::Remove(const Seat& seat) {
    // A copy, since erasing destroys the seat that the parameter refers to. Erasing comes before
    // Announce, so that the number of players left no longer includes this one.
    const RealTimePlayer player = seat.player;
    seats.erase(player.battlePosition);
    Announce(ServerEventType::PlayerLost, player);
}

// Messages

RealTimePlayer Room::PlayerFor(const Seat& reader, RealTimePlayer player) const {
    // A client removes players by their names, so all must differ in its eyes, where its own player keeps the real one.
    const std::string& own = reader.person->name;
    // Say the reader Ann is Ann 2 to the others, because another Ann came first. Then it sees
    // itself as Ann and the other one as Ann 2: the names are swapped and stay different.
    if (player.playerID == reader.player.playerID)
        player.name = own;
    else if (player.name == own)
        player.name = reader.player.name;
    return player;
}

VEXA::Map<std::int8_t, RealTimePlayer> Room::PlayersFor(const Seat& reader) const {
    VEXA::Map<std::int8_t, RealTimePlayer> players;
    for (const auto& [position, seat] : seats)
        players[std::int8_t(position)] = PlayerFor(reader, seat.player);
    return players;
}

void Room::Send(const Seat& seat, ServerMessage message) const {
    if (seat.person->link)
        outbox.Send(*seat.person->link, std::move(message));
}

void Room::SendAll(const std::function<ServerMessage(const Seat& reader)>& write,
                   const std::string& exceptPlayer) const {
    std::vector<LinkId> alike; // of those who see everybody under the same names
    const Seat* oneOfThem = nullptr;
    for (const Seat& seat : Persons()) {
        if (!seat.person->link || seat.player.playerID == exceptPlayer)
            continue;
        // PlayerFor swaps names for such a reader, who needs a separate message. For the rest it
        // changes nothing, so one call of write serves them all, and write may depend on the
        // reader only through the names.
        if (seat.player.name != seat.person->name) {
            outbox.Send(*seat.person->link, write(seat));
        } else {
            alike.push_back(*seat.person->link);
            oneOfThem = &seat;
        }
    }
    if (oneOfThem)
        outbox.Send(std::move(alike), write(*oneOfThem));
}

ServerMessage Room::MessageFor(const Seat& reader, const News& one) const {
    const RealTimePlayer player = PlayerFor(reader, one.player);
    ServerMessage message(one.type, {});
    if (one.type == ServerEventType::PlayerConnected)
        message.playerConnectedEventPayload = PlayerConnectedEventPayload(player, one.playersLeft);
    else if (one.type == ServerEventType::PlayerLost)
        message.playerLostEventPayload = PlayerLostEventPayload(player, one.playersLeft);
    else
        message.lobbyResetEventPayload = LobbyResetEventPayload(player, one.playersLeft);
    return message;
}

// News

void Room::Announce(ServerEventType type, const RealTimePlayer& player) {
    // Comes before the new entry: with that in the list, no person would have heard everything,
    // and nothing would be dropped.
    DropOldNews();
    const News& one = news.emplace_back(type, player, PlayersLeft());
    SendAll([&](const Seat& reader) { return MessageFor(reader, one); }, player.playerID);
}

void Room::DropOldNews() {
    // One person who lags behind keeps the whole list. The marks are indexes into it, so clearing
    // it means setting them all back to 0.
    if (std::ranges::any_of(Persons(), [this](const Seat& seat) { return seat.person->newsHeard < news.size(); }))
        return;
    news.clear();
    for (Seat& seat : Persons())
        seat.person->newsHeard = seat.person->newsSent = 0;
}

void Room::NoteSignOfLife(Person& person) const {
    // With 5 news at one sign and 7 at the next, newsHeard becomes 5 and newsSent 7. The third
    // sign raises newsHeard to 7.
    person.newsHeard = std::exchange(person.newsSent, news.size());
    person.ownNewsHeard = std::exchange(person.ownNewsSent, person.ownNews.size());
}

void Room::Tell(Seat& seat, ServerMessage message) const {
    seat.person->ownNews.push_back(message);
    Send(seat, std::move(message));
}

void Room::RepeatNews(const Seat& seat) const {
    for (News one : news | std::views::drop(seat.person->newsHeard)) {
        if (one.player.playerID == seat.player.playerID)
            continue;
        // The client may have heard of this player after all, and would list them twice.
        if (one.type == ServerEventType::PlayerConnected)
            Send(seat, MessageFor(seat, {ServerEventType::PlayerLost, one.player, one.playersLeft}));
        Send(seat, MessageFor(seat, one));
    }
    // Uses Send, because Tell would add to the list that is being read.
    for (const ServerMessage& one : seat.person->ownNews | std::views::drop(seat.person->ownNewsHeard))
        Send(seat, one);
}

} // namespace Quarrow::Local
