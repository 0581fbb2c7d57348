#include "engine/ScriptedPlayer.h"
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa::Engine {
namespace {

TEST(AScriptedPlayer, LooksForAnotherPlaceWhenItsWayIsBlocked) {
    DravixData rules = DravixData::CreateDefault();
    for (TetrominoData& piece : rules.tetrominoSet.tetrominoDatas)
        piece.monominosPoints = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    Game game(std::move(rules));
    for (int square = 0; square < 7; ++square)
        game.Drop(+2);
    ScriptedPlayer player(game.engine);
    game.Drop(+2); // The tower in the columns 6 and 7 is now 16 rows high.
    player.Miss(+9);
    game.Advance(10 * game.engine.Data().fallSpeedPerLevel[0]); // The next square falls to the left of it.
    game.TakeEvents();

    while (player.NextInput())
        player.Act();
    EXPECT_EQ(game.TakeEvents({"OnHardDropTetromino"}),
              Lines{"720 OnHardDropTetromino 0.25 L(0,0)North 0,8 0,0 false"});
}

} // namespace
} // namespace Quarrow::Vexa::Engine
