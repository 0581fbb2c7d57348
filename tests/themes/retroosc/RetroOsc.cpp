// The beam and the screen of the RetroOsc theme.
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/scene/Resources.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/retroosc/RetroOscBeam.h"
#include "themes/retroosc/RetroOscBoardObject.h"

namespace Quarrow::Vexa {
namespace {

// The flashes are tested on a small board built by MakeBoard, with curves of known height and
// length. The cells, the effects and the wave are tested on the whole theme.
class RetroOscThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/retroosc/theme";
    static constexpr Color rest{0.33f, 0.33f, 0.33f, 1};

    static Color ColorOf(const Engine::Monomino& cell) {
        return ViewOf(cell)->Object().GetComponent<SpriteRenderer>()->color;
    }

    /// The curves tell how dark the screen gets in each flash, and for how long.
    Ref<SceneObject> MakeBoard(const std::string& dropCurve, const std::string& levelCurve) {
        const Ref<SceneObject> board = Make("<Object><RetroOscBoardObject screen='#Screen' caseSprites='#Case' "
                                            "glowColor='sun' screenHighlight='#Highlight' hardDropFlashCurve='"
                                            + dropCurve + "' levelUpFlashCurve='" + levelCurve
                                            + "'/> <Object name='Screen'><SpriteRenderer/></Object>"
                                              "<Object name='Case'><SpriteRenderer/></Object>"
                                              "<Object name='Highlight'><ParticleSystem/></Object></Object>");
        // No ThemedBoard is there to set this board up, so the test does it before the first
        // flash.
        board->GetComponent<Theme::RetroOscBoardObject>()->Initialize();
        return board;
    }
    // How bright the screen is: 1 at rest, and less by the height of the curve during a flash, so
    // 0.25 on the curve gives 0.75 here.
    static float Shade(const SceneObject& board) {
        return board.Find("Screen")->GetComponent<SpriteRenderer>()->color.g;
    }
    static float Glow(const SceneObject& board) { return board.Find("Case")->GetComponent<SpriteRenderer>()->color.a; }
};

TEST_F(RetroOscThemeTest, ANewLevelFlashesInPlaceOfADropAndADropNeverInPlaceOfALevel) {
    // Both curves are flat and last one second, so the shade alone tells which flash is running:
    // 0.75 for a drop, 0.25 for a level.
    const Ref<SceneObject> object = MakeBoard("0 .25, 1 .25", "0 .75, 1 .75");
    const auto board = object->GetComponent<Theme::RetroOscBoardObject>();
    EXPECT_EQ(Shade(*object), 1);
    EXPECT_EQ(Glow(*object), 0);

    board->OnHardDrop();
    EXPECT_EQ(Shade(*object), 0.75f);
    EXPECT_EQ(Glow(*object), 0.75f);
    PlayEighths(4);
    // Counted in eighths from the first drop, this level begins at 4 and would end at 12. The drop
    // at 5 changes nothing, and the shade at 10 is still that of the level. The second level
    // begins at 10 and ends at 18, so the drop at 15 is ignored as well, and at 19 the screen is
    // back at rest.
    board->OnLevelUp();
    PlayEighths(1);
    board->OnHardDrop();
    PlayEighths(5); // the first drop's flash would be over
    EXPECT_EQ(Shade(*object), 0.25f);
    board->OnLevelUp();
    PlayEighths(5); // and so would be the first level's
    board->OnHardDrop();
    EXPECT_EQ(Shade(*object), 0.25f);
    PlayEighths(4);
    EXPECT_EQ(Shade(*object), 1);
    // The case keeps the last value of the level's flash, 1 - 0.75, while the screen returns to 1.
    EXPECT_EQ(Glow(*object), 0.25f);
    // With no level flash under way, a drop flashes again.
    board->OnHardDrop();
    EXPECT_EQ(Shade(*object), 0.75f);
}

TEST_F(RetroOscThemeTest, AFlashWithoutLengthDoesNotBlockLaterOnes) {
    // The curve for levels has a single point at time 0, so its flash is over as soon as it
    // begins. If it still counted as running, the drop below would be ignored.
    const Ref<SceneObject> object = MakeBoard("0 .25, 1 .25", "0 .75");
    const auto board = object->GetComponent<Theme::RetroOscBoardObject>();
    board->OnLevelUp();
    EXPECT_EQ(Shade(*object), 1);
    board->OnHardDrop();
    EXPECT_EQ(Shade(*object), 0.75f);
}

TEST_F(RetroOscThemeTest, CellsBlinkCloseAndJumpButNeverSlide) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::block));
    // The second block in column 0 lies on the first, so one cell is in the row to be cleared and
    // the other two rows above it. Column 8 stays open until the last drop.
    board.Drop({0, 0, 2, 4, 6});
    const Engine::Monomino &cleared = board.CellAt(0, 0), &falling = board.CellAt(0, 2);
    // After five eighths of a second the cell is in the dark part of its blink, and after seven it
    // has its resting colour.
    PlayEighths(5);
    EXPECT_EQ(ColorOf(falling).a, 0);
    PlayEighths(2);
    EXPECT_EQ(ColorOf(falling), rest);

    board.Drop({8});
    Frame(0);
    PlayEighths(3);
    // The cell closes sideways: it is half as wide after three eighths, and as high as before.
    EXPECT_NEAR(ViewOf(cleared)->Object().Scale().x, 0.5f, 0.01f);
    EXPECT_EQ(ViewOf(cleared)->Object().Scale().y, 1);
    PlayEighths(4);
    // Seven eighths after the drop the cell is still at its old height, and two eighths later it
    // is two rows lower.
    EXPECT_EQ(ViewOf(falling)->Object().Position().y, 2);
    PlayEighths(2);
    EXPECT_EQ(ViewOf(falling)->Object().Position().y, 0);
    PlayEighths(2);
    EXPECT_TRUE(ViewOf(cleared)); // it stays for half a second longer than the clear
    PlayEighths(2);
    EXPECT_FALSE(ViewOf(cleared));
}

TEST_F(RetroOscThemeTest, FourRowsLightTheScreenAndAreWrittenInTheirMiddle) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::bar));
    const auto highlight = board.Find("Highlight")->GetComponent<ParticleSystem>();
    // Nine bars leave column 9 open, so no row is full and the highlight must stay off.
    board.Drop({0, 1, 2, 3, 4, 5, 6, 7, 8});
    Frame();
    EXPECT_FALSE(highlight->IsAlive());
    board.Drop({9});
    Frame();
    EXPECT_TRUE(highlight->IsAlive());
    // Kept in a variable because the search below compares iterators, which must come from the
    // same list.
    const auto effects = Taken<ParticleSystem>();
    const auto words =
        std::ranges::find(effects, "RetroOscFourRows", [](const auto& effect) { return effect->Object().Name(); });
    // Must hold before the iterator is followed on the next line.
    ASSERT_NE(words, effects.end());
    EXPECT_TRUE(Testing::Near((*words)->Object().Position(), Vector3(4.5f, 1.5f, -0.5f)));
}

TEST_F(RetroOscThemeTest, TheWaveSwellsWhenItIsStruckAndCalmsDown) {
    const ThemedBoard board(path, ThemedBoard::Rules());
    const Ref<SceneObject> wave = board.Find("Wave");
    // The highest vertex of the wave's mesh. It starts from 0, so a wave wholly below the middle
    // line would count as 0.
    const auto height = [&] {
        float highest = 0;
        for (const Vertex& vertex : wave->GetComponent<MeshRenderer>()->OwnMesh().vertices)
            highest = std::max(highest, vertex.position.y);
        return highest;
    };
    // Five seconds let the wave settle. It must then have some height of its own, as the later
    // checks are multiples of it.
    PlayEighths(40);
    const float calm = height();
    EXPECT_GT(calm, 0.5f);
    wave->GetComponent<Theme::RetroOscBeam>()->Burst();
    Frame(0.0001); // too short for the beam to draw anything
    EXPECT_EQ(board.Find("Spot")->LocalPosition().x, wave->GetComponent<MeshRenderer>()->mesh->vertices[0].position.x);
    PlayEighths(4);
    EXPECT_GT(height(), 1.5f * calm);
    PlayEighths(60);
    // Within 30 percent of the earlier height, since the wave keeps moving and doesn't return to
    // exactly the same shape.
    EXPECT_NEAR(height(), calm, 0.3f * calm);
}

} // namespace
} // namespace Quarrow::Vexa
