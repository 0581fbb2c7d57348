#include "server/cup/CupGame.h"

#include "config/DateTimes.h"

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;
using Config::PrizeDraw;
using Config::PrizeDrawType;

namespace {
/// Of the bots, so many give up in each gate. Few others fail before the last one, and a show needs some who do.
constexpr std::int32_t givingUpInHundred = 6;
} // namespace

ZentidePushStatsRequest StatsOf(const Room& room, const Cup& cup) {
    ZentidePushStatsRequest stats(cup.event.zentideEventId, cup.gameSessionId, {}, {});
    for (const Seat& seat : room.Seats()) {
        stats.totalPlayers.push_back(seat.player.playerID);
        if (!seat.isOut)
            stats.currentPlayers.emplace_back(seat.player.playerID, seat.score);
    }
    return stats;
}

CupGame::CupGame(Room& room, ReplayService& replays, const MatchSettings& settings, const CupSettings& cupSettings,
                 Cup ownCup, Rules ownRules)
    : Contest(room, replays, settings, ownRules.stepsPerSecond, countdown),
      cupSettings(cupSettings),
      cup(std::move(ownCup)),
      rules(ownRules),
      random(rules.seed),
      pool(cup.event.zentideEventId, {}) {
    if (const Config::PrizeDrawSet* set = cup.config->prizeDrawSets.Find(cup.event.prizeDrawSetId))
        for (const std::string& id : set->prizes)
            if (const PrizeDraw* draw = cup.config->prizeDraws.Find(id))
                draws.push_back(draw);
    for (const Seat& seat : room.Seats())
        Watch(seat);
    cupSettings.cups.Start(cup.gameSessionId);
    room.SendAll([this](const Seat& reader) { return CountdownFor(reader); });
}

void CupGame::Watch(const Seat& seat) {
    Gates& own = gates[seat.clientId];
    Engine::DravixEngineObservables& bus = replays.EngineOf(seat.clientId).Observables();
    bus.OnStartGate.Add(&own, [this, &own, bot = seat.bot.get()](int gate, auto&&...) {
        own.reached = gate;
        if (bot && random.Next(0, 100) < givingUpInHundred)
            bot->GiveUp();
    });
    bus.OnFinishGate.Add(&own, [&own](int gate, int count, auto, int, bool willBlockOut) {
        own.isBlockedOut = willBlockOut;
        own.survived = willBlockOut ? own.survived : gate;
        own.isThrough = own.survived == count;
    });
}

/// The engine goes on after a gate that blocks the player out, and after the last one. The player's game doesn't.
void CupGame::Followed(Seat& seat) {
    const Gates& own = gates.at(seat.clientId);
    if (seat.person)
        AwardDraws(seat);
    if (own.isBlockedOut)
        return TakeOut(seat);
    if (!own.isThrough)
        return;
    seat.hasSurvived = true;
    if (seat.bot)
        EndGame(seat);
}

// The prizes

void CupGame::AwardDraws(Seat& seat) {
    for (const PrizeDraw* draw : draws)
        if ((draw->type == PrizeDrawType::Points && seat.score >= draw->value)
            || (draw->type == PrizeDrawType::Round && gates.at(seat.clientId).survived >= draw->value))
            Award(seat, *draw);
}

void CupGame::AwardDrawsOfWinners(const Cups::Rows& ranking) {
    std::int32_t passedOver = 0;
    for (const Cups::Row& row : ranking) {
        const std::string& playerId = row.player->gamerId;
        Seat* const seat = room.FindPerson([&](const Seat& one) { return one.player.playerID == playerId; });
        if (!row.winner.value())
            return;
        passedOver += !row.eligible.value();
        if (!seat || !row.eligible.value())
            continue;
        for (const PrizeDraw* draw : draws) {
            if (draw->type == PrizeDrawType::Winner && row.position < draw->maxWinners)
                Award(*seat, *draw);
            // Clients find out themselves about those for the top of the leaderboard, by this rule.
            if (draw->type == PrizeDrawType::Top && row.position - passedOver < draw->value)
                Note(playerId, *draw);
        }
    }
}

void CupGame::Award(Seat& seat, const PrizeDraw& draw) {
    if (!seat.person->canWinPrizes || !Note(seat.player.playerID, draw))
        return;
    ServerMessage message(ServerEventType::PrizeDrawAchieved, {});
    message.prizeDrawAchievedPayload = PrizeDrawAchievedPayload(draw.prizeDrawId);
    room.Tell(seat, std::move(message));
}

bool CupGame::Note(const std::string& playerId, const PrizeDraw& draw) {
    const bool isNew = drawn[draw.prizeDrawId].insert(playerId).second;
    if (isNew)
        pool.prizeDrawNotifications[draw.prizeDrawId].push_back(playerId);
    return isNew;
}

void CupGame::HandOutPrizes() {
    if (pool.prizeDrawNotifications.empty())
        return;
    storing.Add([&store = cupSettings.handOutPrizes, cup = cup, won = pool] { store(cup, won); });
    pool.prizeDrawNotifications = {};
}

// The end

void CupGame::Judge() {
    HandOutPrizes();
    for (Seat& seat : room.Persons())
        if (seat.isOut)
            Decide(seat, ServerEventType::YouLost);
    if (std::ranges::all_of(room.Seats(), &Seat::IsOver))
        Finish();
    if (settings.elapsed() >= nextStats) {
        nextStats = settings.elapsed() + 1s;
        cupSettings.cups.PushStats(StatsOf(room, cup));
    }
}

UpdatePlayerResultRequest CupGame::Results() const {
    UpdatePlayerResultRequest results(cup.gameSessionId, Config::GameMode::Zentide, startTime,
                                      std::string(Engine::DravixEngine::Hash), {});
    for (const Seat& seat : room.Seats()) // The statistics of bots are gone with their games.
        results.updatePlayerResultPayloads.emplace_back(seat.player.playerID, "").updatePlayerResultZentidePayload =
            UpdatePlayerResultZentidePayload(
                cup.event.zentideEventId, seat.hasSurvived, seat.step, gates.at(seat.clientId).reached, seat.score,
                seat.person ? replays.StatisticsOf(seat.clientId) : Profile::DravixStats());
    return results;
}

void CupGame::Finish() {
    isDecided = true;
    const UpdatePlayerResultRequest results = Results();
    const Cups::Rows ranking = cupSettings.cups.Close(results);
    AwardDrawsOfWinners(ranking);
    HandOutPrizes();
    for (Seat& seat : room.Persons())
        Decide(seat, ServerEventType::YouWin);

    storing.Add([&store = cupSettings.storeResults, cup = cup, results, ranking] { store(cup, results, ranking); });
    UpdateGameResultRequest game(cup.gameSessionId, Config::GameMode::Zentide, rules.seed, startTime,
                                 Config::FromDateTime(settings.now()));
    game.zentideEventID = cup.event.zentideEventId;
    storing.Add([&store = settings.storeGameResult, game] { store(game); });
}

} // namespace Quarrow::Local
