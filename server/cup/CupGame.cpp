#include "server/cup/CupGame.h"

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;

ZentidePushStatsRequest StatsOf(const Room& room, const Cup& cup) {
    ZentidePushStatsRequest stats(cup.event.zentideEventId, cup.gameSessionId, {}, {});
    for (const Seat& seat : room.Seats()) {
        stats.totalPlayers.push_back(seat.player.playerID);
        if (!seat.isOut)
            stats.currentPlayers.emplace_back(seat.player.playerID, seat.score);
    }
    return stats;
}

CupGame::CupGame(Room& room, ReplayService& replays, const BattleSettings& settings, Cup ownCup, Game ownGame)
    : Contest(room, replays, settings, ownGame.stepsPerSecond, countdown),
      cup(std::move(ownCup)),
      game(std::move(ownGame)) {
    for (const Seat& seat : room.Seats()) {
        Gates& own = gates[seat.clientId];
        replays.EngineOf(seat.clientId)
            .Observables()
            .OnFinishGate.Add(&own, [&own](int gate, int count, auto, int, bool willBlockOut) {
                own.isBlockedOut = willBlockOut;
                own.survived = willBlockOut ? own.survived : gate;
                own.isThrough = own.survived == count;
            });
    }
    room.SendAll([this](const Seat& reader) { return CountdownFor(reader); });
}

void CupGame::Brief(const Seat& seat) const {
    if (!HasStarted())
        room.Send(seat, CountdownFor(seat));
    if (seat.person->verdict)
        room.Send(seat, {*seat.person->verdict, {}});
}

void CupGame::Tick() {
    if (isOver)
        return DropBot();
    PlayBots();
    TakeOutTheLate();
    Judge();
    if (settings.elapsed() >= nextStats) {
        nextStats = settings.elapsed() + 1s;
        settings.pushStats(StatsOf(room, cup), /*isLobby*/ false);
    }
}

/// The engine goes on after a gate that blocks the player out, and after the last one. The player's game doesn't.
void CupGame::Followed(Seat& seat) {
    const Gates& own = gates[seat.clientId];
    if (seat.person)
        AwardDraws(seat);
    if (own.isBlockedOut)
        return TakeOut(seat);
    if (!own.isThrough || seat.hasSurvived)
        return;
    seat.hasSurvived = true;
    if (seat.bot)
        EndGame(seat);
}

// The prizes

void CupGame::AwardDraws(Seat& seat) {
    for (const std::string& id : game.config->prizeDrawSets.at(cup.event.prizeDrawSetId).prizes) {
        const Config::PrizeDraw& draw = game.config->prizeDraws.at(id);
        const bool isEarned =
            (draw.type == Config::PrizeDrawType::Points && seat.score >= draw.value)
            || (draw.type == Config::PrizeDrawType::Round && gates[seat.clientId].survived >= draw.value);
        if (isEarned)
            Award(seat, draw);
    }
}

void CupGame::Award(const Seat& seat, const Config::PrizeDraw& draw) {
    if (!seat.person->canWinPrizes || !drawn[draw.prizeDrawId].insert(seat.player.playerID).second)
        return;
    ServerMessage message(ServerEventType::PrizeDrawAchieved, {});
    message.prizeDrawAchievedPayload = PrizeDrawAchievedPayload(draw.prizeDrawId);
    room.Send(seat, std::move(message));
}

// The end

std::vector<Seat*> CupGame::Survivors() {
    std::vector<Seat*> survivors;
    for (Seat& seat : room.Seats())
        if (seat.hasSurvived)
            survivors.push_back(&seat);
    std::ranges::stable_sort(survivors, std::greater(), [](const Seat* seat) { return seat->score; });
    return survivors;
}

void CupGame::Judge() {
    for (Seat& seat : room.Persons())
        if (seat.isOut)
            Decide(seat, ServerEventType::YouLost);
    if (std::ranges::all_of(room.Seats(), &Seat::IsOver))
        Finish();
}

void CupGame::Finish() {
    std::vector<Cups::Row> rows;
    for (Seat* seat : Survivors()) {
        Cups::Row& row = rows.emplace_back(std::int32_t(rows.size()), Profile::SocialBasicInfo(), seat->score);
        row.player->gamerId = seat->player.playerID;
        row.lastStep = seat->step;
        row.lastTrialGate = gates[seat->clientId].survived;
        if (!seat->person)
            continue;
        for (const std::string& id : game.config->prizeDrawSets.at(cup.event.prizeDrawSetId).prizes) {
            const Config::PrizeDraw& draw = game.config->prizeDraws.at(id);
            if (draw.type == Config::PrizeDrawType::Winner && std::ssize(drawn[id]) < draw.maxWinners)
                Award(*seat, draw);
        }
        Decide(*seat, ServerEventType::YouWin);
    }
    settings.closeCup(cup, std::move(rows), drawn);
    isOver = true;
}

void CupGame::Decide(Seat& seat, ServerEventType verdict) const {
    if (seat.person->verdict)
        return;
    seat.person->verdict = verdict;
    room.Send(seat, {verdict, {}});
}

} // namespace Quarrow::Local
