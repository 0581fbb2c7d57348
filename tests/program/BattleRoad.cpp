// A whole battle as a player sees it, against the server's bots and over real sockets.
#include "engine/driver/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "tests/support/game/GameTest.h"

#include <cstdlib>
#include <fstream>

namespace Quarrow::Testing {
namespace {

using namespace Vexa;

// Plays one battle with a scripted player and saves pictures along the way. It expects nothing of
// the outcome itself: the pictures and the printed texts of the last screen are for a reader.
class BattleRoad : public GameTest {
protected:
    void Shot(const std::string& file) { Screenshot().Save(file); }
};

TEST_F(BattleRoad, Draft) {
    StartAtHome();
    Play(3);
    Shot("/tmp/shots/home.png");
    Press("Battle");
    Play(1);
    Shot("/tmp/shots/loading.png");
    PlayUntilShown("UILobbyView");
    Play(5);
    Shot("/tmp/shots/lobby.png");
    PlayUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
    auto& engine = App().MinigameManager()->MainPlayerEngine();
    Engine::ScriptedPlayer player(engine);
    // At most 200 rounds of 60 frames. Both loops ask whether the battle still runs, so its end
    // stops them within a frame.
    for (int second = 0; second < 200 && App().MinigameManager()->IsPlayerPlaying(); ++second) {
        for (int frame = 0; frame < 60 && App().MinigameManager()->IsPlayerPlaying(); ++frame) {
            // Frames 0, 12, 24, 36 and 48 act, which makes five inputs a round.
            if (frame % 12 == 0)
                player.Act();
            Frame();
        }
        // Rounds 10, 40, 70 and so on to 190.
        if (second % 30 == 10)
            Shot("/tmp/shots/battle" + std::to_string(second) + ".png");
    }
    Play(8);
    Shot("/tmp/shots/end.png");
    for (const std::string& text : Texts())
        std::printf("%s\n", text.c_str());
}

} // namespace
} // namespace Quarrow::Testing
