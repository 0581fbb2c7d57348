#include "server/cup/CupMatch.h"

namespace Quarrow::Local {

using namespace RealTime;

namespace {
/// The part of the lobby's time in which bots arrive.
constexpr double arrivalsShare = 0.9;
} // namespace

CupMatch::CupMatch(Cup ownCup, const BattleSettings& settings, Outbox& outbox)
    : Match(ownCup.gameSessionId, ownCup.event.dravixDataId, settings, outbox), cup(std::move(ownCup)) {
    const auto lobbyTime = cup.gameStarts - cup.lobbyOpens;
    for (int bot = 0; bot < std::min(settings.bots, Room::capacity); ++bot)
        botArrivals.push_back(cup.lobbyOpens
                              + std::chrono::duration_cast<Ticks>(arrivalsShare * random.Sample() * lobbyTime));
    std::ranges::sort(botArrivals, std::greater());
    LetBotsIn();
}

bool CupMatch::IsDeserted() const {
    return game ? game->IsOver() && game->IsLeft() : room.Persons().empty();
}

void CupMatch::Returned(Seat& seat) {
    if (game)
        game->Brief(seat);
}

void CupMatch::Left(Seat& seat) {
    if (game)
        game->TakeOut(seat);
    else
        Free(seat);
}

void CupMatch::Play(Seat& seat, const PlayEventPayload& input) {
    if (!game)
        throw ImpossibleInput("There is no game for this input");
    game->Play(seat, input);
}

void CupMatch::Tick() {
    if (game)
        return game->Tick();
    DropTheAbsent();
    LetBotsIn();
    PushLobbyStats();
    if (settings.serverTime() >= cup.gameStarts && !room.Persons().empty())
        game.emplace(room, replays, settings, cup,
                     CupGame::Game{seed, config->dravixDatas.at(ruleSetId).stepGranulation, config});
}

void CupMatch::LetBotsIn() {
    for (; !botArrivals.empty() && botArrivals.back() <= settings.serverTime(); botArrivals.pop_back())
        if (!room.IsFull())
            AddBot();
}

void CupMatch::PushLobbyStats() {
    if (settings.elapsed() < nextStats)
        return;
    nextStats = settings.elapsed() + std::chrono::seconds(1);
    settings.pushStats(StatsOf(room, cup), /*isLobby*/ true);
}

} // namespace Quarrow::Local
