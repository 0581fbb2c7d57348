// The whole road of a new player, with nothing but finger and keys.
#include "analytics/AnalyticsManager.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "protocol/profile.h"
#include "runtime/core/Screen.h"
#include "runtime/format/Format.h"
#include "runtime/stage/TemporaryFolder.h"
#include "tests/support/game/ScriptedGame.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa {
namespace {

using Engine::ScriptedPlayer;
using Testing::ScriptedGame;

// Handles turns clockwise, hard drops and moves. Any input other than the three named here is
// played as a move to the right, so a player that asks for more needs a new branch.
void MakeGesture(Testing::Finger& finger, Engine::DravixEventType input) {
    using enum Engine::DravixEventType;
    const Vector2 middle = Screen::Size() / 2.0f;
    // At a width of 480 this is 480 * 24 / 320 = 36 pixels. A drag of 1.5 cells is 54 pixels,
    // enough for one column and too short for two.
    const float cell = Screen::Size().x * 24 / 320;
    if (input == RotateClockwise)
        finger.Tap(middle + Vector2(2 * cell, 0));
    else if (input == HardDrop)
        finger.Flick(middle, {0, -4 * cell});
    else
        finger.Drag(middle, {(input == MoveLeft ? -1.5f : 1.5f) * cell, 0}, 0.05);
}

void PlayByFingerUntil(ScriptedGame& game, const ScriptedPlayer& player, const std::function<bool()>& condition) {
    // The player is asked anew at each check, so a gesture follows from the board as it is then.
    // The condition is tested after the gesture, which may have just fulfilled it.
    game.PlayUntil([&] {
        if (const auto input = player.NextInput())
            MakeGesture(game.finger, *input);
        return condition();
    });
}

// The whole text must match, not a part of it.
bool Shows(const ScriptedGame& game, const std::string& text) {
    return std::ranges::count(game.Texts(), text) > 0;
}

TEST(FirstGame, LeadsFromAFreshStartToAResultAndThePlayerIsRemembered) {
    const Testing::TemporaryFolder device;
    std::string gameId;
    int score = 0;
    {
        // Lives in a block of its own, so the first game is gone before the second starts on the
        // same folder, as when the app is closed and opened again.
        ScriptedGame game({480, 1038}, device.Path());
        game.Start();
        game.Press("Remind me");
        game.PlayUntilShown("UIAskForNameScreenView");
        game.keyboard.Type("Mirabel");
        game.keyboard.Press(Key::Enter);

        Engine::DravixEngine& engine = game.StartSolo();
        // Has to be read while the game runs, since the id is compared after a restart and is
        // emptied when a game is quit.
        gameId = App().Analytics()->InstanceId();
        ScriptedPlayer player(engine);
        PlayByFingerUntil(game, player, [] { return App().MinigameManager()->EventCounter()->Base().lineClearsCount; });
        // From here on the player stops trying to survive, so the game ends soon after its first
        // cleared line.
        player.givesUp = true;
        PlayByFingerUntil(game, player, [&] { return engine.IsGameOver(); });
        score = engine.CurrentScore();

        game.PlayUntilShown("UIMarathonBlockoutPopupView");
        game.PlayUntil([&] { return Shows(game, Format("{0:N0}", score)); }, 3);
        game.Play(1);
        game.Press("Done");
        game.Play(1);
        EXPECT_EQ(game.Views(), std::vector<std::string>{"UIGameSelectionView"});
        EXPECT_FALSE(App().MinigameManager()->MainPlayerHub());
        EXPECT_EQ(game.TakeErrors(), std::vector<std::string>());
    }

    ScriptedGame game({480, 1038}, device.Path());
    game.Start();
    EXPECT_EQ(game.Views(), std::vector<std::string>{"UIGameSelectionView"});
    EXPECT_TRUE(Shows(game, "Mirabel"));
    const Profile::AnalyticsInfo results = game.server.Player().analyticsInfo.value();
    // Keeps the comparison of scores below from passing with two zeros.
    EXPECT_GT(score, 100);
    EXPECT_EQ(results.soloGameCount, 1);
    EXPECT_EQ(results.previousSoloGameScore, score);
    EXPECT_EQ(results.previousSoloGameLevel, 1);
    EXPECT_EQ(results.previousSoloGameId, gameId);
    EXPECT_EQ(game.TakeErrors(), std::vector<std::string>());
}

} // namespace
} // namespace Quarrow::Vexa
