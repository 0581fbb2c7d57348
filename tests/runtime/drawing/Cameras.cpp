#include "runtime/scene/Resources.h"
#include "tests/runtime/drawing/PixelTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

/// Draws what a test tells it to.
struct Painter : Drawable {
    void Draw(DrawList& list) override { paint(list); }
    std::function<void(DrawList&)> paint;
};

class Cameras : public PixelTest {
protected:
    void Paint(std::function<void(DrawList&)> paint) {
        SceneObject::Create("Painter")->AddComponent<Painter>()->paint = std::move(paint);
    }
    static void Fill(DrawList& list, const Rect& rect, Color color, const Texture* texture = nullptr) {
        Mesh& mesh = list.Scratch();
        mesh.AddQuad(rect, {{}, {1, 1}});
        list.Add(mesh, Matrix4(1), color, texture);
    }
};

TEST_F(Cameras, SortByLayerOrderDistanceAndAgeAndKeepGroupsTogether) {
    const auto square = [](const char* color, const std::string& more = "", const std::string& z = "0") {
        return Shown("square", "32 32 " + z, "8", "color='" + std::string(color) + "' " + more);
    };
    const auto group = [](const std::string& attributes, const std::string& inside) {
        return "<Object><SortingGroup " + attributes + "/>" + inside + "</Object>";
    };
    const char *front = "0 1 0", *behind = "1 0 0";
    const std::string greenInFront[] = {
        square(front, "sortingLayer='Front' sortingOrder='-9'") + square(behind, "sortingOrder='9'"),
        square(front, "sortingOrder='1'", "5") + square(behind, "", "-5"),
        square(front, "", "-1") + square(behind),
        square(behind) + square(front),
        square(front, "sortingOrder='2'") + group("sortingOrder='1'", square(behind, "sortingLayer='Front'")),
        group("sortingOrder='1'", square(front, "sortingOrder='-1'") + group("sortingOrder='-2'", square(behind)))
            + square(behind),
        square(front) + square(behind, "", "-11"), // behind the camera
        square(front) + "<Object layer='Water' at='32 32'><SpriteRenderer sprite='square' size='8'/></Object>"};
    for (const std::string& objects : greenInFront) {
        const Ref<SceneObject> root = Make("<Object>" + objects + "</Object>");
        root->Child(0).SetActive(false);
        root->Child(0).SetActive(true);
        EXPECT_TRUE(Is(Screenshot().At(32, 32), green)) << objects;
        root->SetActive(false);
    }
}

TEST_F(Cameras, DrawByDepthIntoTheirViewports) {
    const auto second = Make(R"(<Object at="200 0 -10">
        <Camera depth="1" viewport=".5 .5 .5 .5" clearColor="0 0 1" orthographicSize="2"/> </Object>)")
                            ->GetComponent<Camera>();
    Make(Shown("square", "32 32", "64", "color='1 0 0'"));
    Make(Shown("square", "150 0", "100", "color='0 1 0'"));
    const Bitmap picture = Screenshot();
    EXPECT_TRUE(Is(picture.At(31, 48), red));
    EXPECT_TRUE(Is(picture.At(32, 48), green));
    EXPECT_TRUE(Is(picture.At(56, 48), blue));
    second->clears = false;
    EXPECT_TRUE(Is(Screenshot().At(56, 48), red));
    second->depth = -1;
    EXPECT_TRUE(Is(Screenshot().At(32, 48), red));
    EXPECT_EQ(Camera::Main(), camera);
}

TEST_F(Cameras, ConvertPointsToWhereTheyAreDrawn) {
    const Vector3 point(40, 26, 30);
    Make(Shown("square", "40 26 30", "4"));
    camera->viewport = {{0.25f, 0}, {0.75f, 1}};
    camera->Object().SetLocalRotation(FromDegrees({5, -4, 30}));
    for (const bool orthographic : {true, false}) {
        camera->orthographic = orthographic;
        const Vector3 pixel = camera->WorldToScreen(point);
        EXPECT_TRUE(Is(Screenshot().At(pixel), white));
        EXPECT_TRUE(Near(camera->ScreenToWorld(pixel), point));
        const Ray ray = camera->ScreenToRay(pixel);
        EXPECT_TRUE(Near(glm::normalize(point - ray.origin), ray.direction));
    }
    camera->fieldOfView = 90;
    EXPECT_FLOAT_EQ(camera->ViewHeight(5), 10);
}

TEST_F(Cameras, ClipInsideTheClipsBefore) {
    Paint([](DrawList& list) {
        list.PushClip({{10, 10}, {20, 20}}, Matrix4(1));
        list.PushClip({{0, 0}, {20, 20}}, Pose{{20, 20, 0}, {}}.Matrix());
        Fill(list, {{}, {64, 64}}, red);
        list.PopClip();
        Fill(list, {{}, {15, 64}}, green);
        throw Exception("left open");
    });
    Paint([](DrawList& list) { Fill(list, {{50, 50}, {4, 4}}, blue); });
    const Bitmap picture = Screenshot();
    const std::pair<Vector2, Color> pixels[] = {{{20, 20}, red},   {{29, 29}, red},   {{30, 29}, black},
                                                {{19, 20}, black}, {{10, 10}, green}, {{9, 10}, black},
                                                {{10, 30}, black}, {{51, 51}, blue}};
    for (const auto& [at, color] : pixels)
        EXPECT_TRUE(Is(picture.At(at), color)) << at.x << " " << at.y;
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Cameras, KeepTheClipsOfACanvasStillWhileTheyBounceAndZoom) {
    // Every edge lies in the middle of a pixel.
    Make(R"(<Object> <Canvas/> <Object at="20 35" size="105 75"> <RectClip/> <Object size="400"> <Image/> </Object>
            </Object> </Object>)");
    Frame();
    const Bitmap before = Screenshot();
    for (int step = 1; step <= 12; ++step) {
        camera->Object().SetPosition({5.7f + 0.013f * float(step), 9.75f + 0.021f * float(step), -10});
        camera->orthographicSize = 14 + 0.07f * float(step);
        ASSERT_TRUE(Screenshot() == before) << step;
    }
}

TEST_F(Cameras, JoinDrawCallsOnlyPastWhatDoesNotOverlap) {
    Texture paper(1, 1), ink(1, 1);
    paper.Write(0, 0, 1, 1, std::vector<std::uint8_t>{255, 0, 0, 255});
    ink.Write(0, 0, 1, 1, std::vector<std::uint8_t>{0, 0, 255, 255});
    float step = 8;
    Paint([&](DrawList& list) {
        for (float row = 0; row < 8; ++row) {
            Fill(list, {{0, row * step}, {20, 8}}, white, &paper);
            Fill(list, {{2, row * step + 2}, {16, 4}}, white, &ink);
        }
    });
    EXPECT_EQ(DrawnFrame().drawCalls, 2);
    EXPECT_TRUE(Is(Screenshot().At(10, 60), blue));
    step = 4;
    EXPECT_TRUE(Is(Screenshot().At(10, 29), red)); // the last paper, over the ink before it
}

TEST_F(Cameras, UploadOnlyWhatHasChanged) {
    const Ref<SceneObject> square = Make(Shown("square", "32 32", "8"));
    Texture texture(16, 16, Texture::Format::Gray);
    Paint([&](DrawList& list) { Fill(list, {{}, {16, 16}}, white, &texture); });
    OpenWindow();
    EXPECT_EQ(DrawnFrame().textureUploads, 2);
    EXPECT_EQ(DrawnFrame().uploadedBytes, 0);

    texture.Write(5, 7, 3, 1, std::vector<std::uint8_t>{0, 255, 0});
    EXPECT_EQ(DrawnFrame().uploadedBytes, 3);
    EXPECT_TRUE(Is(Screenshot().At(6, 7), red));
    square->SetLocalPosition({50, 32, 0});
    const DrawCounters moved = DrawnFrame();
    EXPECT_GT(moved.bufferUploads, 0);
    EXPECT_EQ(moved.textureUploads, 0);
    EXPECT_THROW(texture.Write(15, 0, 2, 1, std::vector<std::uint8_t>(2)), Exception);
}

TEST_F(Cameras, RenderIntoATextureBetweenTheirCallbacks) {
    const auto inset = Make(R"(<Object at="0 0 -10">
        <Camera enabled="false" layers="Snapshot" orthographicSize="4" clearColor="0 0 0 0"/> </Object>)")
                           ->GetComponent<Camera>();
    const Ref<SceneObject> model = Make(Shown("square", "0 2", "8 4", "color='1 0 0 .5'"));
    std::string calls;
    inset->OnBeforeCulling.Add([&] {
        if (!std::exchange(inset->target, inset->target ? inset->target : std::make_shared<RenderTexture>(8, 8)))
            inset->Render();
        model->SetRenderLayer(Layer::Snapshot);
        calls += "(";
    });
    model->GetComponent<Drawable>()->OnWillDraw.Add([&](Camera& by) { calls += &by == inset.Get() ? "i" : "m"; });
    inset->OnAfterRendering.Add([&] {
        model->SetRenderLayer(Layer::Water);
        calls += ")";
    });
    Paint([&](DrawList& list) { Fill(list, {{20, 20}, {8, 8}}, white, inset->target.get()); });
    OpenWindow();
    inset->Render();
    EXPECT_EQ(calls, "(i)(i)");
    EXPECT_TRUE(Is(inset->target->Read().At(4, 6), {0.5f, 0, 0, 0.5f}));

    camera->clearColor = blue;
    const Bitmap picture = Screenshot();
    EXPECT_TRUE(Is(picture.At(24, 26), {0.5f, 0, 0.5f}));
    EXPECT_TRUE(Is(picture.At(24, 21), blue));
    EXPECT_EQ(calls, "(i)(i)");
}

} // namespace
} // namespace Quarrow::Testing
