// The players of one match, and what they are told about each other.
#pragma once

#include "server/links/Outbox.h"
#include "server/match/Bot.h"

#include <map>
#include <ranges>

namespace Quarrow::Local {

using RealTime::RealTimePlayer;
using RealTime::ServerEventType;
using RealTime::ServerMessage;

/// What a seat has when a person plays there.
struct Person {
    std::string name; // as the player knows it; the others may see another one
    std::optional<LinkId> link{};
    Ticks lostAt{};       // when the link was lost
    bool hasLeft = false; // for good
    bool canWinPrizes = false;

    std::int32_t lastInput = 0; // the payload id
    Ticks steppedAt{};          // when the last new step of the game came in
    Ticks scoresAt{};           // when the scores are to be sent next
    std::optional<ServerEventType> verdict{};
    std::optional<RealTime::VantorSessionResultEventPayload> result{};
    bool isRanked = false;   // whether the result is on its way to the disk
    bool isReported = false; // whether it is stored, or has been given up

    std::vector<ServerMessage> ownNews{}; // for this person alone
    // How many news there were at the last sign of life but one, and at the last one. The client has heard the first.
    std::size_t newsHeard = 0, newsSent = 0, ownNewsHeard = 0, ownNewsSent = 0;
};

struct Seat {
    RealTimePlayer player; // as the others see it; the battle position is the number of the seat
    std::string clientId;  // of the game in the replay service, and the secret of a person's ticket
    std::optional<Person> person{};
    std::unique_ptr<Bot> bot{}; // if there is no person

    // How far the game is known.
    std::int32_t step = 0, score = 0;
    bool isOut = false;
    bool hasSurvived = false; // the last gate of a cup

    bool IsOver() const { return isOut || hasSurvived; }
    bool IsPerson() const { return person.has_value(); }
};

class Room {
public:
    static constexpr int capacity = 100;

    explicit Room(Outbox& outbox) : outbox(outbox) {}

    auto Seats() { return seats | std::views::values; }
    auto Seats() const { return seats | std::views::values; }
    /// The seats with a person.
    auto Persons() { return Seats() | std::views::filter(&Seat::IsPerson); }
    auto Persons() const { return Seats() | std::views::filter(&Seat::IsPerson); }
    /// The first person for whom the condition holds, or null.
    template <class Condition>
    Seat* FindPerson(Condition holds) {
        for (Seat& seat : Persons())
            if (holds(seat))
                return &seat;
        return nullptr;
    }
    Seat* Find(LinkId link) {
        return FindPerson([link](const Seat& seat) { return seat.person->link == link; });
    }
    bool IsFull() const { return seats.size() == capacity; }
    /// How many aren't out.
    std::int32_t PlayersLeft() const;

    /// Takes the first free seat, and tells the others. A player whose name is taken gets another one in their eyes.
    Seat& Add(RealTimePlayer player, std::string clientId, std::optional<Person> person);
    /// Frees the seat, and tells the others.
    void Remove(const Seat& seat);

    /// Tells everybody but the player itself. The type is one of those with a player and the number of players.
    void Announce(ServerEventType type, const RealTimePlayer& player);
    /// Tells one player something that is repeated if the link is lost.
    void Tell(Seat& seat, ServerMessage message) const;
    /// Repeats the news that the player may have missed while the link was lost.
    void RepeatNews(const Seat& seat) const;
    /// Notes that the player's link works.
    void NoteSignOfLife(Person& person) const;

    /// Does nothing when the player has no link.
    void Send(const Seat& seat, ServerMessage message) const;
    /// Sends everybody what `write` makes for them. Those who would read the same share a message.
    void SendAll(const std::function<ServerMessage(const Seat& reader)>& write,
                 const std::string& exceptPlayer = {}) const;
    /// All players by the numbers of their seats.
    VEXA::Map<std::int8_t, RealTimePlayer> PlayersFor(const Seat& reader) const;
    /// The player under the name that the reader knows.
    RealTimePlayer PlayerFor(const Seat& reader, RealTimePlayer player) const;

private:
    struct News {
        ServerEventType type;
        RealTimePlayer player;
        std::int32_t playersLeft;
    };

    std::string UniqueName(const std::string& name) const;
    void DropOldNews();
    ServerMessage MessageFor(const Seat& reader, const News& one) const;

    Outbox& outbox;
    std::map<std::int16_t, Seat> seats;
    std::vector<News> news;
};

} // namespace Quarrow::Local
