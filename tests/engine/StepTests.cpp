/*
 * Checks how the engine moves from step to step: what the first step does, when calls are refused,
 * what remains after the game or an exception, and that equal seeds and inputs give equal games.
 * While a step or an input is processed, further calls only raise OnProcessingLockNotification;
 * OnEndProcessing comes when the engine takes calls again. The BattleEngine tests then check how
 * several engines are stepped together and how the container behaves when a handler throws or
 * drops it.
 */
#include "engine/BattleEngine.h"
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

#include <random>
#include <stdexcept>

namespace Quarrow::Vexa::Engine {
namespace {

std::shared_ptr<const DravixData> DefaultRules() {
    return std::make_shared<const DravixData>();
}

/// Drops pieces on top of each other until the game is over.
void EndGame(DravixEngine& engine) {
    // The end is looked for only after both calls. If the step ends the game, one more HardDrop
    // follows and is refused, which gives the last OnGameOverStateNotification that
    // DoesNothingAfterTheEndOfTheGame expects.
    while (!engine.IsGameOver()) {
        engine.AdvanceStep();
        engine.ApplyEvent(DravixEventType::HardDrop);
    }
}

TEST(Step, BeginsTheGameWithTheFirst) {
    Game game;
    game.Apply({DravixEventType::MoveLeft, DravixEventType::SoftDropStart});
    EXPECT_EQ(game.TakeEvents(), Lines()) << "inputs before the first step are ignored";
    EXPECT_EQ(game.engine.CurrentPhase(), DravixPhaseLabel::Empty);

    game.Advance(1);
    // The level is announced before the step is counted and so bears the number 0. Three pieces
    // are queued, the first is taken out, and a fourth fills the preview up to three again.
    EXPECT_EQ(game.TakeEvents(),
              (Lines{"0 OnChangeLevel 1 60", "1 OnQueue S(0,0)North", "1 OnQueue J(0,0)North", "1 OnQueue T(0,0)North",
                     "1 OnDequeue S(0,0)North", "1 OnQueue I(0,0)North",
                     "1 OnQueueUpdate J(0,0)North;T(0,0)North;I(0,0)North", "1 OnSpawnTetromino S(4,18)North",
                     "1 OnUpdateTetromino S(4,18)North", "1 OnAdvanceStep 1", "1 OnEndProcessing"}));
    // Steps 2 to 59 raise just OnAdvanceStep and OnEndProcessing, two events each.
    game.Advance(58);
    EXPECT_EQ(game.TakeEvents().size(), 2u * 58) << "gravity waits for step 60";
}

TEST(Step, RefusesStepsAndInputsOutOfAHandler) {
    Game game;
    // Each handler makes two calls, and each call gives one notification in place of an effect.
    // That the piece goes one column to the right and the step stays at 2 shows that nothing was
    // put off until later either.
    game.engine.Observables().OnAdvanceStep.Add([&](std::int32_t) {
        game.engine.AdvanceStep();
        game.engine.ApplyEvent(DravixEventType::MoveLeft);
    });
    game.engine.Observables().OnMoveRightTetromino.Add([&](Tetromino&) {
        game.engine.AdvanceStep();
        game.engine.GoVantor();
    });
    game.Advance(1);
    game.TakeEvents();
    game.Advance(1);
    game.Apply({DravixEventType::MoveRight});
    EXPECT_EQ(game.TakeEvents(),
              (Lines{"2 OnAdvanceStep 2", "2 OnProcessingLockNotification", "2 OnProcessingLockNotification",
                     "2 OnEndProcessing", "2 OnUpdateTetromino S(5,18)North", "2 OnMoveRightTetromino S(5,18)North",
                     "2 OnProcessingLockNotification", "2 OnProcessingLockNotification",
                     "2 OnApplyDravixEvent MoveRight,2", "2 OnEndProcessing"}));
    EXPECT_EQ(game.engine.Step(), 2);
}

TEST(Step, TakesInputsAgainWithItsLastEvent) {
    Game game;
    game.engine.Observables().OnEndProcessing.Add([&] {
        // This check ends the recursion: the hard drop raises OnEndProcessing itself, and by then
        // the piece is locked and the phase is no longer Falling.
        if (game.engine.CurrentPhase() == DravixPhaseLabel::Falling)
            game.engine.ApplyEvent(DravixEventType::HardDrop);
    });
    game.Advance(1);
    EXPECT_EQ(
        game.TakeEvents({"OnLockTetromino", "OnApplyDravixEvent"}),
        (Lines{"1 OnLockTetromino 0.25 S(4,0)North 4,0:S;3,0:S;4,1:S;5,1:S false", "1 OnApplyDravixEvent HardDrop,1"}));
}

TEST(Step, DoesNothingAfterTheEndOfTheGame) {
    Game game;
    EndGame(game.engine);
    const std::int32_t last = game.engine.Step();
    const std::string step = std::to_string(last);
    Lines events = game.TakeEvents({"OnGameOver", "OnAdvanceStep", "OnEndProcessing", "OnGameOverStateNotification"});
    // Only the last four events matter here; the steps before them raised the same kinds of
    // events.
    events.erase(events.begin(), events.end() - 4);
    EXPECT_EQ(events, (Lines{step + " OnGameOver BlockOut", step + " OnAdvanceStep " + step, step + " OnEndProcessing",
                             step + " OnGameOverStateNotification"}))
        << "the step that ends the game is completed, and the input after it refused";

    game.Advance(2);
    EXPECT_EQ(game.TakeEvents(), Lines(2, step + " OnGameOverStateNotification"));
    EXPECT_EQ(game.engine.Step(), last);
}

TEST(Step, StaysLockedAfterAnExceptionWithoutSafeMode) {
    Game game(DravixData::CreateDefault(), 42, DravixEngineOptions::None);
    game.engine.Observables().OnMoveLeftTetromino.Add([](Tetromino&) { throw std::runtime_error("fault"); });
    game.Advance(1);
    EXPECT_THROW(game.Apply({DravixEventType::MoveLeft}), std::runtime_error);
    game.TakeEvents();
    // The exception left the engine in the middle of its processing, so this step and the next
    // input are both turned away, and the step number stays 1.
    game.Advance(1);
    game.Apply({DravixEventType::MoveRight});
    EXPECT_EQ(game.TakeEvents(), Lines(2, "1 OnProcessingLockNotification"));
}

TEST(Step, NeedsAKnownLevelMode) {
    DravixData rules;
    rules.levelMode = static_cast<LevelMode>(2);
    EXPECT_THROW(Game{rules}, DravixEngineException);
}

/// Plays random inputs and gives everything that was heard of the game.
std::string PlayAtRandom(std::int32_t seed, std::uint32_t inputSeed) {
    std::ostringstream heard;
    const auto rules = std::make_shared<const DravixData>(ReadScript("rules gated\n"
                                                                     "set fallSpeedPerLevel 8 5 3 2 1\n"
                                                                     "set transitionDuration 20\n"
                                                                     "set fallingTetrominoAction MoveToQueue")
                                                              .rules);
    DravixEngine engine(rules, seed);
    EventPrinter printer(engine, heard, {.full = true});
    // The standard fixes the numbers of mt19937 for a seed. They are used directly, as the results
    // of the library's distributions may differ between implementations.
    std::mt19937 random(inputSeed);
    for (int step = 0; step < 4000 && !engine.IsGameOver(); ++step) {
        engine.AdvanceStep();
        // About one step in four gets an input. The remainder is taken before the shift, so the
        // input is one of the eight single bits from 1 to 128.
        if (random() % 4 == 0)
            engine.ApplyEvent(static_cast<DravixEventType>(1 << random() % 8));
    }
    printer.PrintEndState();
    return heard.str();
}

TEST(Step, GoesTheSameWayForTheSameSeedAndInputs) {
    for (std::int32_t seed = 1; seed <= 5; ++seed) {
        const std::string heard = PlayAtRandom(seed, 1);
        // Compared inside EXPECT_TRUE, so that a failure prints the seed and not two very long
        // texts. The two checks below make sure that both seeds matter at all.
        EXPECT_TRUE(heard == PlayAtRandom(seed, 1)) << seed;
        EXPECT_FALSE(heard == PlayAtRandom(seed + 1, 1)) << seed;
        EXPECT_FALSE(heard == PlayAtRandom(seed, 2)) << seed;
    }
}

TEST(BattleEngine, StepsEveryPlayerWhoseGameGoesOn) {
    BattleEngine battle(3, 42, DefaultRules(), DravixEngineOptions::SafeMode);
    std::string dealt, applied;
    // The handlers keep references to dealt and to the players, so both must outlive the games.
    // PrettyPosition counts from one: player 0 writes 1.
    for (const DravixPlayer& player : battle.Players())
        player.Engine().Observables().OnSpawnTetromino.Add(
            [&](Tetromino& piece) { dealt += std::to_string(player.PrettyPosition()) + NameOf(piece.Letter()) + " "; });
    battle.OnApplyDravixEvent.Add([&](const DravixEvent& dravixEvent) { applied += ToString(dravixEvent); });
    battle.AdvanceStep();
    EXPECT_EQ(dealt, "1S 2S 3S ") << "all are dealt the same pieces";

    battle.ApplyEventToPlayer(1, DravixEventType::MoveRight);
    EXPECT_EQ(applied, "") << "the container tells of the local player alone";
    battle.ApplyEventToPlayer(0, DravixEventType::MoveLeft);
    EXPECT_EQ(applied, "MoveLeft (1)");

    // This steps the engine of player 1 alone, far beyond the battle's own count. The battle's
    // next step has to leave it at its last number while the others go on to 2.
    EndGame(battle.GetPlayer(1).Engine());
    const std::int32_t last = battle.GetPlayer(1).Engine().Step();
    battle.AdvanceStep();
    EXPECT_EQ(battle.Step(), 2);
    EXPECT_EQ(battle.CurrentPlayer().Engine().Step(), 2);
    EXPECT_EQ(battle.GetPlayer(1).Engine().Step(), last);

    EndGame(battle.GetPlayer(0).Engine());
    EndGame(battle.GetPlayer(2).Engine());
    battle.AdvanceStep();
    EXPECT_EQ(battle.Step(), 2) << "nobody was left to advance";
}

TEST(BattleEngine, LetsAnExceptionOutAndCountsNoStep) {
    BattleEngine battle(3, 42, DefaultRules(), DravixEngineOptions::None);
    battle.GetPlayer(1).Engine().Observables().OnAdvanceStep.Add(
        [](std::int32_t) { throw std::runtime_error("fault"); });
    EXPECT_THROW(battle.AdvanceStep(), std::runtime_error);
    EXPECT_EQ(battle.Step(), 0);
    // Players are stepped in order: the first had finished its step, the second threw, and the
    // third wasn't reached. The battle counts a step only after the whole round.
    EXPECT_EQ(battle.GetPlayer(0).Engine().Step(), 1);
    EXPECT_EQ(battle.GetPlayer(2).Engine().Step(), 0);
}

TEST(BattleEngine, NeedsPlayers) {
    // Written out with try, because EXPECT_THROW would check the type of the exception but not its
    // text.
    try {
        BattleEngine battle(0, 42, DefaultRules(), DravixEngineOptions::None);
        ADD_FAILURE() << "no exception";
    } catch (const DravixEngineException& exception) {
        EXPECT_STREQ(exception.what(), "The player grid must contain at least one player.");
    }
    const BattleEngine battle(2, 42, DefaultRules(), DravixEngineOptions::None);
    EXPECT_ANY_THROW(battle.GetPlayer(-1));
    EXPECT_ANY_THROW(battle.GetPlayer(2));
}

TEST(BattleEngine, MayBeDroppedByAHandler) {
    std::shared_ptr<BattleEngine> battle;
    std::string heard;
    // Makes a new battle and takes one step, so that a piece is there to move. The pointer it
    // returns is good only as long as that battle lives, so each round has to fetch a new one.
    const auto create = [&] {
        battle = std::make_shared<BattleEngine>(2, 42, DefaultRules(), DravixEngineOptions::SafeMode);
        battle->AdvanceStep();
        heard.clear();
        return &battle->CurrentPlayer().Engine().Observables();
    };
    // Gives up the only shared_ptr that the test holds, in the middle of a call on that battle.
    // The battle must therefore stay alive until the call is over, or "end" would not be heard.
    // The parameter pack lets one lambda serve events with different arguments.
    const auto drop = [&](auto&&...) { battle.reset(); };
    const auto hearEnd = [&](DravixEngineObservables* events) { events->OnEndProcessing.Add([&] { heard += "end"; }); };

    DravixEngineObservables* events = create();
    events->OnAdvanceStep.Add(drop);
    hearEnd(events);
    battle->AdvanceStep();
    EXPECT_EQ(heard, "end") << "the step was completed";

    events = create();
    events->OnMoveLeftTetromino.Add(drop);
    hearEnd(events);
    battle->ApplyEventToPlayer(0, DravixEventType::MoveLeft);
    EXPECT_EQ(heard, "end") << "the input was completed";

    events = create();
    // This time the drop hangs on the battle's own event and not on one of the player's engine.
    battle->OnApplyDravixEvent.Add(drop);
    hearEnd(events);
    battle->ApplyEventToPlayer(0, DravixEventType::MoveLeft);
    EXPECT_EQ(heard, "end");
}

} // namespace
} // namespace Quarrow::Vexa::Engine
