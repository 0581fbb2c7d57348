/*
 * Runs a cup's game on top of Contest. Engine events, caught by the handlers from Watch, record
 * gates and arrivals at prizes; Followed turns the gate flags into the state of the seat; Judge
 * then settles prizes, gives verdicts and finishes once all seats are over. Replays may lag behind
 * one another, so an arrival stays unsettled until no slower replay can change its outcome. Prizes
 * are told before verdicts, and a person who is out waits for the verdict while a prize is open.
 */
#include "server/cup/CupGame.h"

#include "config/DateTimes.h"
#include "config/PrizeDraws.h"

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;
using Config::PrizeDraw;
using Config::PrizeDrawType;

namespace {
/// Of the bots, so many give up in each gate. Few others fail before the last one, and a show needs some who do.
constexpr std::int32_t givingUpInHundred = 6;
} // namespace

// Every seat counts in the total, but only those still in are listed with their scores. CupMatch
// uses this for the lobby too.
ZentidePushStatsRequest StatsOf(const Room& room, const Cup& cup) {
    ZentidePushStatsRequest stats(cup.event.zentideEventId, cup.gameSessionId, {}, {});
    for (const Seat& seat : room.Seats()) {
        stats.totalPlayers.push_back(seat.player.playerID);
        if (!seat.isOut)
            stats.currentPlayers.emplace_back(seat.player.playerID, seat.score);
    }
    return stats;
}

// The base is built before the members, so it takes the step rate from the parameter. The
// generator and the pool read rules and cup, which therefore must stay declared before them in the
// class.
CupGame::CupGame(Room& room, ReplayService& replays, const MatchSettings& settings, const CupSettings& cupSettings,
                 Cup ownCup, Rules ownRules)
    : Contest(room, replays, settings, ownRules.stepsPerSecond, countdown),
      cupSettings(cupSettings),
      cup(std::move(ownCup)),
      rules(ownRules),
      random(rules.seed),
      pool(cup.event.zentideEventId, {}) {
    // An unknown set or draw is skipped, which leaves fewer prizes or none. The stored pointers
    // reach into cup.config, so that must outlive them.
    if (const Config::PrizeDrawSet* set = cup.config->prizeDrawSets.Find(cup.event.prizeDrawSetId))
        for (const std::string& id : set->prizes)
            if (const PrizeDraw* draw = cup.config->prizeDraws.Find(id))
                prizes.push_back({draw});
    for (const Seat& seat : room.Seats())
        Watch(seat);
    cupSettings.cups.Start(cup.gameSessionId);
    room.SendAll([this](const Seat& reader) { return CountdownFor(reader); });
}

void CupGame::Watch(const Seat& seat) {
    // The handlers keep this reference. A std::map doesn't move its elements when others are
    // added, so it stays valid.
    Gates& own = gates[seat.clientId];
    Engine::DravixEngineObservables& bus = replays.EngineOf(seat.clientId).Observables();
    bus.OnStartGate.Add(&own, [this, &own, bot = seat.bot.get()](int gate, auto&&...) {
        own.reached = gate;
        // The generator is drawn from for bots alone, so a person's gates don't shift its
        // sequence.
        if (bot && random.Next(0, 100) < givingUpInHundred)
            bot->GiveUp();
    });
    bus.OnFinishGate.Add(&own, [this, &own, &seat](int gate, int count, auto, int, bool willBlockOut) {
        own.isBlockedOut = willBlockOut;
        // A gate that blocks the player out doesn't count as survived. Of 5 gates, a block at the
        // fifth leaves 4, so the player isn't through; without the block it is 5, and the player
        // is.
        own.survived = willBlockOut ? own.survived : gate;
        own.isThrough = own.survived == count;
        if (!willBlockOut)
            NoteArrival(seat, PrizeDrawType::Round, gate);
    });
    bus.OnUpdateScore.Add(&own, [this, &own, &seat](const Engine::ScoreEntry& entry) {
        // The engine keeps scoring after the player's game has ended, and those points must not
        // reach a prize.
        if (!own.isBlockedOut && !own.isThrough)
            NoteArrival(seat, PrizeDrawType::Points, entry.totalScore);
    });
}

/// The engine goes on after a gate that blocks the player out, and after the last one. The player's game doesn't.
void CupGame::Followed(Seat& seat) {
    const Gates& own = gates.at(seat.clientId);
    if (own.isBlockedOut)
        return TakeOut(seat);
    if (!own.isThrough)
        return;
    // A bot's game ends here, while a person's is only marked as survived.
    seat.hasSurvived = true;
    if (seat.bot)
        EndGame(seat);
}

// The prizes

void CupGame::NoteArrival(const Seat& seat, PrizeDrawType type, std::int32_t value) {
    if (!seat.person || !seat.person->canWinPrizes)
        return;
    const Engine::DravixEngine& engine = replays.EngineOf(seat.clientId);
    for (auto& [draw, arrivals] : prizes) {
        if (draw->type != type || value < draw->value)
            continue;
        // The first arrival fixes the step, and later calls find the same entry. Within that step
        // the score may still grow: arriving at step 900 with 1200 points and reaching 1500 in the
        // same step keeps 1500, but points from step 901 change nothing.
        Arrival& own = arrivals.try_emplace(seat.player.battlePosition, engine.Step(), 0).first->second;
        if (own.step == engine.Step())
            own.score = engine.CurrentScore();
    }
}

/// At the same step, the higher score counts more, and then the lower seat.
std::optional<bool> CupGame::IsAmongTheFirst(const Seat& seat, const Prize& prize) const {
    // Smaller tuples come first, hence the negated score. Someone who hasn't arrived gets the
    // largest step and sorts behind everyone who has.
    const auto orderOf = [&](const Seat& one) {
        const auto found = prize.arrivals.find(one.player.battlePosition);
        return found == prize.arrivals.end()
                   ? std::tuple(INT32_MAX, 0, one.player.battlePosition)
                   : std::tuple(found->second.step, -found->second.score, one.player.battlePosition);
    };
    const auto own = orderOf(seat);
    // More can happen in the step where a replay stands, and in those after it.
    const auto isOpen = [step = std::get<0>(own)](const Seat& one) { return !one.IsOver() && one.step <= step; };
    std::int32_t before = 0, maybeBefore = 0;
    for (const Seat& other : room.Persons()) {
        if (!other.person->canWinPrizes || &other == &seat)
            continue;
        const bool isBefore = orderOf(other) < own;
        before += isBefore;
        maybeBefore += !isBefore && isOpen(other);
    }
    // Counts even those who might still get ahead, so a yes is final. With 3 winners, one before
    // and one possibly before make 2, which wins; two before and one possibly before leave it
    // open.
    if (before + maybeBefore < prize.draw->maxWinners)
        return true;
    // A no also needs the person's own replay to have left the step of arrival, because a higher
    // score in that step could still move them forward.
    return before >= prize.draw->maxWinners && !isOpen(seat) ? std::optional(false) : std::nullopt;
}

void CupGame::AwardDraws() {
    for (Prize& prize : prizes)
        for (auto& [position, arrival] : prize.arrivals) {
            if (arrival.isSettled)
                continue;
            // NoteArrival admits persons only, so the position is looked up among them.
            Seat& seat = *room.FindPerson([&](const Seat& one) { return one.player.battlePosition == position; });
            const std::optional<bool> wins = IsAmongTheFirst(seat, prize);
            // Settled covers both outcomes, and such an arrival isn't examined again.
            arrival.isSettled = wins.has_value();
            if (wins == true)
                Award(seat, *prize.draw);
        }
}

bool CupGame::MayWinMore(const Seat& seat) const {
    return std::ranges::any_of(prizes, [&](const Prize& prize) {
        const auto own = prize.arrivals.find(seat.player.battlePosition);
        return own != prize.arrivals.end() && !own->second.isSettled;
    });
}

// Expects the winners at the front of the ranking, as it stops at the first row that isn't one.
// Positions are compared with "less than", so 3 winners means positions 0 to 2.
void CupGame::AwardDrawsOfWinners(const Cups::Rows& ranking) {
    std::int32_t passedOver = 0;
    for (const Cups::Row& row : ranking) {
        const std::string& playerId = row.player->gamerId;
        Seat* const seat = room.FindPerson([&](const Seat& one) { return one.player.playerID == playerId; });
        if (!row.winner.value())
            return;
        // Ineligible winners, bots among them, move those behind them up for the Top draws. If
        // position 1 is ineligible, position 3 counts as 2.
        passedOver += !row.eligible.value();
        if (!seat || !row.eligible.value())
            continue;
        for (const Prize& prize : prizes) {
            const PrizeDraw& draw = *prize.draw;
            if (draw.type == PrizeDrawType::Winner && row.position < draw.maxWinners)
                Award(*seat, draw);
            // Clients find out themselves about those for the top of the leaderboard, by this rule.
            if (draw.type == PrizeDrawType::Top && row.position - passedOver < Config::WinningPlaces(draw))
                Note(playerId, draw);
        }
    }
}

// Eligibility is checked before noting, so that nobody is stored for a prize they can't have. A
// draw already noted sends no second message.
void CupGame::Award(Seat& seat, const PrizeDraw& draw) {
    if (!seat.person->canWinPrizes || !Note(seat.player.playerID, draw))
        return;
    ServerMessage message(ServerEventType::PrizeDrawAchieved, {});
    message.prizeDrawAchievedPayload = PrizeDrawAchievedPayload(draw.prizeDrawId);
    room.Tell(seat, std::move(message));
}

bool CupGame::Note(const std::string& playerId, const PrizeDraw& draw) {
    // This record lasts for the whole game, while the pool is emptied at each handout. Without it,
    // a player could be stored twice for one draw.
    const bool isNew = drawn[draw.prizeDrawId].insert(playerId).second;
    if (isNew)
        pool.prizeDrawNotifications[draw.prizeDrawId].push_back(playerId);
    return isNew;
}

void CupGame::HandOutPrizes() {
    if (pool.prizeDrawNotifications.empty())
        return;
    // The task owns copies of the cup and the pool, so clearing the list below doesn't affect what
    // it stores.
    storing.Add([&store = cupSettings.handOutPrizes, cup = cup, won = pool] { store(cup, won); });
    pool.prizeDrawNotifications = {};
}

// The end

void CupGame::Judge() {
    // Draws are settled first, because the verdicts below depend on which arrivals remain open.
    AwardDraws();
    HandOutPrizes();
    for (Seat& seat : room.Persons())
        if (seat.isOut && !MayWinMore(seat)) // clients hear of no prize after the verdict
            Decide(seat, ServerEventType::YouLost);
    // With all seats over, no replay is open any more, so AwardDraws has just settled every
    // arrival and each person who is out has been given the verdict.
    if (std::ranges::all_of(room.Seats(), &Seat::IsOver))
        Finish();
    // Judge can run more often than statistics are wanted, so they go out at most once a second.
    // The limit starts at zero, which lets the first call push.
    if (settings.elapsed() >= nextStats) {
        nextStats = settings.elapsed() + 1s;
        cupSettings.cups.PushStats(StatsOf(room, cup));
    }
}

// The gate reported is the last one started, which may be one that the player didn't survive.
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
    // Closing the cup yields the ranking that the Winner and Top draws need, so it comes before
    // those awards.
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
