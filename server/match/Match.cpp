/*
 * Seats persons and bots in a room, gives each seat a game in the replay service, and hands over
 * to a contest once there is one. Until then Tick drops persons who are away too long and runs the
 * subclass's lobby; afterwards it only ticks the contest. Receive turns a client's events into
 * moves for the contest, answers them with a receipt, and puts out a client whose input is
 * impossible. A seat and its game share the client id, and in the lobby both are made and removed
 * together.
 */
#include "server/match/Match.h"

#include "server/match/BotNames.h"

#include <cmath>
#include <numeric>

namespace Quarrow::Local {

using namespace RealTime;

namespace {

constexpr char configFilename[] = "config.bin";
/// The part of the lobby's time in which bots arrive.
constexpr double arrivalsShare = 0.9;
static_assert(BotNames.size() >= Room::capacity);

} // namespace

// Members are set up in the order of their declaration: random needs seed, and replays needs
// config. A parameter named `config` would hide the member, and replays would get a pointer that
// has been moved from.
Match::Match(std::string gameSessionId, std::shared_ptr<const Config::Data> ownConfig, std::string ruleSetId,
             const MatchSettings& settings, Outbox& outbox)
    : gameSessionId(std::move(gameSessionId)),
      ruleSetId(std::move(ruleSetId)),
      settings(settings),
      config(std::move(ownConfig)),
      seed(settings.seed()),
      random(seed),
      room(outbox),
      replays(config, configFilename, settings.now),
      outbox(outbox),
      bots(BotNames.size()) {
    std::iota(bots.begin(), bots.end(), 0);
}

bool Match::IsDeserted() const {
    return contest ? contest->IsOver() && contest->IsLeft() : room.Persons().empty();
}

void Match::Tick() {
    // A pause of the server itself must not count as silence of the clients, so this comes before
    // anybody is dropped.
    if (standstill.HasStoodStill(settings.elapsed()))
        ForgetSilence();
    if (contest)
        return contest->Tick();
    DropTheAbsent();
    TickLobby();
}

void Match::SetUpGame(const std::string& clientId) {
    replays.SetupSession(clientId, std::string(configFilename), ruleSetId, seed);
}

// Persons

bool Match::Join(LinkId link, const PlayerConnectEventPayload& ticket, const Matchmaker::PlayerData& data) {
    // A player who has searched again may have an older seat here, whose link is no longer of use.
    const auto isSame = [&](const Seat& seat) { return seat.player.playerID == ticket.playerID; };
    if (Seat* older = room.FindPerson(isSame)) {
        if (older->person->link)
            outbox.Close(*older->person->link);
        Leave(*older);
    }
    if (room.IsFull() && !RemoveBot())
        return false;

    // This throws if the rules can't be played, so it comes before the seat is added. Otherwise a
    // seat without a game would remain.
    SetUpGame(ticket.playerSessionID);
    if (settings.onReplay)
        settings.onReplay(ticket.playerID, replays.EngineOf(ticket.playerSessionID));
    RealTimePlayer player(ticket.playerID, 0);
    player.name = data.name;
    player.avatarID = data.avatarID;
    Person person{.name = data.name, .link = link, .canWinPrizes = data.shouldNotifyPrizeDraw};
    Seat& seat = room.Add(std::move(player), ticket.playerSessionID, std::move(person));

    ServerMessage welcome(ServerEventType::PlayerIsConnected, {});
    welcome.playerIsConnectedEventPayload = PlayerIsConnectedEventPayload(
        seed, Room::capacity, room.PlayersLeft(), room.PlayersFor(seat), seat.player.battlePosition);
    room.Send(seat, std::move(welcome));
    Joined(seat);
    return true;
}

void Match::Leave(Seat& seat) {
    seat.person->link.reset();
    seat.person->hasLeft = true;
    if (contest)
        return contest->TakeOut(seat);
    // Copied because Left needs the player after Remove has taken the seat away.
    const RealTimePlayer player = seat.player;
    replays.EndSession(seat.clientId);
    room.Remove(seat);
    Left(player);
}

void Match::ForgetSilence() {
    // A steppedAt ahead of the clock is kept: at 50 s, one of 53 s stays and lostAt becomes 53 s
    // too, while one of 20 s makes both 50 s.
    for (Seat& seat : room.Persons())
        seat.person->lostAt = seat.person->steppedAt = std::max(settings.elapsed(), seat.person->steppedAt);
}

void Match::DropTheAbsent() {
    const auto isGone = [&](const Seat& seat) {
        return !seat.person->link && seat.person->lostAt + Contest::patience <= settings.elapsed();
    };
    while (Seat* seat = room.FindPerson(isGone))
        Leave(*seat);
}

bool Match::HasSeat(const std::string& playerSessionId) const {
    return std::ranges::any_of(
        room.Persons(), [&](const Seat& seat) { return seat.clientId == playerSessionId && !seat.person->hasLeft; });
}

void Match::Reconnect(LinkId link, const std::string& playerSessionId) {
    // The result isn't checked, so the caller must know from HasSeat that this id has a seat.
    Seat& seat = *room.FindPerson([&](const Seat& one) { return one.clientId == playerSessionId; });
    if (seat.person->link)
        outbox.Close(*seat.person->link);
    seat.person->link = link;

    // A client that has missed the countdown gives up if its game has begun, but not before.
    ServerMessage welcome(ServerEventType::PlayerIsReconnected, {});
    welcome.playerIsReconnectedPayload = PlayerIsReconnectedPayload(contest && contest->HasBegun(seat));
    room.Send(seat, std::move(welcome));
    room.RepeatNews(seat);
    if (contest)
        contest->Brief(seat);
    else
        TellCountdown(seat);
}

void Match::Lose(LinkId link) {
    if (Seat* seat = room.Find(link)) {
        seat->person->link.reset();
        seat->person->lostAt = settings.elapsed();
    }
}

void Match::Receive(LinkId link, const ClientMessage& message) {
    Seat* const seat = room.Find(link);
    if (!seat) // a client that has left closes its link
        return outbox.Close(link);
    room.NoteSignOfLife(*seat->person);
    bool hasPlayed = false, hasPinged = false;
    try {
        for (const ClientMessagePayload& event : message.messages) {
            if (event.eventType == ClientEventType::LobbyDisconnect || event.eventType == ClientEventType::InGameExit)
                return Leave(*seat);
            hasPinged |= event.eventType == ClientEventType::Ping;
            if (event.eventType != ClientEventType::Play)
                continue;
            Take(*seat, event);
            hasPlayed = true;
        }
    } catch (const ImpossibleInput& fault) {
        outbox.Refuse(link, RealTimeErrorReason::Other, fault.what());
        return Leave(*seat);
    }
    if (hasPinged)
        room.Send(*seat, {ServerEventType::Pong, {}});
    // Inputs that Take has skipped get a receipt too. A client whose last receipt was lost would
    // otherwise not learn that they have arrived.
    if (hasPlayed) {
        ServerMessage receipt(ServerEventType::MessagePayloadAck, {});
        receipt.messagePayloadAckPayload = MessagePayloadAckPayload(seat->person->lastInput);
        room.Send(*seat, std::move(receipt));
    }
}

/// Takes only the next input. A client that comes back sends those again of which it has no receipt.
void Match::Take(Seat& seat, const ClientMessagePayload& input) {
    // With lastInput at 4, only 5 is taken; a repeated 4 and a 6 that comes too early are passed
    // over.
    if (input.payloadId != seat.person->lastInput + 1)
        return;
    if (!contest || !input.playEventPayload)
        throw ImpossibleInput("There is no game for this input");
    contest->Play(seat, *input.playEventPayload);
    ++seat.person->lastInput;
}

ServerMessage Match::LobbyCountdown(Ticks left) {
    // Rounded up, so that 0.2 ms left is told as 1 and not yet as 0. A time that has passed
    // becomes 0.
    const auto milliseconds = std::chrono::ceil<std::chrono::milliseconds>(left).count();
    ServerMessage message(ServerEventType::LobbyCountdown, {});
    message.lobbyCountdownEventPayload =
        LobbyCountdownEventPayload(std::int32_t(std::clamp<std::int64_t>(milliseconds, 0, INT32_MAX)));
    return message;
}

// Bots

void Match::InviteBots(Ticks lobbyTime) {
    // In most matches only an expert can beat the best bots. In some of them, others can win too.
    mostSkill = 1 - 0.7 * std::pow(random.Sample(), 2.5);
    // With a lobby of 10 s, each arrival falls within the first 9 s. The draws share one seeded
    // generator, so changing their order changes the match that a seed gives.
    for (int bot = 0; bot < std::min(settings.bots, Room::capacity); ++bot)
        botArrivals.push_back(std::chrono::duration_cast<Ticks>(arrivalsShare * random.Sample() * lobbyTime));
    std::ranges::sort(botArrivals, std::greater());
}

void Match::LetBotsIn(Ticks sinceOpening) {
    // An arrival that is due is used up even when the room is full; that bot doesn't come later.
    for (; !botArrivals.empty() && botArrivals.back() <= sinceOpening; botArrivals.pop_back())
        if (!room.IsFull())
            AddBot();
}

void Match::AddBot() {
    if (bots.empty())
        return;
    // Swapping the drawn number to the end makes it cheap to remove, and no number is drawn twice.
    std::swap(bots[std::size_t(random.Next(0, std::int32_t(bots.size())))], bots.back());
    const Profile::SocialBasicInfo card = BotCard(bots.back(), *config);
    bots.pop_back();
    RealTimePlayer player(card.gamerId, 0);
    player.name = card.name;
    player.avatarID = card.avatarID;
    // EngineOf throws for an unknown client, so the game must exist before the bot is made.
    SetUpGame(card.gamerId);
    room.Add(std::move(player), card.gamerId, {}).bot =
        std::make_unique<Bot>(replays.EngineOf(card.gamerId), random.Next(), mostSkill);
}

/// Removes the bot in the highest seat. Returns false when there is none.
bool Match::RemoveBot() {
    const Seat* last = nullptr;
    for (const Seat& seat : room.Seats())
        if (seat.bot)
            last = &seat;
    if (!last)
        return false;
    const std::string id = last->clientId;
    room.Remove(*last);
    replays.EndSession(id);
    return true;
}

} // namespace Quarrow::Local
