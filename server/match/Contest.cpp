/*
 * Runs the games of a match against one clock, counted in steps from a common start. Inputs of
 * persons reach the replays through Play, while Tick moves the bots on; both end in Follow, which
 * copies step and score to the seat and takes out whoever's game is over. Once a derived class has
 * set isDecided, Tick only ends the remaining bots and goes on storing.
 */
#include "server/match/Contest.h"

#include "config/DateTimes.h"

namespace Quarrow::Local {

using namespace RealTime;
using namespace std::chrono_literals;

namespace {
constexpr std::int32_t botSteps = 30; // that a bot plays at a time
} // namespace

Contest::Contest(Room& room, ReplayService& replays, const MatchSettings& settings, std::int32_t stepsPerSecond,
                 std::chrono::milliseconds countdown)
    : room(room),
      replays(replays),
      settings(settings),
      start(settings.elapsed() + countdown),
      startTime(Config::FromDateTime(settings.now() + countdown)),
      storing(settings),
      stepsPerSecond(stepsPerSecond) {
    // Counts patience from the start, so that the countdown uses up none of it.
    for (Seat& seat : room.Persons())
        seat.person->steppedAt = start;
}

void Contest::Tick() {
    if (isDecided) {
        DropBot();
    } else {
        PlayBots();
        TakeOutTheLate();
        Judge();
    }
    storing.Tick();
}

std::int64_t Contest::Clock() const {
    // Negative during the countdown. At 60 steps per second, 2.5 s after the start is step 150;
    // multiplying first keeps the half second.
    return (settings.elapsed() - start).count() * stepsPerSecond / Ticks(1s).count();
}

bool Contest::HasBegun(const Seat& seat) const {
    return settings.elapsed() >= start && (seat.person->lastInput > 0 || seat.IsOver());
}

bool Contest::IsLeft() const {
    const Ticks latest = settings.elapsed() - patience;
    return std::ranges::all_of(room.Persons(), [&](const Seat& seat) {
        return !seat.person->link && (seat.person->hasLeft || seat.person->lostAt <= latest);
    });
}

ServerMessage Contest::CountdownFor(const Seat& reader) const {
    auto list = room.PlayersFor(reader);
    std::int32_t rank = 0;
    for (auto& [position, player] : list) {
        player.score = 0;
        player.rank = ++rank;
    }
    // Rounds up, so that a countdown still running never reads 0; after the start it stays at 0.
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(std::max(start - settings.elapsed(), Ticks(0)));
    ServerMessage message(ServerEventType::GameCountdown, {});
    message.gameCountdownEventPayload = GameCountdownEventPayload(std::int32_t(left.count()), std::move(list));
    return message;
}

void Contest::Brief(const Seat& seat) const {
    if (!HasBegun(seat))
        room.Send(seat, CountdownFor(seat));
    if (seat.person->verdict)
        room.Send(seat, {*seat.person->verdict, {}});
}

void Contest::Play(Seat& seat, const PlayEventPayload& input) {
    if (seat.IsOver() || seat.person->verdict)
        return;
    // A game may be two seconds ahead: at 60 steps per second and clock 600, step 720 passes and
    // 721 throws.
    if (input.step > Clock() + 2 * stepsPerSecond)
        throw ImpossibleInput("The game has not come to step " + std::to_string(input.step));
    VEXA::SessionManager::PlayerAction action;
    action.step = input.step;
    action.dravixEventType = input.dravixEventType;
    replays.ApplyMove(seat.clientId, {action});
    Follow(seat);
}

void Contest::PlayBots() {
    const std::int64_t clock = Clock();
    for (Seat& seat : room.Seats()) {
        // They take their turns one after the other, so that no tick has much to do.
        const std::int32_t lead = seat.player.battlePosition * botSteps / Room::capacity;
        // Catches up in blocks of 30 steps after a late tick. Follow may reset seat.bot, so it is
        // checked before each block.
        while (seat.bot && seat.step <= clock + lead) {
            seat.bot->PlayUntil(seat.step + botSteps);
            Follow(seat);
        }
    }
}

void Contest::Follow(Seat& seat) {
    const Engine::DravixEngine& engine = replays.EngineOf(seat.clientId);
    // Only a higher step counts as progress; inputs that stay at the same step don't extend
    // patience.
    if (seat.person && engine.Step() > seat.step)
        seat.person->steppedAt = settings.elapsed();
    seat.step = engine.Step();
    seat.score = engine.CurrentScore();
    const bool isGameOver = engine.IsGameOver();
    Followed(seat); // which may end the engine
    if (isGameOver)
        TakeOut(seat);
}

void Contest::EndGame(Seat& bot) {
    // The bot refers to the engine of this session, so it must go first.
    bot.bot.reset();
    replays.EndSession(bot.clientId);
}

void Contest::DropBot() {
    for (Seat& seat : room.Seats())
        if (seat.bot)
            return EndGame(seat);
}

void Contest::TakeOut(Seat& seat) {
    if (seat.IsOver() || (seat.person && seat.person->verdict))
        return;
    seat.isOut = true;
    room.Announce(ServerEventType::PlayerLost, seat.player);
    if (seat.bot)
        EndGame(seat);
}

void Contest::TakeOutTheLate() {
    const Ticks latest = settings.elapsed() - patience;
    // At 60 steps per second and clock 3000, whoever is below step 900 is out. In the first 35
    // seconds this is negative, so nobody lags yet.
    const std::int64_t leastStep = Clock() - mostLag.count() * stepsPerSecond;
    for (Seat& seat : room.Persons())
        if (seat.step < leastStep || seat.person->steppedAt <= latest
            || (!seat.person->link && seat.person->lostAt <= latest))
            TakeOut(seat);
}

void Contest::Decide(Seat& seat, ServerEventType verdict) const {
    if (seat.person->verdict)
        return;
    seat.person->verdict = verdict;
    room.Send(seat, {verdict, {}});
}

} // namespace Quarrow::Local
