#include "engine/DravixEngine.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "runtime/device/Lifecycle.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

struct Minimising : Testing::GameTest {
    /// Plays on for a while, and returns how many sprites were rendered meanwhile.
    std::int64_t SpritesRenderedIn(int seconds) {
        std::int64_t rendered = 0;
        for (int frame = 0; frame < 60 * seconds; ++frame) {
            if (frame % 6 == 0 && App().MinigameManager()->IsPlayerPlaying())
                player->Act();
            rendered += DrawnFrame().renderedSprites;
        }
        return rendered;
    }

    std::optional<Engine::ScriptedPlayer> player;
};

/// It frees the assets that nobody uses, but a game needs its own at once.
TEST_F(Minimising, DoesntCostTheGameItsSprites) {
    OpenWindow();
    player.emplace(StartSolo());
    EXPECT_GT(SpritesRenderedIn(2), 0);

    Lifecycle::Report(Lifecycle::Change::Pause);
    Lifecycle::Report(Lifecycle::Change::LowMemory);
    SpritesRenderedIn(1);
    Lifecycle::Report(Lifecycle::Change::Resume);
    SpritesRenderedIn(1); // those of the popup
    Press("Resume");
    EXPECT_EQ(SpritesRenderedIn(8), 0);
}

} // namespace
} // namespace Quarrow::Vexa
