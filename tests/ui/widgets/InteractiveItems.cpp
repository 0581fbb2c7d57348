/*
 * Checks which interactive items a touch finds and in what order. Items register themselves with a
 * registry that keeps a list for each canvas, and a raycaster on the canvas turns that list into
 * hits. Lay builds such a board, Listed reads the registry and At asks the hit test, so the tests
 * can tell an item that is unregistered from one that is registered but not hit. The last test
 * covers the delay of an input blocker.
 */
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/ScreenSpace.h"
#include "tests/runtime/controls/ControlsTest.h"
#include "ui/widgets/touch/InputBlocker.h"
#include "ui/widgets/touch/InteractiveItemRaycaster.h"
#include "ui/widgets/touch/InteractiveItemRegistry.h"

namespace Quarrow::Vexa {
namespace {

class InteractiveItemsTest : public Testing::ControlsTest {
protected:
    /// Makes the canvas a board whose items can be touched.
    void Lay(const std::string& objects) {
        Show(objects);
        // The raycaster is what lets the hit test find items, so it is added to the new canvas
        // after Show.
        canvas->AddComponent<InteractiveItemRaycaster>();
    }
    /// The names of the items at a point in canvas units from the upper left corner, the foremost first.
    std::string At(float x, float y) {
        // Screen points count in pixels from the lower left of a screen 1200 high, hence the
        // turned y. With two pixels to a unit, (17, 15) becomes (34, 1170).
        for (const Hit& hit : HitTest::At({x * pixelsPerUnit, 1200 - y * pixelsPerUnit}))
            Note(hit.object->Name());
        return Heard();
    }
    std::string Listed() {
        for (const auto& item :
             InteractiveItemRegistry::Instance().GetDraggableItemsForCanvas(canvas->GetComponent<Canvas>()))
            Note(item->Object().Name());
        return Heard();
    }
};

TEST_F(InteractiveItemsTest, OverlappingItemsAreHitFromTheFrontBackwards) {
    Lay(R"(<Object name="A" rect="0 0 40 40"> <InteractiveItem/> <Object name="Inner" rect="10 10 10 10"> <InteractiveItem/> </Object>
        </Object> <Object name="B" rect="15 0 40 40"> <InteractiveItem/> </Object>)");
    // Later siblings lie in front of earlier ones and children in front of their parents.
    EXPECT_EQ(Listed(), "B Inner A");
    // Across, A covers 0 to 40, Inner 10 to 20 and B 15 to 55. So x = 17 lies in all three, x = 12
    // misses B, and x = 50 is in B alone.
    const std::tuple<float, float, const char*> cases[] = {{17, 15, "B Inner A"}, {12, 15, "Inner A"}, {5, 5, "A"},
                                                           {50, 5, "B"},          {5, 50, ""},         {-3, 5, ""}};
    for (const auto& [x, y, names] : cases)
        EXPECT_EQ(At(x, y), names) << x << " " << y;

    // As the last child of the canvas, Inner now lies in front of B, and the inactive A drops out
    // of the list.
    Find("Inner")->SetParent(canvas);
    Find("A")->SetActive(false);
    EXPECT_EQ(Listed(), "Inner B");
    const Ref<InteractiveItem> b = Get<InteractiveItem>("B");
    // A disabled item stays registered but is no longer hit. It leaves the list when its object is
    // destroyed.
    b->SetEnabled(false);
    EXPECT_TRUE(b->Registered());
    EXPECT_EQ(At(50, 5), "");
    Find("B")->Destroy();
    Frame();
    EXPECT_EQ(Listed(), "Inner");
}

TEST_F(InteractiveItemsTest, AnItemIsListedOnceAndOnItsOwnCanvas) {
    Lay(R"(<Object name="Item" size="9"> <InteractiveItem/> </Object> <Object name="Other"> <Canvas/> </Object>)");
    InteractiveItemRegistry& registry = InteractiveItemRegistry::Instance();
    const Ref<Canvas> own = canvas->GetComponent<Canvas>(), other = Get<Canvas>("Other");
    const Ref<InteractiveItem> item = Get<InteractiveItem>("Item");
    // Registering an item again must not list it twice, and a null canvas is ignored.
    registry.RegisterDraggableItemForCanvas(own, item);
    registry.RegisterDraggableItemForCanvas(nullptr, item);
    EXPECT_EQ(Listed(), "Item");

    // The item is moved while it is disabled, and enabling it lists it under the canvas that it
    // then belongs to.
    item->SetEnabled(false);
    item->Object().SetParent(Find("Other"));
    item->SetEnabled(true);
    EXPECT_EQ(Listed(), "");
    EXPECT_EQ(registry.GetDraggableItemsForCanvas(other), std::vector{item});
    registry.UnregisterDraggableItemForCanvas(other, item);
    EXPECT_FALSE(item->Registered());
    // A depth of -1 marks an item that is in no list.
    EXPECT_EQ(item->Depth(), -1);
    EXPECT_TRUE(registry.GetDraggableItemsForCanvas(other).empty());
}

TEST_F(InteractiveItemsTest, AnyGroupOnTheWayBlocksUpToOneThatIgnoresItsParents) {
    const std::string closed = "<CanvasGroup interactable='false'/>", open = "<CanvasGroup/>",
                      apart = "<CanvasGroup ignoreParents='true'/>";
    // Groups from the outermost object to the item's own, and whether the item is hit. One closed
    // group blocks the touch, but the search upwards ends at a group that ignores its parents. So
    // closed, apart, none is a hit, while apart, closed, open is not, because the closed group
    // lies below the one that stands apart.
    const std::tuple<std::string, std::string, std::string, bool> cases[] = {{"", "", "", true},
                                                                             {open, open, open, true},
                                                                             {closed, "", "", false},
                                                                             {closed, open, open, false},
                                                                             {open, closed, "", false},
                                                                             {closed, apart, "", true},
                                                                             {closed, apart, closed, false},
                                                                             {apart, closed, open, false}};
    for (const auto& [outer, middle, own, isHit] : cases) {
        Lay("<Object anchors='fill'>" + outer + "<Object anchors='fill'>" + middle
            + "<Object name='Item' anchors='fill'> <InteractiveItem/>" + own + "</Object></Object></Object>");
        EXPECT_EQ(At(5, 5), isHit ? "Item" : "") << outer << middle << own;
        // The board goes before the next case, so that its item cannot be hit as well.
        canvas->Destroy();
        Frame();
    }
}

TEST_F(InteractiveItemsTest, WhatAScrollViewCutsOffIsNotHitNorAreTheGraphicsOnIt) {
    Lay(R"(<Object name="View" rect="0 0 100 100"> <ScrollView content="#Content"/>
          <Object name="Content" rect="0 0 300 300">
            <Object name="Item" rect="80 0 60 60"> <Image/> <InteractiveItem/> </Object> </Object> </Object>)");
    // The image and the interactive item each give a hit, so the name comes twice. The object
    // spans 80 to 140 but the view ends at 100, so x = 110 hits neither.
    EXPECT_EQ(At(90, 10), "Item Item");
    EXPECT_EQ(At(110, 10), "");
}

TEST_F(InteractiveItemsTest, AnItemsDistanceCountsFromTheCamera) {
    const Ref<SceneObject> camera =
        Make(R"(<Object tag="MainCamera" at="0 0 -10"> <Camera orthographic="false"/> </Object>)");
    const Ref<SceneObject> board = Make(R"(<Object> <Canvas planeDistance="7"/> <InteractiveItemRaycaster/>
        <Object name="Item" anchors="fill"> <InteractiveItem/> </Object> </Object>)");
    Frame();
    // The middle of a screen of 640 by 1200 pixels.
    const std::vector<Hit> hits = HitTest::At({320, 600});
    ASSERT_EQ(hits.size(), 1u);
    // Distance counts from the camera's near plane, not from its position, so a canvas 7 away
    // gives 7 less that plane.
    EXPECT_NEAR(hits[0].distance, 7 - camera->GetComponent<Camera>()->nearPlane, 1e-3);
    // A negative z brings the item nearer to the camera, so its distance must shrink although its
    // canvas stays put.
    board->Find("Item")->SetLocalPosition({0, 0, -200});
    EXPECT_LT(HitTest::At({320, 600}).at(0).distance, hits[0].distance - 1);
    board->Find("Item")->SetLocalPosition({0, 0, -1000}); // behind the camera
    EXPECT_TRUE(HitTest::At({320, 600}).empty());
}

TEST_F(InteractiveItemsTest, ABlockerWaitsInUnscaledTime) {
    const InputBlocker blocker(InputBlockerType::Modal, 0.5f);
    // With game time stopped, just unscaled time can end the delay: 0.4 seconds fall short of 0.5,
    // and 0.55 pass it.
    Time::SetScale(0);
    Frame(0.4);
    EXPECT_FALSE(blocker.HasElapsedDelay());
    Frame(0.15);
    EXPECT_TRUE(blocker.HasElapsedDelay());
}

} // namespace
} // namespace Quarrow::Vexa
