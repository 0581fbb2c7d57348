#include "server/battle/BattleMatch.h"

namespace Quarrow::Local {

using namespace RealTime;

BattleMatch::BattleMatch(std::string gameSessionId, const BattleSettings& settings, Matchmaker& matchmaker,
                         Outbox& outbox)
    : Match(std::move(gameSessionId), settings.config(), settings.config()->settings->defaultDravixDataVantor, settings,
            outbox),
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
    if (!lobbyCloses)
        return;
    const Ticks left = *lobbyCloses - settings.elapsed();
    LetBotsIn(settings.lobbyTime - left);
    if (left > Ticks(0) || room.Persons().empty())
        return;
    matchmaker.CloseLobby(gameSessionId);
    battle.emplace(room, replays, settings,
                   Battle::Game{gameSessionId, seed, config->dravixDatas.at(ruleSetId).stepGranulation});
}

void BattleMatch::StartCountdown() {
    lobbyCloses = settings.elapsed() + settings.lobbyTime;
    InviteBots(settings.lobbyTime, /*mostSkill*/ 1);
    room.SendAll([this](const Seat&) { return Countdown(); });
}

} // namespace Quarrow::Local
