// The game's camera: where it rests on screens of all shapes, and how its effects share it.
#include "runtime/drawing/Camera.h"

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/scene/Resources.h"
#include "tests/support/StageTest.h"
#include "themes/camera/CameraController.h"
#include "themes/camera/CameraVisualEffects.h"

namespace Quarrow::Vexa {
namespace {

using Testing::Near;

class GameCameraTest : public Testing::StageTest {
protected:
    Vector2 Displacement() const { return object->Position() - rest; }
    // 1 is the resting view, and 2 shows twice the height. It is measured against the rest size of
    // the current screen, which a resize changes.
    float Zoom() const { return camera->orthographicSize / effects->RestSize(); }
    /// In units of the canvas, from its upper left corner.
    Vector2 OnCanvas(Vector2 world) const {
        // Screen pixels count upwards from the bottom, so y is flipped. The canvas is 320 units
        // wide on every screen: at 480 pixels, 1.5 pixels make one unit.
        const Vector2 pixel = camera->WorldToScreen(Vector3(world, 0)), screen = camera->PixelRect().size;
        return Vector2(pixel.x, screen.y - pixel.y) * 320.0f / screen.x;
    }

    // The members below are initialised from this one, so it must stay declared first. The resting
    // position is read before any effect has run.
    const Ref<SceneObject> object = Resources::LoadTemplate("scenes/DravixVantor")->Find("Main Camera")->Instantiate();
    const Ref<Camera> camera = object->GetComponent<Camera>();
    const Ref<VisualEffects::CameraVisualEffects> effects = object->GetComponent<VisualEffects::CameraVisualEffects>();
    const Vector3 rest = object->Position();
    const Curve straight = Curve::Parse("0 0, 1 1");
};

TEST_F(GameCameraTest, TheWellAndTheRailAreSeenWholeBelowTheScoreOnEveryScreen) {
    // Cells are centred on whole numbers, so the well's corners lie half a cell outside. Its 10
    // columns span 251 - 11 = 240 units, which is 24 a cell.
    EXPECT_TRUE(Near(OnCanvas({-0.5f, 19.5f}), Vector2(11, 112)));
    EXPECT_TRUE(Near(OnCanvas({9.5f, -0.5f}), Vector2(251, 592)));

    const Ref<SceneObject> holdArea = Make(R"(<Object><Canvas/><WMCanvasScaler/>
        <Object anchors="top" size="320 692"><BoardAligned/><Object name="Hold" rect="260 109 52 60"/></Object>
        </Object>)")
                                          ->Find("Hold");
    // The centre and half the size of the hold box in cells, at 24 units each. The half size is
    // one unit less than that of the 52 by 60 rectangle, so the corners fall inside it, but
    // outside once stretched by 1.1.
    const Vector2 holdBox = Vector2(263, 441) / 24.0f, holdCorner = Vector2(25, 29) / 24.0f;
    const struct {
        Vector2 screen;
        float cellPixels;
    } cases[] = {{{1080, 2336}, 81}, {{480, 1140}, 36}, {{480, 920}, 36}, {{540, 960}, 37}, {{768, 1024}, 39}};
    for (const auto& [screen, cellPixels] : cases) {
        SCOPED_TRACE(screen.y);
        // The resize comes just after a bounce has begun. When that is over, the camera must rest
        // where the new screen needs it, not where the bounce started.
        effects->BounceCamera(3, 0.2f, {1, 1, 0});
        Frames(5);
        Resize(screen);
        Play(0.2);
        const Vector2 upperLeft = OnCanvas(Vector2(-15, 471) / 24.0f), lowerRight = OnCanvas(Vector2(289, -19) / 24.0f);
        // The orthographic size is half the visible height in cells, so this is the number of
        // pixels per cell. It must be whole on each of these screens.
        EXPECT_NEAR(screen.y / 2 / camera->orthographicSize, cellPixels, 1e-3f);
        // Where cells are smaller than 24 canvas units, the distance from the top shrinks with
        // them. At 540 by 960 a cell has 37 pixels instead of 40.5, so 109 becomes about 99.6.
        EXPECT_NEAR(upperLeft.y, 109 * cellPixels / (24 * screen.x / 320), 0.01f);
        EXPECT_NEAR(upperLeft.x, 320 - lowerRight.x, 0.01f);
        EXPECT_LT(lowerRight.y, 320 * screen.y / screen.x - 11);
        for (const float side : {-1.0f, 1.0f}) {
            const auto pixel = [&](float share) {
                return camera->WorldToScreen(Vector3(holdBox + holdCorner * share, 0));
            };
            EXPECT_TRUE(RectContains(*holdArea, pixel(side)));
            EXPECT_FALSE(RectContains(*holdArea, pixel(side * 1.1f)));
        }
    }

    // The inset of 66 pixels is 44 canvas units, yet the well moves down by only 10.
    Resize({480, 1038}, {.top = 66});
    EXPECT_TRUE(Near(OnCanvas({-0.5f, 19.5f}), Vector2(11, 122)));
}

TEST_F(GameCameraTest, ABounceReturnsAndIsNotInterruptedByAnother) {
    effects->BounceCamera(2, 1, {0, 1, 0});
    Play(0.25);
    // A bounce of one second peaks after a quarter of it. The sideways one is ignored because the
    // first is still running.
    effects->BounceCamera(2, 1, {1, 0, 0});
    Frame();
    EXPECT_TRUE(Near(Displacement(), Vector2(0, 2), 0.05f));
    Play(0.8);
    EXPECT_TRUE(Near(Displacement(), Vector2(0)));

    effects->BounceCamera(2, 1, {0, 1, 0});
    effects->PunchZoom(0.5f, 1);
    Play(0.2);
    EXPECT_NEAR(Zoom(), 0.5f, 0.02f);
    // The reset ends both effects at once. Otherwise the next bounce would be ignored like the one
    // above, and the zoom would not be exactly 1.
    effects->ResetCamera();
    effects->BounceCamera(2, 1, {1, 0, 0});
    Play(0.25);
    EXPECT_TRUE(Near(Displacement(), Vector2(2, 0), 0.05f));
    EXPECT_EQ(Zoom(), 1);
}

TEST_F(GameCameraTest, ImportantMovesReplaceOthersAndStayUntilTheyAreReset) {
    effects->BounceCamera(2, 2, {1, 0, 0});
    effects->PunchZoom(0.5f, 2);
    Play(0.2);
    effects->MoveCamera(1, {0, -4}, straight, false, true);
    effects->ZoomCamera(1, 2 * effects->RestSize(), straight, false, true);
    // While an important move runs, bounces and punches are ignored, and those begun before it
    // leave nothing behind.
    effects->BounceCamera(2, 2, {1, 0, 0});
    effects->PunchZoom(0.5f, 2);
    Play(1.2);
    EXPECT_TRUE(Near(Displacement(), Vector2(0, -4)));
    EXPECT_FLOAT_EQ(Zoom(), 2);

    // These calls lead back to rest, whatever target they are given. Halfway, -4 has become -2 and
    // a zoom of 2 has become 1.5.
    effects->MoveCamera(1, {9, 9}, straight, true, true);
    effects->ZoomCamera(1, 0, straight, true, true);
    Play(0.5);
    EXPECT_TRUE(Near(Displacement(), Vector2(0, -2), 0.1f));
    EXPECT_NEAR(Zoom(), 1.5f, 0.03f);
}

TEST_F(GameCameraTest, AResizeKeepsZoomAndPan) {
    const Vector2 corner(-0.5f, 19.5f);
    effects->ZoomCamera(0.5f, 1.5f * effects->RestSize(), straight, false, true);
    // Moving down by half the rest size while showing 1.5 times the height keeps the upper edge of
    // the view in place.
    effects->MoveCamera(0.5f, {0, -0.5f * effects->RestSize()}, straight, false, true);
    Play(0.25);
    Resize({540, 960}); // on the way
    const float rest = effects->RestSize();
    Play(0.3);
    const Vector2 shown = OnCanvas(corner);
    EXPECT_NEAR(Zoom(), 1.5f, 1e-4f);
    // The upper edge of the view lies at 580 / 24 in the world, so the centre is 1.5 rest sizes
    // below it.
    EXPECT_NEAR(object->Position().y, 580 / 24.0f - 1.5f * rest, 1e-3f);

    Resize({480, 1038}); // and when it stays there
    EXPECT_NEAR(Zoom(), 1.5f, 1e-4f);
    EXPECT_TRUE(Near(Displacement(), Vector2(0, -0.5f * effects->RestSize())));
    // Going back to the earlier shape must give the same picture, so repeated resizes don't add up
    // to a drift.
    Resize({540, 960});
    EXPECT_TRUE(Near(OnCanvas(corner), shown));

    effects->ZoomCamera(0.5f, 0, straight, true, true);
    effects->MoveCamera(0.5f, {}, straight, true, true);
    // The way back is resized too, and must end exactly at the rest of the new screen, not of the
    // one where it began.
    Resize({480, 1038});
    Play(0.6);
    EXPECT_EQ(Zoom(), 1);
    EXPECT_EQ(Displacement(), Vector2(0));
}

TEST_F(GameCameraTest, OnlyTheViewOfAllBoardsCanBeDragged) {
    const auto controller = object->GetComponent<Theme::CameraController>();
    controller->Setup(0.5f, -60, 1);
    // A single board is in view, so this drag must have no effect. The expected position below has
    // no sideways part.
    controller->Drag({8, 0, 0});
    controller->ShowMultiBoard();
    Play(0.5);
    // Asking again halfway must not restart the move, or it would not be finished 0.55 seconds
    // later. The drag of 6 counts by the factor 0.5, which gives 3.
    controller->ShowMultiBoard();
    controller->Drag({0, 6, 0});
    Play(0.55);
    EXPECT_TRUE(controller->IsZoomedOut());
    EXPECT_TRUE(Near(object->Position(), rest + Vector3(0, 3, -60)));

    controller->ShowSingleBoard();
    EXPECT_FALSE(controller->IsZoomedOut());
    Play(1.1);
    EXPECT_TRUE(Near(object->Position(), rest));
}

} // namespace
} // namespace Quarrow::Vexa
