/*
 * Checks components that tie cameras to rects of a canvas: windows that draw their content into a
 * texture, followers that fit a viewport or a plane to a rect, frustum conversions, and
 * adjustments made a single time. Most tests build a scene from markup, run a few frames so that
 * the components can react, and compare numbers worked out from the rects. The window tests also
 * look at the pixels of a screenshot. The stage's own camera is the source for the followers and
 * the subject of the conversions.
 */
#include "runtime/canvas/RawImage.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"
#include "tests/runtime/canvas/CanvasStage.h"
#include "ui/widgets/cameras/CameraAdjustments.h"
#include "ui/widgets/cameras/CameraExtensions.h"
#include "ui/widgets/cameras/CanvasWindow.h"
#include "ui/widgets/cameras/RectFollowers.h"

namespace Quarrow::Vexa {
namespace {

using Testing::Near;

class CameraWidgetsTest : public Testing::CanvasStage {
protected:
    static bool IsRed(Color color) { return color.r > 0.9f && color.g < 0.1f; }
};

TEST_F(CameraWidgetsTest, AWindowsTextureHasThePixelsOfItsRect) {
    struct Case {
        const char *size, *settings;
        Vector2 pixels;
    };
    // A canvas unit is two pixels here, so 150 by 75 gives 300 by 150. A limit of 256 shrinks both
    // sides alike: 150 * 256 / 300 = 128. The buffer scale makes 100 by 50 into 50 by 100. Without
    // a setting the longer side stops at 4096, and a side of 0.2 pixels still gets one.
    const Case cases[] = {{"150 75", "", {300, 150}},
                          {"150 75", "maxBufferDimension='256'", {256, 128}},
                          {"75 150", "maxBufferDimension='256'", {128, 256}},
                          {"50 25", "maxBufferDimension='256' bufferScale='.5 2'", {50, 100}},
                          {"6000 3000", "", {4096, 2048}},
                          {".1", "", {1, 1}}};
    for (const auto& [size, settings, pixels] : cases) {
        const Ref<SceneObject> root = Show("<Object name='Window' size='" + std::string(size)
                                           + "'> <RawImage/> <Camera/> <CanvasWindow " + settings + "/> </Object>");
        Frame();
        const Ref<RawImage> image = root->Find("Window")->GetComponent<RawImage>();
        EXPECT_EQ(image->texture->Size(), pixels) << size << " " << settings;
        // Holds for the window of 0.1 units too, whose camera must not shrink along with it.
        EXPECT_GE(image->Object().GetComponent<Camera>()->orthographicSize, 1);
        // The next round looks up the same name, so this window has to go first.
        root->Destroy();
    }
}

TEST_F(CameraWidgetsTest, AWindowAloneShowsItsContentWhereItIs) {
    resources.Write("sprites/red.svg",
                    R"(<svg width="24" height="24"><rect width="24" height="24" fill="#f00"/></svg>)");
    const Ref<SceneObject> root =
        Show(R"(<Object name="Window" rect="20 20 100 80"> <RawImage/> <Camera/> <CanvasWindow/>
          <Object rect="80 20 40 20" scale="1"> <SpriteRenderer sprite="red" size="40 20"/> </Object> </Object>
        <Object name="Other" rect="140 20 100 80"> <RawImage/> <Camera/> <CanvasWindow/> </Object>)");
    Frame();
    const Bitmap picture = Screenshot();
    // The window spans x 20 to 120 and y 20 to 100; the red sprite spans x 100 to 140 and y 40 to
    // 60. So 98 is left of the sprite, 38 is above it, 124 is inside the sprite but past the
    // window's edge, and 190 is in the other window, which must not show this content.
    const std::tuple<float, float, bool> cases[] = {{110, 50, true},  {118, 42, true},  {98, 50, false},
                                                    {110, 38, false}, {124, 50, false}, {190, 50, false}};
    for (const auto& [x, y, isRed] : cases)
        EXPECT_EQ(IsRed(picture.At(Pixel(x, y))), isRed) << x << " " << y;
    EXPECT_EQ(root->GetComponentInChildren<SpriteRenderer>()->Object().RenderLayer(), Layer::Water);

    root->Find("Window")->SetSize({50, 80});
    // At a width of 50 the window no longer reaches x 110, and the screenshot must show that
    // without a frame in between.
    EXPECT_FALSE(IsRed(Screenshot().At(Pixel(110, 50))));
}

TEST_F(CameraWidgetsTest, CamerasFillTheRectThatTheyFollowAndAreTold) {
    struct Listener : Component {
        // Offers Reflow under its name. The test never calls it, so the count shows how often the
        // follower tells the objects below its target camera.
        static void Fields(FieldList& f) { f.Operation("Reflow", &Listener::Reflow); }
        void Reflow() { ++count; }
        int count = 0;
    };
    const Ref<SceneObject> target = Make("<Object> <Camera/> <Object name='Child'/> </Object>");
    const Ref<Listener> listener = target->Find("Child")->AddComponent<Listener>();
    const Ref<SceneObject> half =
        Show("<Object name='Half' rect='0 100 320 100'> <LayoutCamera/> </Object>")->Find("Half");
    const Ref<LayoutCamera> follower = half->GetComponent<LayoutCamera>();
    follower->sourceCamera = camera;
    follower->targetCameras = {target->GetComponent<Camera>()};
    Frames(4);
    const auto viewport = [&] {
        const Rect& rect = target->GetComponent<Camera>()->viewport;
        return Vector4(rect.min, rect.size);
    };
    // The rect covers the lower 100 of 200 units, and viewports count from the bottom: hence y 0
    // and height 0.5.
    EXPECT_TRUE(Near(viewport(), {0, 0, 1, 0.5f}));
    // Four frames have passed, so a notice for each frame instead of each change would show up
    // here.
    EXPECT_EQ(listener->count, 1);

    follower->padLeft = -32;
    follower->padTop = 20;
    half->SetSize({160, 100});
    Frames(2);
    // The narrower rect keeps its middle and spans x 80 to 240 of 320. A left padding of -32 moves
    // its left edge to 112, so x is 112 / 320 = 0.35 and the width 128 / 320 = 0.4. The top
    // padding adds 20: 120 / 200 = 0.6.
    EXPECT_TRUE(Near(viewport(), {0.35f, 0, 0.4f, 0.6f}));
    // Three changes before one run of frames make one notice.
    EXPECT_EQ(listener->count, 2);
}

TEST_F(CameraWidgetsTest, APlaneCoversItsRectInTheOtherCamerasView) {
    const Ref<Camera> target =
        Make("<Object at='3 -2 -30' rotation='10 20 5'> <Camera orthographic='false'/> </Object>")
            ->GetComponent<Camera>();
    // The scaled parent makes sure that the plane's size is worked out in world space and not just
    // written to its local scale.
    const Ref<SceneObject> plane = Make("<Object scale='2'> <Object name='Plane'/> </Object>")->Find("Plane");
    const Ref<SceneObject> rect =
        Show("<Object name='Rect' rect='40 20 200 100'> <LayoutPlane padRight='40'/> </Object>")->Find("Rect");
    const Ref<LayoutPlane> follower = rect->GetComponent<LayoutPlane>();
    follower->sourceCamera = camera;
    follower->targetCamera = target;
    follower->targetTransform = plane;
    Frames(3);
    // Three corners of a unit square pin down the plane. With the padding the rect spans x 40 to
    // 280 of 320, which is 0.125 to 0.875. It spans y 20 to 120 from the top of 200, which is 0.9
    // down to 0.4 from the bottom.
    const std::pair<Vector3, Vector2> corners[] = {
        {{-0.5f, -0.5f, 0}, {0.125f, 0.4f}}, {{-0.5f, 0.5f, 0}, {0.125f, 0.9f}}, {{0.5f, 0.5f, 0}, {0.875f, 0.9f}}};
    for (const auto& [corner, seen] : corners)
        EXPECT_TRUE(Near(Vector2(target->WorldToViewport(plane->ToWorld(corner))), seen));
}

TEST_F(CameraWidgetsTest, FrustumsConvertAndAMissingCameraGivesNothing) {
    using namespace CameraExtensions;
    camera->orthographic = false;
    camera->aspect = 16.0f / 9;
    camera->fieldOfView = 60;
    // 2 * atan(tan(30°) * 16 / 9) is about 91.49 degrees.
    EXPECT_NEAR(HorizontalFieldOfView(camera), 91.49, 0.01);
    SetHorizontalFieldOfView(camera, HorizontalFieldOfView(camera));
    EXPECT_NEAR(camera->fieldOfView, 60, 1e-3);
    camera->fieldOfView = 90;
    // At 90 degrees the frustum is twice as high as it is far: 5 gives 10. Its width is that times
    // 16 / 9: 9 gives 18 and then 32. The last two cases go the other way.
    const std::tuple<float (*)(const Ref<Camera>&, float), float, float> cases[] = {{FrustumHeightFromDistance, 5, 10},
                                                                                    {FrustumWidthFromDistance, 9, 32},
                                                                                    {FrustumDistanceFromHeight, 10, 5},
                                                                                    {FrustumDistanceFromWidth, 32, 9}};
    for (const auto& [convert, from, to] : cases) {
        EXPECT_NEAR(convert(camera, from), to, 1e-4);
        EXPECT_EQ(convert(nullptr, from), 0);
    }
    EXPECT_EQ(HorizontalFieldOfView(nullptr), 0);
    // Has no result to compare; it only has to return without a camera.
    SetHorizontalFieldOfView(nullptr, 60);
}

TEST_F(CameraWidgetsTest, AdjustmentsAreMadeOnce) {
    const Ref<SceneObject> star =
        Make("<Object at='3 4 2'> <CenterOnScreen centerXAxis='true' offset='64 0 1'/> </Object>");
    // World units per pixel: the orthographic size is half the height of the view, which is 400
    // pixels here.
    const float pixel = 2 * camera->orthographicSize / 400;
    // The x offset counts in pixels from the middle of the screen, while z is moved in world
    // units, from 2 to 3. The y axis is not centred and stays at 4.
    EXPECT_TRUE(Near(star->Position(), {64 * pixel, 4, 3}));

    const Ref<SceneObject> lens = Make("<Object> <Camera orthographic='false'/> <OrthographicCameraSort/> </Object>");
    EXPECT_EQ(lens->GetComponent<Camera>()->transparencySort, TransparencySort::AlongView);

    // 5 is the distance that the canvas has when the modifier leaves it alone. The modifier is
    // gone after a frame in both cases.
    for (const auto& [modifies, distance] : {std::pair("true", 8.0f), {"false", 5.0f}}) {
        const Ref<SceneObject> board = Make("<Object> <Canvas/> <CanvasModifier planeDistance='8' modifyPlaneDistance='"
                                            + std::string(modifies) + "'/> </Object>");
        Frame();
        EXPECT_EQ(board->GetComponent<Canvas>()->planeDistance, distance);
        EXPECT_FALSE(board->GetComponent<CanvasModifier>());
    }
}

} // namespace
} // namespace Quarrow::Vexa
