/*
 * Checks when the level rises, by steps or by cleared rows, and what a rise changes. Most tests
 * play a short script or a Game and compare the printed events, whose leading number is the step;
 * the last drives a LinesLevelController directly. The order of events matters here, since a level
 * change is told before the step or the cleared rows that brought it, but after the score of those
 * rows.
 */
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa::Engine {
namespace {

TEST(Level, RisesByStepsUpToTheHighest) {
    // With gravity off no piece lands, so the game lasts for all 20000 steps. Level 1 is told at
    // step 0, level 2 at 1200, level 3 at 2400, and no more levels than the table has speeds.
    const Lines levels = Play("steps 20000\n0 GravityOff", {"OnChangeLevel"});
    const std::vector<std::int32_t> fallSteps = DravixData().fallSpeedPerLevel;
    ASSERT_EQ(levels.size(), fallSteps.size());
    for (std::size_t i = 0; i < levels.size(); ++i)
        EXPECT_EQ(levels[i], std::to_string(1200 * i) + " OnChangeLevel " + std::to_string(i + 1) + " "
                                 + std::to_string(fallSteps[i]));
}

TEST(Level, IsToldBeforeTheStepThatBroughtIt) {
    Lines events = Play("steps 10\nset stepsPerLevel 10", {"OnAdvanceStep", "OnChangeLevel"});
    // Keeps the last two events, the only ones that concern the rise at step 10.
    events.erase(events.begin(), events.end() - 2);
    EXPECT_EQ(events, (Lines{"10 OnChangeLevel 2 47", "10 OnAdvanceStep 10"}));
}

TEST(Level, ChangesGravityWithTheNextPiece) {
    EXPECT_EQ(
        Play("seed 42\nsteps 230\nset stepsPerLevel 100 1000\nset fallSpeedPerLevel 60 10\n190 HardDrop",
             {"OnChangeLevel", "OnFallStep", "OnSpawnTetromino"}),
        (Lines{"0 OnChangeLevel 1 60", "1 OnSpawnTetromino S(4,18)North", "60 OnFallStep S(4,17)North",
               "100 OnChangeLevel 2 10", "120 OnFallStep S(4,16)North", "180 OnFallStep S(4,15)North",
               "205 OnSpawnTetromino J(4,18)North", "215 OnFallStep J(4,17)North", "225 OnFallStep J(4,16)North"}));
}

TEST(Level, RisesByRowsAndMultipliesPoints) {
    Game game(BarsOnly(ReadScript("rules lines\nset linesPerLevel 3 10\nset hardDropScore 0").rules));
    game.Advance(1);
    game.TakeEvents();
    // Pieces spawn at column 4, so shifts of -4 to 5 fill columns 0 to 9 in turn. With 15 steps a
    // piece, the tenth lands at 1 + 9 * 15 = 136 and the twentieth at 286, each clearing four
    // rows.
    for (int piece = 0; piece < 2 * GridWidth; ++piece)
        game.Drop(piece % GridWidth - 4);
    Lines events = game.TakeEvents({"OnChangeLevel", "OnClearLines", "OnUpdateScore"});
    // Cuts off the details of cleared rows. Where the text is not found, find gives the largest
    // size and the line stays whole.
    for (std::string& event : events)
        event.resize(std::min(event.size(), event.find(" 0.25")));
    // The first four rows bring level 2 but still score 800 at level 1; the next four score 1600.
    EXPECT_EQ(events, (Lines{"136 OnUpdateScore Dravix,800,0,2000,4,0,0,2800,2800",
                             "136 OnChangeLevel 2 47", // before others hear of the rows that brought it
                             "136 OnClearLines", "286 OnUpdateScore Dravix,1600,800,6400,4,0,0,8800,11600",
                             "286 OnClearLines"}));
}

TEST(Level, StartsItsCountAnew) {
    const std::vector<std::int32_t> rows{10, 20, 30}, fallSteps{60, 40};
    LinesLevelController controller(3, rows, fallSteps);
    std::string heard;
    controller.OnChangeLevel.Add([&](std::int32_t level) { heard += std::to_string(level); });
    const auto advance = [&](int units) {
        for (int i = 0; i < units; ++i)
            controller.Advance();
    };
    EXPECT_EQ(controller.Level(), 0);
    EXPECT_EQ(controller.GetFallStepsForCurrentLevel(), 60);
    // The second call is silent, as the first level has been told already.
    controller.CheckStartingLevel();
    controller.CheckStartingLevel();
    EXPECT_EQ(heard, "1");

    // Twelve units pass the first ten, and the two left over count towards the next twenty.
    // Changing the level by hand drops such a rest.
    advance(8 + 4);
    EXPECT_EQ(heard, "12");
    EXPECT_EQ(controller.ForNextLevel(), 20 - 2);
    controller.ChangeToLevel(1);
    EXPECT_EQ(controller.ForNextLevel(), 10);

    // A level may be forced above the highest, where the count leads nowhere.
    controller.ChangeToLevel(9);
    // Past the end of either list its last entry holds: 40 steps and 30 rows.
    EXPECT_EQ(controller.GetFallStepsForCurrentLevel(), 40);
    EXPECT_EQ(controller.ForNextLevel(), 30);
    advance(100);
    EXPECT_EQ(heard, "1219");
}

} // namespace
} // namespace Quarrow::Vexa::Engine
