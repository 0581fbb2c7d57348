/*
 * Runs the lobby and hands its room to a Battle. A countdown starts once two players are there, or
 * with the first if bots may come, and lobbyCloses is set while it runs. When the time is up,
 * TickLobby closes the lobby and creates the contest.
 */
#include "server/battle/BattleMatch.h"

#include "server/battle/Battle.h"

namespace Quarrow::Local {

BattleMatch::BattleMatch(std::string gameSessionId, std::shared_ptr<const Config::Data> config,
                         const MatchSettings& settings, Matchmaker& matchmaker, Outbox& outbox)
    : Match(std::move(gameSessionId), config, config->settings->defaultDravixDataVantor, settings, outbox),
      matchmaker(matchmaker) {}

void BattleMatch::TickLobby() {
    if (!lobbyCloses)
        return;
    const Ticks left = *lobbyCloses - settings.elapsed();
    // This is the time already gone: with 10 s in all and 4 s left, it is 6 s.
    LetBotsIn(settings.lobbyTime - left);
    // Without persons the lobby stays open past its time, so no battle starts for bots alone.
    if (left > Ticks(0) || room.Persons().empty())
        return;
    matchmaker.CloseLobby(gameSessionId);
    const Battle::Game game{gameSessionId, seed, config->dravixDatas.at(ruleSetId).stepGranulation};
    contest = std::make_unique<Battle>(room, replays, settings, game);
}

void BattleMatch::Joined(Seat& seat) {
    if (lobbyCloses)
        TellCountdown(seat);
    else if (settings.bots > 0 || room.PlayersLeft() > 1)
        StartCountdown();
    if (std::ranges::distance(room.Persons()) == Room::capacity)
        matchmaker.CloseLobby(gameSessionId);
}

void BattleMatch::Left(const RealTimePlayer& player) {
    if (!lobbyCloses || settings.bots > 0 || room.PlayersLeft() > 1)
        return;
    lobbyCloses.reset();
    room.Announce(ServerEventType::LobbyReset, player);
}

void BattleMatch::TellCountdown(const Seat& seat) const {
    if (lobbyCloses)
        room.Send(seat, LobbyCountdown(*lobbyCloses - settings.elapsed()));
}

void BattleMatch::StartCountdown() {
    lobbyCloses = settings.elapsed() + settings.lobbyTime;
    InviteBots(settings.lobbyTime);
    for (const Seat& seat : room.Persons())
        TellCountdown(seat);
}

} // namespace Quarrow::Local
