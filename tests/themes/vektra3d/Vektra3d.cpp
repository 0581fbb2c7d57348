// The glow and the tints of the Vektra3d theme.
#include "app/log/L.h"
#include "game/input/GestureController.h"
#include "protocol/config.h"
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/motion/Animator.h"
#include "tests/themes/framework/ThemedBoard.h"
#include "themes/vektra3d/GridVertexPaint.h"
#include "themes/vektra3d/VektraBoardObject.h"

namespace Quarrow::Vexa::Theme {
namespace {

using Engine::Point2Int;

// Each entry pairs a grid point with a vertex and holds their distance divided by the radius: 0 on
// the point itself, 1 at the very edge, which still counts. The vertex at 0.5 is no grid point,
// but is 0.5 / 2 = 0.25 away from point 0. The one at (3, 1) is 1.41 / 2 = 0.71 away from (2, 0),
// and too far from (1, 0) to be listed there.
TEST(GridBakeTest, HoldsTheVerticesWithinTheRadiusOfEachGridPoint) {
    const auto vertex = [](float x, float y) { return Vertex{{x, y, 5}, {}, {}, {}}; };
    // The first vertex is near enough to 0 to be a grid point.
    const Mesh mesh{{vertex(0.004f, 0), vertex(0.5f, 0), vertex(1, 0), vertex(2, 0), vertex(3, 1)}, {}};
    std::vector<std::tuple<float, int, float>> entries;
    // Rounded to hundredths, as the vertex at 0.004 would otherwise give 0.998 where 1 is
    // expected.
    for (const auto& [key, data] : GridVertexPaint::BakeVerticesData(mesh, 2).verticesData)
        entries.emplace_back(key.x, data.index, std::round(data.colorIntensity * 100) / 100);
    const std::vector<std::tuple<float, int, float>> expected{{0, 0, 0.0f},  {0, 1, 0.25f}, {0, 2, 0.5f}, {0, 3, 1.0f},
                                                              {1, 0, 0.5f},  {1, 1, 0.25f}, {1, 2, 0.0f}, {1, 3, 0.5f},
                                                              {2, 0, 1.0f},  {2, 1, 0.75f}, {2, 2, 0.5f}, {2, 3, 0.0f},
                                                              {2, 4, 0.71f}, {3, 3, 0.71f}, {3, 4, 0.0f}};
    EXPECT_EQ(entries, expected);
}

// Tests the paint on a bare grid, without a theme or a game. Ten by twenty cells have 11 by 21
// corners, stored row by row from the bottom, so the vertex at (x, y) has the index y * 11 + x.
class GridGlowTest : public Testing::StageTest {
protected:
    /// From 0 at rest to 1 in full glow.
    float Glow(int x, int y) { return 1 - mesh->OwnMesh().vertices.at(std::size_t(y * 11 + x)).color.r; }
    // One sign for each of the 21 rows of corners, with the bottom row first. Only full glow gives
    // a '#', so a corner that has begun to fade reads as '.'.
    std::string LitRows(int column) {
        std::string rows;
        for (int y = 0; y <= 20; ++y)
            rows += Glow(column, y) == 1 ? '#' : '.';
        return rows;
    }

    // Must stay above the two members below, which are initialised from it.
    const Ref<SceneObject> object =
        Make("<Object> <MeshRenderer> <mesh area='0 0 10 20' cells='10 20'/> </MeshRenderer>"
             "<GridVertexPaint/> </Object>");
    const Ref<MeshRenderer> mesh = object->GetComponent<MeshRenderer>();
    const Ref<GridVertexPaint> paint = object->GetComponent<GridVertexPaint>();
};

TEST_F(GridGlowTest, ShinesAroundTheCornersOfACellAndFadesWithinASecond) {
    // The second cell lies above the top row of the grid, and must be passed over without harm.
    Engine::Monomino cell({3, 5}, Engine::TetrominoLetter::T), outside({9, 25}, Engine::TetrominoLetter::T);
    paint->UpdateBoardMinos(std::array{&cell, &outside});
    Play(1);
    // The cell at (3, 5) has its corners at 3 to 4 and 5 to 6, which glow fully. Corners one step
    // further get half, and those two steps away nothing.
    for (const auto& [x, y, glow] :
         {std::tuple(3, 5, 1.0f), {4, 6, 1}, {5, 5, 0.5f}, {3, 7, 0.5f}, {6, 5, 0}, {0, 0, 0}})
        EXPECT_FLOAT_EQ(Glow(x, y), glow) << x << ' ' << y;

    // With no cells left, the glow falls by 1 in a second. After half a second the corner that was
    // at 1 is at 0.5, and the one that was at 0.5 is already dark.
    paint->UpdateBoardMinos({});
    Play(0.5);
    EXPECT_NEAR(Glow(3, 5), 0.5, 0.05);
    EXPECT_NEAR(Glow(5, 5), 0, 0.05);
    Play(0.6);
    EXPECT_EQ(Glow(3, 5), 0);
}

TEST_F(GridGlowTest, ATrailGoesOutFromTheBottomAndANewOneReplacesIt) {
    // The trail lies in column 6 and goes out over 14 rows in 1.4 seconds, one row every 0.1
    // seconds. Rows 5 to 19 are lit at first, and half a second later the lowest five have gone
    // out.
    paint->TrailHighlight(4, 18, 6, 1.4f);
    Frame(0.01f);
    EXPECT_EQ(LitRows(6), ".....###############.");
    for (int frame = 0; frame < 5; ++frame)
        Frame(0.1f);
    EXPECT_EQ(LitRows(6), "..........##########.");
    // The new trail lights rows 3 to 5 of column 0, and column 6 goes dark at once although its
    // own time isn't up.
    paint->TrailHighlight(2, 4, 0, 1);
    Frame(0.1f);
    EXPECT_EQ(LitRows(6), ".....................");
    EXPECT_EQ(LitRows(0), "...###...............");
    // A trail that ends where it starts lights nothing, but still replaces the one before.
    paint->TrailHighlight(4, 4, 0, 1);
    Frame(0.1f);
    EXPECT_EQ(LitRows(0), ".....................");
}

TEST_F(GridGlowTest, NothingStaysLitThatWasHidden) {
    const std::string dark(21, '.');
    paint->TrailHighlight(4, 18, 6, 1.4f);
    paint->StartHighlight();
    Frame(0.01f);
    // Makes sure that something was lit, as the checks at the end would otherwise prove nothing.
    EXPECT_NE(LitRows(6), dark);
    // Hiding the object must end both the trail and the highlight, so that neither goes on when it
    // is shown again.
    object->SetActive(false);
    object->SetActive(true);
    Frame(0.1f);
    Frame(0.1f);
    EXPECT_EQ(LitRows(6), dark);
    EXPECT_EQ(LitRows(0), dark);
}

// Reads the tint, the glow, the floor and the lights from a board with the whole theme. The grid
// has the same 11 corners to a row as in the tests above.
class Vektra3dThemeTest : public ThemeTest {
protected:
    static inline const std::string path = "themes/vektra3d/theme";

    static VektraBoardObject& Neon(const ThemedBoard& board) { return *board.hub->Board().As<VektraBoardObject>(); }
    static float Glow(const ThemedBoard& board, int x, int y) {
        const auto mesh = board.Find("Grid")->GetComponent<MeshRenderer>();
        return 1 - mesh->OwnMesh().vertices.at(std::size_t(y * 11 + x)).color.r;
    }
    static float Floor(const ThemedBoard& board, std::string_view property) {
        return board.Find("Floor")->GetComponent<SpriteRenderer>()->OwnMaterial().GetFloat(property);
    }
    // A light counts as racing while the name of its state starts with "Path".
    static std::ptrdiff_t RacingLights(const ThemedBoard& board) {
        return std::ranges::count_if(board.Find("Lights")->GetComponentsInChildren<Animator>(),
                                     [](const Ref<Animator>& light) { return light->State().starts_with("Path"); });
    }
};

TEST_F(Vektra3dThemeTest, AClearSendsAWaveThroughTheFloorAndFourRowsSweepTheGrid) {
    struct Case {
        std::vector<Point2Int> piece;
        std::initializer_list<int> columns;
        int rows;
    };
    // Five blocks side by side fill two rows, and ten upright bars fill four. Only the last piece
    // of each list completes them.
    for (const auto& [piece, columns, rows] :
         {Case{ThemedBoard::block, {0, 2, 4, 6, 8}, 2}, Case{ThemedBoard::bar, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, 4}}) {
        SCOPED_TRACE(rows);
        const ThemedBoard board(path, ThemedBoard::Rules(piece));
        PlayEighths(16); // all lights race once as the board appears
        EXPECT_EQ(RacingLights(board), 0);
        board.Drop(columns);
        Frame();
        // Two lights race for each cleared row, so 4 or 8.
        EXPECT_EQ(RacingLights(board), 2 * rows);
        // The distortion grows with the rows: 0.015 * 3 = 0.045 for two, and 0.015 * 5 = 0.075 for
        // four.
        EXPECT_FLOAT_EQ(Floor(board, "_DistortionIntensity"), 0.015f * float(rows + 1));
        Play(0.35);
        // This corner is far above the cleared rows, so it can only be lit by the sweep over the
        // grid, which two rows don't set off.
        EXPECT_EQ(Glow(board, 2, 14) > 0.5f, rows == 4);
        EXPECT_GT(Floor(board, "_PulseOffset"), 0.2f);
        PlayEighths(16);
        // The offset of the pulse at rest, to which it must return after the wave.
        EXPECT_FLOAT_EQ(Floor(board, "_PulseOffset"), -0.1f);
    }
}

TEST_F(Vektra3dThemeTest, AClearWithoutEffectsTellsTheDevelopers) {
    // A behaviour with no effects assigned. The rest of the theme is taken from the real one, so
    // the errors below can only concern the effects.
    resources.Write("plain/behaviour.xml", "<Object><Vektra3dThemeBehaviour/></Object>");
    resources.Write("plain/theme.xml", R"(<DravixThemeData behaviour="plain/behaviour"
        boardPrefab="themes/vektra3d/board" audioData="themes/base/audio" cells="themes/vektra3d/cells"
        tetrominoPrefab="themes/shared/Piece" garbageMarkerPrefab="themes/vektra3d/Marker">
        <ghost ghost="themes/shared/Ghost" monomino="themes/vektra3d/GhostCell"/></DravixThemeData>)");
    const ThemedBoard board("plain/theme", ThemedBoard::Rules(ThemedBoard::block));
    board.Drop({0, 2, 4, 6});
    // Switched on just for the drop that clears the rows, and off again after it, since the flag
    // is shared by the whole program.
    L::enabled = true;
    board.Drop({8});
    L::enabled = false;
    const std::string row = "Neon Theme Cleared Lines: Line Remove prefab for 2 rows is null";
    const std::string middle = "Neon Theme Cleared Lines: Rows Cleared prefab for 2 rows is null";
    // One error for each of the two rows, then one for the effect in their middle. The order
    // counts.
    EXPECT_EQ(TakeErrors(), (std::vector{row, row, middle}));
}

TEST_F(Vektra3dThemeTest, EveryLevelTintsAllNeonAndTheLastTintIsFollowedByTheFirst) {
    const ThemedBoard board(path, ThemedBoard::Rules());
    const Color first = Neon(board).CurrentTint();
    int levels = 0;
    // The first pass checks the tint the board begins with. Each later pass checks that a new
    // level has reached every part listed here. The loop ends when the first tint returns, after
    // five levels, or at 20 if it doesn't.
    do {
        const Color tint = Neon(board).CurrentTint();
        EXPECT_EQ(board.Find("Grid")->GetComponent<MeshRenderer>()->OwnMaterial().GetColor("_Color"), tint);
        for (const char* part : {"Floor", "Horizon", "Top", "Lights/1"})
            EXPECT_EQ(board.Find(part)->GetComponent<SpriteRenderer>()->color, tint) << part;
        EXPECT_EQ(board.Find("Ghost4")->GetComponent<ParticleSystem>()->StartColor(), tint);
        Neon(board).OnLevelUp();
        ++levels;
    } while (Neon(board).CurrentTint() != first && levels < 20);
    EXPECT_EQ(levels, 5);
}

TEST_F(Vektra3dThemeTest, TheGhostGlowsOnThePlayersBoardOnly) {
    const ThemedBoard own(path, ThemedBoard::Rules(ThemedBoard::block)), other(path, ThemedBoard::Rules());
    const auto ghostCells = [](const ThemedBoard& board) { return Neon(board).Grid().GhostMinoPoints().size(); };
    GestureController& gestures = *App().GestureController();
    // The gestures are tied to one of the two boards, which makes it the player's own. The other
    // has a falling piece too, but its grid must show no ghost.
    gestures.Setup({}, own.Game(), own.hub->MatrixView(), own.hub->Theme());
    // Takes the errors of the setup away, so that they don't count against this test.
    TakeErrors(); // there are no gesture templates
    own.AwaitPiece();
    other.AwaitPiece();
    Frame();
    EXPECT_EQ(ghostCells(own), 4);
    EXPECT_EQ(Glow(own, 5, 1), 1);
    EXPECT_EQ(ghostCells(other), 0);
    EXPECT_EQ(Glow(other, 5, 1), 0);

    own.Game().ApplyEvent(ThemedBoard::Input::HardDrop);
    Frame();
    // The piece has locked, so its ghost points must be gone with it.
    EXPECT_EQ(ghostCells(own), 0);
    // The controller belongs to the app and not to the test, so it has to let go of the board
    // before that is destroyed.
    gestures.TearDown();
}

TEST_F(Vektra3dThemeTest, BurstsOfAWipeTakeTheTintTowardsTheTop) {
    const ThemedBoard board(path, ThemedBoard::Rules(ThemedBoard::bar));
    // Three bars on top of each other fill rows 0 to 11 of column 0, which gives the twelve bursts
    // expected below.
    board.Drop({0, 0, 0});
    PlayEighths(10);
    board.Game().GoVantor();
    PlayEighths(2);
    std::map<int, Color> bursts;
    for (const Ref<ParticleSystem>& effect : board.hub->Object().GetComponentsInChildren<ParticleSystem>())
        if (effect->destroyWhenStopped)
            bursts[int(std::round(effect->Object().Position().y))] = effect->StartColor();
    // Reading a missing row from the map would add an empty colour, so the number of rows is
    // asserted first.
    ASSERT_EQ(bursts.size(), 12);
    EXPECT_EQ(bursts[0], Color::White());
    // The share of the tint grows with the height: none in row 0, which stays white, and half in
    // row 10 of 20.
    EXPECT_EQ(bursts[10], Lerp(Color::White(), Neon(board).CurrentTint(), 0.5f));
}

} // namespace
} // namespace Quarrow::Vexa::Theme
