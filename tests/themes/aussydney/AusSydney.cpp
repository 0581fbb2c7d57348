// The lights of the AusSydney theme.
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/aussydney/AusSydneyBoardObject.h"
#include "themes/aussydney/AusSydneySpotlights.h"

namespace Quarrow::Vexa {
namespace {

class AusSydneyThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/aussydney/theme";

    static int Lights(const ThemedBoard& board, std::string_view effect) {
        return board.Find(effect)->GetComponent<ParticleSystem>()->LiveCount();
    }
    static std::string_view State(const ThemedBoard& board, std::string_view group) {
        return board.Find(group)->GetComponent<Animator>()->State();
    }
    static float Opacity(const Engine::Monomino& cell) {
        return ViewOf(cell)->Object().GetComponent<SpriteRenderer>()->color.a;
    }
};

TEST_F(AusSydneyThemeTest, PixelsRiseFromEveryRowAndFourRowsLightTheBridge) {
    const ThemedBoard two(path, ThemedBoard::Rules(ThemedBoard::block));
    EXPECT_EQ(Lights(two, "Pixels"), 0);
    // Five blocks side by side clear two rows. At 12 pixels a row that makes 24, and the four rows
    // of the bars below make 48.
    two.Drop({0, 2, 4, 6, 8});
    Frame();
    EXPECT_EQ(Lights(two, "Pixels"), 24);
    EXPECT_EQ(Lights(two, "Traffic"), 0);
    EXPECT_EQ(State(two, "Streaks"), "Idle");

    const ThemedBoard four(path, ThemedBoard::Rules(ThemedBoard::bar));
    four.Drop({0, 1, 2, 3, 4, 5, 6, 7, 8, 9});
    Frame();
    EXPECT_EQ(Lights(four, "Pixels"), 48);
    EXPECT_GT(Lights(four, "Traffic"), 0);
    EXPECT_EQ(State(four, "Streaks"), "Race");
    EXPECT_EQ(State(four, "Lamps"), "Idle");
}

TEST_F(AusSydneyThemeTest, ANewLevelRunsAlongTheLamps) {
    Engine::DravixData rules = ThemedBoard::Rules();
    // The first level ends after 100 steps, between the 90 and the 110 reached here. The second is
    // long enough that no other change of level can interfere.
    rules.stepsPerLevel = {100, 100000};
    const ThemedBoard board(path, rules);
    board.Advance(90);
    Frame();
    EXPECT_EQ(State(board, "Lamps"), "Idle");
    board.Advance(20);
    Frame();
    // No row was cleared, so these pixels come from the new level alone.
    EXPECT_EQ(Lights(board, "Pixels"), 33);
    EXPECT_EQ(State(board, "Lamps"), "Run");
}

TEST_F(AusSydneyThemeTest, TheStackGoesOutAboveTheGapAndComesOnBelow) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({0, 0, 2, 4, 6});
    PlayEighths(10);
    // Both cells are looked up before the clear, since the upper one sinks two rows and is itself
    // at (0, 0) afterwards.
    const Engine::Monomino &cleared = board.CellAt(0, 0), &falling = board.CellAt(0, 2);
    board.Drop({8});
    // A frame of no length lets the clear take effect before the time of the animation is counted.
    Frame(0);
    PlayEighths(3);
    EXPECT_LT(Opacity(cleared), 0.2f);
    // After three eighths of a second the cleared cell has nearly faded, while the one above still
    // waits in its old row at full opacity.
    EXPECT_EQ(ViewOf(falling)->Object().Position().y, 2);
    EXPECT_EQ(Opacity(falling), 1);
    PlayEighths(2);
    EXPECT_FALSE(ViewOf(cleared));
    // Two eighths later the upper cell is already in its new row but still fading in, so it is
    // never seen sliding down.
    EXPECT_EQ(ViewOf(falling)->Object().Position().y, 0);
    EXPECT_LT(Opacity(falling), 1);
    PlayEighths(4);
    EXPECT_EQ(Opacity(falling), 1);
}

TEST_F(AusSydneyThemeTest, ASearchlightSweepsAroundItsPlace) {
    const auto angles = [this](const std::string& speed) {
        // The child starts at 30 degrees, and the sweep must reach 10 degrees to either side of
        // that, which gives 20 and 40.
        const Ref<SceneObject> lights =
            Make("<Object><AusSydneySpotlights spotlightSpeed='" + speed + "'/> <Object rotation='30'/></Object>");
        std::vector<float> seen;
        // Eighty frames of an eighth make ten seconds, enough for the light to reach both ends of
        // its sweep.
        for (int i = 0; i < 80; ++i) {
            Frame(eighth);
            seen.push_back(ToDegrees(lights->Children().at(0)->Rotation()).z);
        }
        return std::ranges::minmax(seen);
    };
    const auto [left, right] = angles("1");
    EXPECT_NEAR(left, 20, 0.1);
    EXPECT_NEAR(right, 40, 0.1);
    // At speed zero the smallest and the largest angle coincide, so the light stands still.
    const auto [from, to] = angles("0");
    EXPECT_NEAR(from, to, 0.001);
}

} // namespace
} // namespace Quarrow::Vexa
