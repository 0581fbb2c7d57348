/*
 * Drags, flicks and auto-scrolls three nested scroll rects and compares how far each has moved.
 * The page goes only up and down, while the shelf and the strip go only sideways and pass events
 * to their parents, so a drag across a list's own direction has to move one further out. The
 * fixture builds this tree anew for each test, and Scrolled reads all three offsets at once. The
 * later tests cover gliding and the scroll target, both of which go on over frames.
 */
#include "ui/widgets/layout/QWScrollRect.h"

#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Vexa {
namespace {

/// An upright page holds a sideways shelf, which holds a sideways strip.
class QWScrollRectTest : public Testing::ControlsTest {
protected:
    QWScrollRectTest() {
        Show(R"(<Object name="Page" rect="0 0 320 400"> <Image/> <QWScrollRect content="#Rows" horizontal="false"/>
                  <Object name="Rows" anchors="top-fill" size="0 4400">
                    <Object name="Shelf" rect="0 200 320 200">
                      <Image/> <QWScrollRect content="#Cards" vertical="false" enableSendEventsToParent="true"/>
                      <Object name="Cards" anchors="left-fill" size="1000 0">
                        <Object name="Strip" rect="0 0 320 50">
                          <Image/> <QWScrollRect content="#Chips" vertical="false" enableSendEventsToParent="true"/>
                          <Object name="Chips" anchors="left-fill" size="1000 0"/>
                        </Object>
                      </Object>
                    </Object>
                  </Object>
                </Object>)");
        page = Get<QWScrollRect>("Page");
        shelf = Get<QWScrollRect>("Shelf");
        strip = Get<QWScrollRect>("Strip");
    }
    /// Of page, shelf and strip.
    Vector3 Scrolled() const {
        // Content pulled past the edge has a negative inset there, so the sign is turned: an inset
        // of -60 at the top reads as 60 scrolled.
        return -Vector3(page->content->Inset(Edge::Top), shelf->content->Inset(Edge::Left),
                        strip->content->Inset(Edge::Left));
    }
    /// The pixels that scroll so many units, with the way before a drag begins.
    static Vector2 Pull(Vector2 units) { return (units + glm::sign(units) * 7.0f) * pixelsPerUnit; }

    Ref<QWScrollRect> page, shelf, strip;
};

TEST_F(QWScrollRectTest, EachDragMovesTheListThatGoesItsWayAndIsReported) {
    shelf->onPointerDown.Add([this](QWScrollRect&) { Note("down"); });
    shelf->onDragBegin.Add([this](auto&) { Note("begin"); });
    shelf->onDrag.Add([this](auto&) { Note("drag"); });
    shelf->onDragEnd.Add([this](auto&) { Note("end"); });
    shelf->onPointerUp.Add([this](QWScrollRect&) { Note("up"); });

    // Pull adds 7 units along the drag only, as the sign of 0 is 0: {-40, 0} becomes -47 units
    // sideways and none upwards, of which 40 scroll the shelf.
    finger.Drag(shelf, Pull({-40, 0}));
    EXPECT_TRUE(Testing::Near(Scrolled(), {0, 40, 0}));
    // Drops the notes of the first drag, so that the comparison below sees only those of the
    // second.
    Heard();
    finger.Drag(shelf, Pull({0, 60}), 0);
    EXPECT_TRUE(Testing::Near(Scrolled(), {60, 40, 0}));
    EXPECT_EQ(Heard(), "down begin drag up end");

    // With passing on switched off, the same upward drag no longer reaches the page, which stays
    // at 60.
    shelf->enableSendEventsToParent = false;
    finger.Drag(shelf, Pull({0, 60}));
    EXPECT_TRUE(Testing::Near(Scrolled(), {60, 40, 0}));
}

TEST_F(QWScrollRectTest, ADragThatIsPassedOnTwiceOrBothWaysCountsOnce) {
    finger.Drag(strip, Pull({0, 30}));
    EXPECT_TRUE(Testing::Near(Scrolled(), {30, 0, 0}));
    // Events now travel down as well as up, so one drag could reach a list by more than one way.
    // The page must still gain 30, not a multiple of it, and the sideways drag below moves shelf
    // and strip by 20 each.
    page->enableSendEventsToChildren = shelf->enableSendEventsToChildren = true;
    finger.Drag(strip, Pull({0, 30}));
    EXPECT_TRUE(Testing::Near(Scrolled(), {60, 0, 0}));
    finger.Drag(shelf, Pull({-20, 0}));
    EXPECT_TRUE(Testing::Near(Scrolled(), {60, 20, 20}));
}

TEST_F(QWScrollRectTest, AListThatIsHiddenDuringItsDragLetsGoOfThoseAroundIt) {
    finger.Down(shelf);
    finger.MoveBy(Pull({0, 30}));
    EXPECT_TRUE(page->IsDragged());
    // The page is dragged only through the shelf, so hiding the shelf has to release the page too,
    // though the finger is still down.
    shelf->Object().SetActive(false);
    EXPECT_FALSE(page->IsDragged() || page->IsDragging() || shelf->IsDragging());
}

TEST_F(QWScrollRectTest, TellsHowFarItGlidesUntilAPressInsideCatchesIt) {
    float glided = 0;
    page->onGlide.Add([&](Vector2 way) { glided += way.y; });
    finger.Flick(shelf, Pull({0, 30}));
    const float from = Scrolled().x;
    // The flick may already have reported some gliding, so the sum starts again at the moment when
    // from is read.
    glided = 0;
    Play(0.3);
    EXPECT_GT(glided, 30);
    EXPECT_NEAR(glided, Scrolled().x - from, 3);

    finger.Down(shelf);
    glided = 0;
    Play(0.3);
    EXPECT_EQ(glided, 0);
}

TEST_F(QWScrollRectTest, ScrollsToATargetInLimitedStepsAndArrivesExactly) {
    page->SetScrollTarget(-0.3f);
    Frame();
    // One frame moves 400 * 0.75 = 300 units, measured against the 4400 of the content: from 1 at
    // the top to about 0.932. A target below 0 still sets the page moving.
    EXPECT_NEAR(page->NormalizedPosition(Vertical), 1 - 400 * 0.75 / 4400, 1e-6);
    for (const auto& [target, speed] : {std::pair(0.0f, 0.5f), {0.4f, 0.5f}, {1.7f, 0.02f}}) {
        page->autoScrollSpeed = speed;
        page->SetScrollTarget(target);
        // Slower speeds get more time: 0.6 seconds at 0.5, and 15 at 0.02. The target 1.7 ends at
        // 1, and the exact comparison means that the last step lands on the target instead of near
        // it.
        Play(0.3 / speed);
        EXPECT_EQ(page->ScrollTarget(), QWScrollRect::noTarget);
        EXPECT_EQ(page->NormalizedPosition(Vertical), std::min(target, 1.0f));
    }
    page->SetScrollTarget(1);
    Frame();
    EXPECT_EQ(page->ScrollTarget(), QWScrollRect::noTarget);
}

TEST_F(QWScrollRectTest, ADragEndsTheScrollToATarget) {
    finger.Down(page);
    // The target is set after the press, so it is the movement that has to clear it. The page then
    // lies at the 10 units of the drag, with no automatic step added.
    page->SetScrollTarget(0);
    finger.MoveBy(Pull({0, 10}));
    EXPECT_EQ(page->ScrollTarget(), QWScrollRect::noTarget);
    EXPECT_NEAR(Scrolled().x, 10, 0.01);
}

} // namespace
} // namespace Quarrow::Vexa
