#include "server/battle/BattleMatch.h"

namespace Quarrow::Local {

using namespace RealTime;

namespace {
/// The part of the lobby's time in which bots arrive.
constexpr double botsShare = 0.9;
} // namespace

BattleMatch::BattleMatch(std::string gameSessionId, const BattleSettings& settings, Matchmaker& matchmaker,
                         Outbox& outbox)
    : Match(std::move(gameSessionId), settings.config()->settings->defaultDravixDataVantor, settings, outbox),
      matchmaker(matchmaker) {}

bool BattleMatch::IsDeserted() const {
    return battle ? battle->IsOver() && battle->IsLeft() : room.Persons().empty();
}

void BattleMatch::Joined(Seat& seat) {
    if (lobbyCloses)
        room.Send(seat, Countdown());
    else if (settings.bots > 0 || room.PlayersLeft() > 1)
        StartCountdown();
    if (std::ranges::distance(room.Persons()) == Room::capacity)
        matchmaker.CloseLobby(gameSessionId);
}

void BattleMatch::Returned(Seat& seat) {
    if (battle)
        battle->Brief(seat);
    else if (lobbyCloses)
        room.Send(seat, Countdown());
}

void BattleMatch::Left(Seat& seat) {
    if (battle)
        return battle->TakeOut(seat);
    const RealTimePlayer player = seat.player;
    Free(seat);
    if (lobbyCloses && settings.bots == 0 && room.PlayersLeft() < 2) {
        lobbyCloses.reset();
        room.Announce(ServerEventType::LobbyReset, player);
    }
}

void BattleMatch::Play(Seat& seat, const PlayEventPayload& input) {
    if (!battle)
        throw ImpossibleInput("There is no game for this input");
    battle->Play(seat, input);
}

void BattleMatch::Tick() {
    if (battle)
        return battle->Tick();
    DropTheAbsent();
    const Ticks now = settings.elapsed();
    for (; !botArrivals.empty() && botArrivals.back() <= now; botArrivals.pop_back())
        if (!room.IsFull())
            AddBot();
    if (!lobbyCloses || *lobbyCloses > now || room.Persons().empty())
        return;
    matchmaker.CloseLobby(gameSessionId);
    battle.emplace(room, replays, settings,
                   Battle::Game{gameSessionId, seed, config->dravixDatas.at(ruleSetId).stepGranulation});
}

void BattleMatch::StartCountdown() {
    const Ticks now = settings.elapsed();
    lobbyCloses = now + settings.lobbyTime;
    for (int bot = 0; bot < std::min(settings.bots, Room::capacity); ++bot)
        botArrivals.push_back(now
                              + std::chrono::duration_cast<Ticks>(botsShare * random.Sample() * settings.lobbyTime));
    std::ranges::sort(botArrivals, std::greater());
    room.SendAll([this](const Seat&) { return Countdown(); });
}

ServerMessage BattleMatch::Countdown() const {
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(*lobbyCloses - settings.elapsed());
    ServerMessage message(ServerEventType::LobbyCountdown, {});
    message.lobbyCountdownEventPayload = LobbyCountdownEventPayload(std::int32_t(left.count()));
    return message;
}

} // namespace Quarrow::Local
