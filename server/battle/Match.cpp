/*
 * Leads a match from the lobby through its battle. Join and Leave fill and empty the room, and
 * StartCountdown sets when the lobby closes; Tick lets bots in, and creates the battle when the
 * time is up. Before that, a person who leaves loses the seat; afterwards the seat stays and the
 * battle takes the player out. Receive passes the inputs of a link on to the battle in their
 * order, and Reconnect gives a seat a new link.
 */
#include "server/battle/Match.h"

#include "server/battle/BotNames.h"

namespace Quarrow::Local {

using namespace RealTime;

namespace {

constexpr char configFilename[] = "config.bin";
/// The part of the lobby's time in which bots arrive.
constexpr double botsShare = 0.9;
// Each bot uses up a name for good, and a countdown with bots brings at most as many as the room
// holds.
static_assert(BotNames.size() >= Room::capacity);

} // namespace

Match::Match(std::string gameSessionId, const BattleSettings& settings, Matchmaker& matchmaker, Outbox& outbox)
    : gameSessionId(std::move(gameSessionId)),
      settings(settings),
      matchmaker(matchmaker),
      outbox(outbox),
      config(settings.config()),
      seed(settings.seed()),
      random(seed),
      room(outbox),
      replays(config, configFilename, settings.now),
      botNames(BotNames.begin(), BotNames.end()) {
    for (const auto& [id, avatar] : config->avatars)
        if (avatar.active)
            avatars.push_back(id);
}

bool Match::IsDeserted() const {
    // Before the battle, those who leave lose their seats, so an empty room is enough.
    if (!battle)
        return room.Persons().empty();
    const Ticks latest = settings.elapsed() - Battle::patience;
    // A running battle is never deserted. Once it is over, persons without a link count as gone if
    // they have left, or if they have been lost for the whole patience.
    return battle->IsOver() && std::ranges::all_of(room.Persons(), [&](const Seat& seat) {
               return !seat.person->link && (seat.person->hasLeft || seat.person->lostAt <= latest);
           });
}

// All players get the same seed, so they all play under the same conditions.
void Match::SetUpGame(const std::string& clientId) {
    replays.SetupSession(clientId, std::string(configFilename), config->settings->defaultDravixDataVantor, seed);
}

// Persons

bool Match::Join(LinkId link, const PlayerConnectEventPayload& ticket, const Matchmaker::PlayerData& data) {
    // A player who has searched again may have an older seat here, whose link is no longer of use.
    const auto isSame = [&](const Seat& seat) { return seat.player.playerID == ticket.playerID; };
    if (Seat* older = room.FindPerson(isSame)) {
        // The link is closed first, since Leave forgets it.
        if (older->person->link)
            outbox.Close(*older->person->link);
        Leave(*older);
    }
    // A bot gives up its seat for a person, so only a room full of persons turns someone away.
    if (room.IsFull() && !RemoveBot())
        return false;

    SetUpGame(ticket.playerSessionID);
    if (settings.onReplay)
        settings.onReplay(ticket.playerID, replays.EngineOf(ticket.playerSessionID));
    RealTimePlayer player(ticket.playerID, 0);
    player.name = data.name;
    player.avatarID = data.avatarID;
    const Seat& seat = room.Add(std::move(player), ticket.playerSessionID, Person{.name = data.name, .link = link});

    ServerMessage welcome(ServerEventType::PlayerIsConnected, {});
    welcome.playerIsConnectedEventPayload = PlayerIsConnectedEventPayload(
        seed, Room::capacity, room.PlayersLeft(), room.PlayersFor(seat), seat.player.battlePosition);
    room.Send(seat, std::move(welcome));

    // A newcomer to a running countdown is told alone, while StartCountdown tells everyone.
    if (lobbyCloses)
        room.Send(seat, Countdown());
    else if (settings.bots > 0 || room.PlayersLeft() > 1)
        StartCountdown();
    // Only persons count here, because bots would still make room.
    if (std::ranges::distance(room.Persons()) == Room::capacity)
        matchmaker.CloseLobby(gameSessionId);
    return true;
}

void Match::Leave(Seat& seat) {
    seat.person->link.reset();
    seat.person->hasLeft = true;
    if (battle)
        return battle->TakeOut(seat);

    // Copied because the seat is gone after the removal, while the announcement still needs the
    // player.
    const RealTimePlayer player = seat.player;
    replays.EndSession(seat.clientId);
    room.Remove(seat);
    if (lobbyCloses && settings.bots == 0 && room.PlayersLeft() < 2) {
        lobbyCloses.reset();
        room.Announce(ServerEventType::LobbyReset, player);
    }
}

// A person who has left a battle still has a seat in the room, but may not come back to it.
bool Match::HasSeat(const std::string& playerSessionId) const {
    return std::ranges::any_of(
        room.Persons(), [&](const Seat& seat) { return seat.clientId == playerSessionId && !seat.person->hasLeft; });
}

void Match::Reconnect(LinkId link, const std::string& playerSessionId) {
    // The seat must exist, as the pointer is used unchecked; HasSeat tells beforehand.
    Seat& seat = *room.FindPerson([&](const Seat& one) { return one.clientId == playerSessionId; });
    if (seat.person->link)
        outbox.Close(*seat.person->link);
    seat.person->link = link;

    // A client that has missed the countdown gives up if the game has started, but not before.
    ServerMessage welcome(ServerEventType::PlayerIsReconnected, {});
    welcome.playerIsReconnectedPayload = PlayerIsReconnectedPayload(battle && battle->HasStarted());
    room.Send(seat, std::move(welcome));
    room.RepeatNews(seat);
    if (battle)
        battle->Brief(seat);
    else if (lobbyCloses)
        room.Send(seat, Countdown());
}

void Match::Lose(LinkId link) {
    // A link that was replaced or whose player has left belongs to no seat, so its end changes
    // nothing. Reconnect can thus close the old link without marking the player as lost.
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
            // The rest of the message is dropped, and neither a pong nor a receipt follows.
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
    // The receipt is sent even if all inputs were repeats, so that the client learns which it need
    // not send again.
    if (hasPlayed) {
        ServerMessage receipt(ServerEventType::MessagePayloadAck, {});
        receipt.messagePayloadAckPayload = MessagePayloadAckPayload(seat->person->lastInput);
        room.Send(*seat, std::move(receipt));
    }
}

/// Takes only the next input. A client that comes back sends those again of which it has no receipt.
void Match::Take(Seat& seat, const ClientMessagePayload& input) {
    // After input 7 only 8 is taken. Repeats up to 7 and a 9 that comes too early are passed over
    // without an error.
    if (input.payloadId != seat.person->lastInput + 1)
        return;
    if (!battle || !input.playEventPayload)
        throw ImpossibleInput("There is no game for this input");
    battle->Play(seat, *input.playEventPayload);
    // Counted only after Play has accepted it, so an input that throws is never confirmed.
    ++seat.person->lastInput;
}

// The lobby

void Match::Tick() {
    if (battle)
        return battle->Tick();
    const Ticks now = settings.elapsed();
    const auto isGone = [&](const Seat& seat) {
        return !seat.person->link && seat.person->lostAt + Battle::patience <= now;
    };
    // Leave removes the seat, so the search starts anew each time.
    while (Seat* seat = room.FindPerson(isGone))
        Leave(*seat);
    // The list is sorted with the latest first, so the next arrival is at the back. One that finds
    // the room full is dropped, not put off.
    for (; !botArrivals.empty() && botArrivals.back() <= now; botArrivals.pop_back())
        if (!room.IsFull())
            AddBot();
    if (!lobbyCloses || *lobbyCloses > now || room.Persons().empty())
        return;
    matchmaker.CloseLobby(gameSessionId);
    const std::int32_t stepsPerSecond =
        config->dravixDatas.at(config->settings->defaultDravixDataVantor).stepGranulation;
    battle.emplace(room, replays, settings, Battle::Game{gameSessionId, seed, stepsPerSecond});
}

void Match::StartCountdown() {
    const Ticks now = settings.elapsed();
    lobbyCloses = now + settings.lobbyTime;
    // With a lobby of 20 s, a sample of 0.5 gives an arrival after 0.9 * 0.5 * 20 = 9 s. No bot
    // comes in the last tenth.
    for (int bot = 0; bot < std::min(settings.bots, Room::capacity); ++bot)
        botArrivals.push_back(now
                              + std::chrono::duration_cast<Ticks>(botsShare * random.Sample() * settings.lobbyTime));
    std::ranges::sort(botArrivals, std::greater());
    room.SendAll([this](const Seat&) { return Countdown(); });
}

ServerMessage Match::Countdown() const {
    // Rounded up, so that a client isn't told less than what is left: 1.2 ms become 2. This needs
    // a running countdown.
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(*lobbyCloses - settings.elapsed());
    ServerMessage message(ServerEventType::LobbyCountdown, {});
    message.lobbyCountdownEventPayload = LobbyCountdownEventPayload(std::int32_t(left.count()));
    return message;
}

void Match::AddBot() {
    const auto draw = [this](auto& list) {
        // The drawn entry is moved to the back, where a name can be popped cheaply. Avatars stay
        // in the list and may be drawn again. The list must not be empty.
        std::swap(list[std::size_t(random.Next(0, std::int32_t(list.size())))], list.back());
        return std::string(list.back());
    };
    // The number of names left serves as the id. It shrinks with each bot, so no two are alike:
    // with 40 names, bot-40 is followed by bot-39.
    RealTimePlayer player("bot-" + std::to_string(botNames.size()), 0);
    player.name = draw(botNames) + " (bot)";
    botNames.pop_back();
    player.avatarID = avatars.empty() ? "" : draw(avatars);

    const std::string id = player.playerID;
    // The session has to exist before the bot asks for its engine.
    SetUpGame(id);
    room.Add(std::move(player), id, {}).bot = std::make_unique<Bot>(replays.EngineOf(id), random.Next());
}

/// Removes the bot in the highest seat. Returns false when there is none.
bool Match::RemoveBot() {
    const Seat* last = nullptr;
    for (const Seat& seat : room.Seats())
        if (seat.bot)
            last = &seat;
    if (!last)
        return false;
    // The id is copied because the seat goes away. The bot refers to the engine of its session, so
    // it is removed before the session ends.
    const std::string id = last->clientId;
    room.Remove(*last);
    replays.EndSession(id);
    return true;
}

} // namespace Quarrow::Local
