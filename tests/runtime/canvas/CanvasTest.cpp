/*
 * Puts a canvas on a scripted screen and checks its size, where its objects stand in the world and
 * on the screen, and which of them a touch hits in which order. Markup goes through Show, which
 * hangs it below an object that fills the canvas, and Pixel turns units from the upper left corner
 * into screen pixels. The expected sizes follow from a reference width of 320 units unless a test
 * sets another scale. Where drawing order matters, the order of hits is held against the colour in
 * a screenshot.
 */
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/Layout.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/Text.h"
#include "tests/runtime/canvas/CanvasStage.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

class CanvasSpy : public Component, public ICanvasObserver {
public:
    int canvasChanges = 0, groupChanges = 0;

    void OnCanvasChanged() override { ++canvasChanges; }
    void OnCanvasGroupChanged() override { ++groupChanges; }
};

/// Hits its own object everywhere.
class Net : public Component, public IRayCaster {
public:
    int priority = 0;
    Hit hit;

    // The fields that a test has preset in the hit stay as they are; only object, caster and index
    // are filled in here. The index is the place in the common list, so it still tells hits apart
    // that are equal in all else.
    void Cast(Vector2, std::vector<Hit>& hits) override {
        hit.object = Object();
        hit.caster = Ref<Net>(this);
        hit.index = int(hits.size());
        hits.push_back(hit);
    }
    int CastPriority() const override { return priority; }

protected:
    void OnEnable() override { HitTest::Add(Ref<Net>(this)); }
    void OnDisable() override { HitTest::Remove(*this); }
};

const Registered<CanvasSpy> registeredCanvasTest;

class CanvasTest : public CanvasStage {
protected:
    // Joins the names of all hits, foremost first, so "BA" means B in front of A and an empty
    // string means that nothing was hit. Objects have names of one letter to keep this readable.
    static std::string HitAt(float x, float y) {
        std::string names;
        for (const Hit& hit : HitTest::At(Pixel(x, y)))
            names += hit.object->Name();
        return names;
    }
};

TEST_F(CanvasTest, IsAsWideAsItsReferenceAndLaysOutAnewInTheFrameOfAResize) {
    const auto column = Show("<VerticalLayoutGroup childHeight='equal'/> <Object/> <Object/>");
    // 1080 pixels over 320 units give the factor 3.375, and 2340 / 3.375 = 693.333. The column
    // fills the canvas and has its new size at once; its children get their halves only in the
    // frame that follows.
    for (const auto& [screen, height] : {std::pair(Vector2(1080, 2340), 693.333f), {{1080, 1920}, 568.889f}}) {
        Resize(screen);
        EXPECT_TRUE(Near(column->Size(), {320, height}));
        EXPECT_EQ(canvas->ScaleFactor(), 3.375f);
        Frame();
        EXPECT_NEAR(column->Child(1).Size().y, height / 2, 1e-3);
    }
    // Frames without a change must not lay out again.
    const std::int64_t passes = Layout::PassCount();
    Frames(3);
    EXPECT_EQ(Layout::PassCount(), passes);

    // A fixed factor replaces the reference width: 480 / 2 = 240 and 1038 / 2 = 519. Setting a
    // reference width takes over again: 480 / 160 = 3, and 1038 / 3 = 346.
    canvas->SetScaleFactor(2);
    Resize({480, 1038});
    EXPECT_TRUE(Near(column->Size(), {240, 519}));
    canvas->SetReferenceWidth(160);
    EXPECT_TRUE(Near(column->Size(), {160, 346}));
}

TEST_F(CanvasTest, WrappedTextInAScrollingColumnSettlesInOneFrameOnEveryScreen) {
    const auto view = Show(R"(<RectClip/> <ScrollView content="#Content" horizontal="false"/>
        <Object name="Content" anchors="top-fill">
          <VerticalLayoutGroup padding="16" childWidth="expand"/> <SizeFitter height="preferred"/>
          <Object template="kit/Card"> <Object name="Words"> <Text role="body"/> </Object> </Object>
          <Object name="Last" size="0 44"/>
        </Object>)");
    const auto words = view->GetComponentInChildren<Text>();
    for (const Vector2& screen : {Vector2(480, 1038), Vector2(1080, 2340), Vector2(1080, 1920)}) {
        const float before = words->Object().Size().y;
        Resize(screen);
        // The text grows in the same frame as the screen changes, so one frame has to settle new
        // width, new wrapping and new height together.
        words->SetContent(words->Content() + "Enough words to fill more than one more line of the card. ");
        Frame();
        const Vector2 size = words->Object().Size();
        EXPECT_GT(size.y, before);
        // On all three screens the canvas is 320 wide. The column's padding takes 32 and the card
        // another 24, which leaves 264 for the words.
        EXPECT_TRUE(Near(size, {264, words->PreferredHeight(264)}));
        EXPECT_NEAR(view->Find("Last")->Inset(Edge::Top), 16 + 24 + size.y, 1e-3);
        // Drawing the text must not ask for another layout, hence a drawn frame between the two
        // counts.
        const std::int64_t passes = Layout::PassCount();
        DrawnFrame();
        Frames(2);
        EXPECT_EQ(Layout::PassCount(), passes);
    }
}

TEST_F(CanvasTest, CarriesTheScaleOfItsCameraIntoTheWorld) {
    Resize({1080, 2340});
    const auto corner = Make("<Object anchors='top' at='100 0'/>", canvas->Object());
    // The canvas is 693.333 units high and has to fill a view 28 high, from -14 to 14, so a unit
    // is 28 / 693.333 = 0.0404 in the world. 100 units to the right are 4.0385, and the depth
    // counts from the camera at -10.
    EXPECT_NEAR(corner->Scale().x, 0.0404, 1e-4);
    EXPECT_TRUE(Near(corner->Position(), {4.0385f, 14, -10 + canvas->planeDistance}));
}

TEST_F(CanvasTest, StandsStillOnTheScreenWhateverItsCameraDoes) {
    SceneObject& box = Show("<Object name='A' rect='10 20 30 40'> <Image/> </Object>")->Child(0);
    // The changes add up, since none is taken back: the later ones meet a camera that has already
    // been moved, turned and zoomed. No frame runs between a change and its checks, so the answers
    // must be right at once.
    const std::function<void()> changes[] = {
        [] {},
        [&] { camera->orthographicSize = 3; },
        [&] { camera->Object().SetPosition({40, -7, -3}); },
        [&] { camera->Object().SetRotation(FromDegrees({10, 20, 30})); },
        [&] { camera->orthographic = false; },
        [&] { canvas->Object().SetPivot({0, 1}); },
        [&] { canvas->SetMode(CanvasMode::Overlay); },
    };
    for (const auto& change : changes) {
        change();
        // Screen y points up, so the smallest corner is the lower left one, at 20 + 40 = 60 units
        // from the top. Local points count from the middle of the box at (25, 40), which puts the
        // screen's corner at (-25, 40).
        EXPECT_TRUE(Near(ScreenRect(box).min, Pixel(10, 60), 0.01f));
        EXPECT_TRUE(Near(ScreenRect(box).size, {60, 80}, 0.01f));
        EXPECT_TRUE(Near(*ScreenToLocal(box, Pixel(0, 0)), {-25, 40}, 0.01f));
        EXPECT_EQ(HitAt(11, 21) + HitAt(9, 21), "A");
    }
}

TEST_F(CanvasTest, FillsTheViewportOfTheCameraThatItIsGiven) {
    const auto box = Show("<Object name='A' anchors='fill'> <Image/> </Object>");
    // The viewport is the right half, 320 of 640 pixels. That makes one pixel to the unit, so the
    // canvas measures 320 by 400, while Pixel still counts two. Its probes at 150 and 170 are the
    // pixels 300 and 340, on either side of the edge at 320.
    canvas->SetCamera(Make("<Object> <Camera viewport='.5 0 .5 1' depth='1'/> </Object>")->GetComponent<Camera>());
    EXPECT_TRUE(Near(box->Size(), {320, 400}));
    EXPECT_EQ(HitAt(150, 50) + HitAt(170, 50), "A");
    const Bitmap picture = Screenshot();
    EXPECT_EQ(picture.At(Pixel(150, 50)), Color::Black());
    EXPECT_EQ(picture.At(Pixel(170, 50)), Color::White());

    // A camera that draws into a texture is not on the screen, so touches must not reach its
    // canvas.
    canvas->Viewer()->target = std::make_shared<RenderTexture>(640, 400);
    EXPECT_EQ(HitAt(170, 50), "");
}

TEST_F(CanvasTest, HitsComeForemostFirst) {
    // A is hit although it is transparent, and so is F, whose group is transparent, not
    // interactable and free of the parent that lets touches through. The objects named "-" must
    // never turn up. C turns about its middle at (70, 25) and then covers 65 to 75 across, so it
    // is missing at (25, 25), where it lay before turning.
    Show(R"(
        <Object name="A" rect="0 0 100 100"> <Image color="white@0"/>
          <Object name="B" rect="0 0 50 50"> <RawImage/> </Object>
          <Object name="-" rect="0 0 50 50"> <Image catchesTouches="false"/> </Object>
          <Object name="-" rect="0 0 50 50"> <Image enabled="false"/> </Object>
          <Object name="-" rect="0 0 50 50" active="false"> <Image/> </Object>
          <Object name="-" rect="0 0 50 50" scale="0"> <Image/> </Object>
        </Object>
        <Object name="C" rect="20 20 100 10" rotation="90"> <Image/> </Object>
        <Object name="D" rect="200 20 10 60"> <TouchArea/> </Object>
        <Object rect="0 120 100 50"> <RectClip/>
          <Object rect="50 0 100 50"> <RectClip padding="10 0"/>
            <Object name="E" rect="-50 0 300 50"> <Image/> </Object> </Object> </Object>
        <Object rect="250 0 50 100"> <CanvasGroup blocksHits="false"/> <Image/>
          <Object name="F" rect="0 0 50 50"> <CanvasGroup ignoreParents="true" alpha="0" interactable="false"/> <Image/>
          </Object> </Object>)");
    // D is drawn from 200 to 210, yet 186 hits and 184 misses: its area reaches some 20 units from
    // its middle at 205, while nothing is added above its top at 20. E shows only where both clips
    // agree: the outer one ends at 100 and the inner one, after its padding, begins at 60.
    const std::tuple<float, float, std::string> cases[] = {
        {25, 25, "BA"}, {70, 60, "CA"}, {110, 25, ""},  {186, 25, "D"}, {184, 25, ""}, {205, 19, ""},
        {55, 130, ""},  {65, 130, "E"}, {105, 130, ""}, {260, 25, "F"}, {260, 75, ""},
    };
    for (const auto& [x, y, names] : cases)
        EXPECT_EQ(HitAt(x, y), names) << x << " " << y;
}

TEST_F(CanvasTest, TheCanvasThatIsDrawnLastIsHitFirst) {
    // N comes before A among the siblings and would lie below it, but its own canvas has the
    // higher order. The overlay lies above both in spite of its sorting layer.
    Show(R"(<Object name="N" anchors="fill"> <Canvas sortingOrder="1"/> <Image color="1 0 0"/> </Object>
            <Object name="A" anchors="fill"> <Image color="0 1 0"/> </Object>)");
    const auto overlay = Make(R"(<Object> <Canvas mode="overlay" sortingLayer="Back"/>
        <Object name="O" rect="0 0 10 10"> <Image color="0 0 1"/> </Object> </Object>)");
    const auto nested = canvas->Object().Find("N")->GetComponent<Canvas>();
    const auto expect = [&](Vector2 point, std::string names, Color color) {
        Frame();
        EXPECT_EQ(HitAt(point.x, point.y), names);
        EXPECT_EQ(Screenshot().At(Pixel(point.x, point.y)), color);
    };
    expect({9, 9}, "ONA", {0, 0, 1});
    expect({11, 11}, "NA", {1, 0, 0});
    nested->sortingOrder = -1;
    expect({11, 11}, "AN", {0, 1, 0});
    // Switching off the outer canvas takes A away but leaves N, which has a canvas of its own.
    canvas->SetEnabled(false);
    overlay->Destroy();
    expect({9, 9}, "N", {1, 0, 0});
}

TEST_F(CanvasTest, SortsTheHitsOfAllCasters) {
    // Each entry outranks all those before it: nearness counts least, then depth, order and layer,
    // and the priority of the caster counts most. Net "0" and the last one are equal in all of
    // these, and the one cast first stays in front.
    const std::function<void(Net&)> advantages[] = {
        [](Net&) {},
        [](Net& net) { net.hit.distance = -1; },
        [](Net& net) { net.hit.depth = 1; },
        [](Net& net) { net.hit.sortingOrder = 1; },
        [](Net& net) { net.hit.sortingLayer = SortingLayer::Front; },
        [](Net& net) { net.priority = 1; },
    };
    for (int index = 0; const auto& advantage : advantages)
        advantage(*SceneObject::Create(std::to_string(index++))->AddComponent<Net>());
    const auto last = SceneObject::Create("L")->AddComponent<Net>();
    EXPECT_EQ(HitAt(1, 1), "543210L");
    last->SetEnabled(false);
    EXPECT_EQ(HitAt(1, 1), "543210");
}

TEST_F(CanvasTest, GroupsCombineAndTellThoseBelow) {
    // The opacities multiply, .5 * .5 = .25, and groups[0] is the outer group. Setting a value
    // that already holds must tell nobody; each real change tells the spy once.
    const auto outer = Show("<CanvasGroup alpha='.5'/> <Object> <CanvasGroup alpha='.5'/> <CanvasSpy/> </Object>");
    const auto groups = outer->GetComponentsInChildren<CanvasGroup>();
    const auto spy = outer->GetComponentInChildren<CanvasSpy>();
    const auto expect = [&](GroupState state, int changes) {
        EXPECT_EQ(CanvasGroup::StateOf(spy->Object()), state);
        EXPECT_EQ(spy->groupChanges, changes);
    };
    groups[0]->SetInteractable(true);
    expect({0.25f, true, true}, 0);
    groups[0]->SetInteractable(false);
    expect({0.25f, false, true}, 1);
    groups[1]->SetIgnoresParents(true);
    expect({0.5f, true, true}, 2);
    // A disabled group no longer counts, nor does its wish to ignore its parents, so the outer
    // group's state comes through again.
    groups[1]->SetEnabled(false);
    expect({0.5f, false, true}, 3);

    outer->AddComponent<Canvas>();
    EXPECT_EQ(spy->canvasChanges, 1);
}

} // namespace
} // namespace Quarrow::Testing
