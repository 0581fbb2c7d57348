// The small views around a board, each by itself.
#include "game/board/DravixHub.h"
#include "game/board/HolderView.h"
#include "game/board/MatrixView.h"
#include "game/board/NextQueueView.h"
#include "game/board/PlayerGridView.h"
#include "runtime/drawing/Camera.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/format/Format.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using Testing::Near;

// Builds the views from XML or from bare objects, so that a test needs no engine and no game
// scene. The grid tests share one camera, and moving it is what makes a grid wrap.
class BoardViewsTest : public Testing::StageTest {
protected:
    template <class T>
    Ref<T> MakeA(std::string_view xml) {
        return Make(xml)->GetComponent<T>();
    }
    // Gives a piece view without cells; its name and position are all these tests look at.
    Ref<TetrominoObject> Preview(std::string name) {
        return SceneObject::Create(std::move(name))->AddComponent<TetrominoObject>();
    }
    Ref<PlayerGridView> FullGrid(Vector3 offset) {
        const auto grid = MakeA<PlayerGridView>("<Object><PlayerGridView/></Object>");
        grid->Setup(camera, {10, 10}, offset);
        for (int i = 0; i < 100; ++i)
            grid->AddPlayerHub(SceneObject::Create("Hub")->AddComponent<DravixHub>(), i);
        return grid;
    }
    // Starts from a rectangle without size at the first hub, not from an empty one at the origin,
    // which the union would otherwise include. The grid must hold at least one hub.
    static Rect Extent(const PlayerGridView& grid) {
        Rect extent{grid.Hubs().front()->Object().Position(), {}};
        for (const Ref<DravixHub>& hub : grid.Hubs())
            extent = extent.Union({hub->Object().Position(), {}});
        return extent;
    }

    const Ref<Camera> camera = MakeA<Camera>("<Object><Camera/></Object>");
};

TEST_F(BoardViewsTest, TheMatrixMapsCellsThroughItsTransform) {
    const auto matrix = MakeA<MatrixView>(R"(<Object at="10 20" scale="2"><MatrixView/></Object>)");
    // The object's place and scale both count: 10 + 2 * 3 = 16 and 20 + 2 * 4 = 28.
    EXPECT_TRUE(Near(matrix->MapGridToWorld(3, 4), Vector3(16, 28, 0)));
    EXPECT_TRUE(Near(matrix->GetCellWorldSize(), Vector3(2, 2, 0)));

    const Ref<TetrominoObject> unbound = Preview("Unbound");
    // Neither a missing view nor one without a piece may break the call, and the latter must stay
    // where it is.
    matrix->UpdateTetrominoObject(nullptr);
    matrix->UpdateTetrominoObject(unbound);
    EXPECT_EQ(unbound->Object().Position(), Vector3(0));
}

TEST_F(BoardViewsTest, TheQueueTellsWhoLeavesArrivesAndMoves) {
    // Slots stand 2 apart downwards from the view, at y 10, 8 and 6. A newcomer starts 5 below its
    // slot, 6 - 5 = 1, and a leaver goes 7 above its own, 10 + 7 = 17.
    const auto queue = MakeA<NextQueueView>(R"(<Object at="0 10">
        <NextQueueView positionOffset="0 -2 0" queuedOffset="0 -5 0" dequeuedOffset="0 7 0"/></Object>)");
    std::vector<std::string> told;
    const auto note = [&](std::string what) {
        return [&told, what](Ref<TetrominoObject> preview, Vector3 origin, Vector3 target) {
            // The preview already stands at its target when the event comes; a listener that
            // animates has to begin from the origin it is handed.
            EXPECT_EQ(preview->Object().Position(), target);
            told.push_back(Format("{0} {1} {2}>{3}", what, preview->Object().Name(), origin.y, target.y));
        };
    };
    const auto a = Preview("a"), b = Preview("b"), c = Preview("c"), d = Preview("d");
    // The first filling happens before the listeners are added, so it leaves no trace in the list.
    queue->UpdateQueue({a, b, c});
    queue->OnPreviewIn.Add(note("in"));
    queue->OnPreviewMove.Add(note("move"));
    queue->OnPreviewOut.Add(note("out"));

    // The same queue again must tell nothing: the list below holds the signs of the second call
    // alone.
    queue->UpdateQueue({a, b, c});
    queue->UpdateQueue({b, c, d});
    EXPECT_EQ(told, (std::vector<std::string>{"out a 10>17", "in d 1>6", "move b 8>10", "move c 6>8"}));
}

TEST_F(BoardViewsTest, TheHoldBoxSwapsItsPreview) {
    const auto box = MakeA<HolderView>(R"(<Object at="3 4"><HolderView/></Object>)");
    std::string told;
    box->OnTetrominoIn.Add([&](Ref<TetrominoObject> preview, Vector3) { told += "+" + preview->Object().Name(); });
    box->OnTetrominoOut.Add([&](Ref<TetrominoObject> preview, Vector3) { told += "-" + preview->Object().Name(); });
    const auto a = Preview("a"), b = Preview("b");
    // Inactive beforehand, so that the test can see Hold switch it on.
    b->Object().SetActive(false);

    box->Hold(a);
    box->Hold(b);
    // The new piece is announced before the old one leaves, so a listener sees both for a moment.
    EXPECT_EQ(told, "+a+b-a");
    EXPECT_FALSE(a->Object().IsActive());
    EXPECT_TRUE(b->Object().IsActive());
    EXPECT_EQ(b->Object().Position(), Vector3(3, 4, 0));
}

TEST_F(BoardViewsTest, ACellThatIsUsedAnewUndoesWhatItsFlagsSay) {
    const auto resettable = MakeA<ResettableMonominoObject>(R"(<Object scale="2">
        <ResettableMonominoObject mainRenderer="#" resetRotation="false"/><SpriteRenderer color="black"/></Object>)");
    const auto dual = MakeA<DualSpriteMonominoObject>(R"(<Object>
        <DualSpriteMonominoObject mainSprite="#" altSprite="#Alt"/><SpriteRenderer color="black"/>
        <Object name="Alt"><SpriteRenderer color="black"/></Object></Object>)");
    const std::array renderers{resettable->MainRenderer(), dual->MainSprite(), dual->AltSprite()};
    // Spoils colour, scale and rotation as an effect might, to see which of them activation
    // restores. The rotation must survive, since resetRotation is false.
    for (const Ref<SpriteRenderer>& renderer : renderers)
        renderer->color = Color();
    resettable->Object().SetLocalScale(Vector3(0));
    resettable->Object().SetLocalRotation(FromDegrees({0, 0, 90}));

    resettable->PoolActivate();
    dual->PoolActivate();
    for (const Ref<SpriteRenderer>& renderer : renderers)
        EXPECT_EQ(renderer->color, Color::Black());
    EXPECT_EQ(resettable->Object().LocalScale(), Vector3(2));
    EXPECT_TRUE(Near(ToDegrees(resettable->Object().LocalRotation()), Vector3(0, 0, 90)));
}

TEST_F(BoardViewsTest, SpritesAreOrderedByTheHeightOfTheirCell) {
    // The order is ten times the height, cut towards zero, plus the offset. A height of -0.05
    // gives 0, where rounding down would give -1; 1.26 gives 12, where rounding to nearest would
    // give 13. Below a MonominoObject the height of the cell counts, so the sprite's own 0.26 is
    // left out and 1 gives 10.
    const std::pair<const char*, int> cases[] = {
        {R"(<Object at="0 -.05"><SpriteRenderer sortingOrder="9"/><SpriteOrder/></Object>)", 0},
        {R"(<Object at="0 1"><Object at="0 .26"><SpriteRenderer/><SpriteOrder offset="100"/></Object></Object>)", 112},
        {R"(<Object at="0 1"><MonominoObject/><Object at="0 .26"><SpriteRenderer/><SpriteOrder/></Object></Object>)",
         10},
    };
    for (const auto& [xml, order] : cases) {
        const Ref<SceneObject> object = Make(xml);
        Frame();
        EXPECT_EQ(object->GetComponentInChildren<SpriteRenderer>()->sortingOrder, order) << xml;
    }
}

TEST_F(BoardViewsTest, AFullGridIsCentredAndWrapsAroundTheCamera) {
    const Vector2 size(180, 360);
    const struct {
        Vector2 camera, lowerLeft;
    } cases[] = {{{20, -40}, {-80, -160}}, {{30, 0}, {-60, -160}}, {{-30, 0}, {-120, -160}}, {{0, 90}, {-80, -80}}};
    for (const auto& [at, lowerLeft] : cases) {
        const Ref<PlayerGridView> grid = FullGrid({20, 40, 0});
        camera->Object().SetPosition(Vector3(at, -10));
        Frames(2);
        EXPECT_EQ(Extent(*grid), (Rect{lowerLeft, size})) << at.x << " " << at.y;
        grid->Object().Destroy();
    }
}

TEST_F(BoardViewsTest, AGridFollowsTheCameraWhateverItsDistances) {
    // At 1e-30 a camera 5 units away is 5e30 columns off, more than an int can hold, and with NaN
    // every ordered comparison is false. There is no expectation here: the frames just have to
    // end.
    for (const float distance : {1e-30f, std::numeric_limits<float>::quiet_NaN()}) {
        const Ref<PlayerGridView> grid = FullGrid({distance, distance, 0});
        camera->Object().SetPosition({5, 9, -10});
        Frames(2);
        grid->Object().Destroy();
    }
}

TEST_F(BoardViewsTest, AGridWithoutDistancesDoesNotWrap) {
    const Ref<PlayerGridView> grid = FullGrid({});
    camera->Object().SetPosition({5, 9, -10});
    Frame();
    // Without distances the hubs all share one point, so the extent is empty and stays at the
    // origin although the camera moves.
    EXPECT_EQ(Extent(*grid), Rect());
}

} // namespace
} // namespace Quarrow::Vexa
