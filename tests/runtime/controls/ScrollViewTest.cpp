/*
 * Scrolls a list by finger, flick, wheel and keys, and checks where its content comes to rest. The
 * view is 400 units high and the content 2400, so it can scroll 2000 units, and the normalized
 * vertical position runs from 1 at the top to 0 at the bottom. Scrolled reads the position from
 * the content itself, and Upwards turns units into finger pixels. Since movement is spread over
 * frames, a test plays some time before it reads a resting place.
 */
#include "runtime/controls/ScrollView.h"
#include "runtime/controls/Button.h"
#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Runtime {
namespace {

class ScrollViewTest : public Testing::ControlsTest {
protected:
    ScrollViewTest() {
        Show(
            R"(<Object name="List" rect="0 100 320 400"> <Image/> <RectClip/> <ScrollView content="#Content" horizontal="false"/>
                  <Object name="Content" anchors="top-fill" size="0 2400">
                    <Object name="Row" rect="0 0 320 1000"> <Image/> <Button/> </Object>
                    <Object name="Last" rect="0 2000 320 50"> <Image/> <Button/> </Object>
                  </Object>
                </Object>)");
        list = Get<ScrollView>("List");
        content = list->content;
        Get<Button>("Row")->OnClick.Add([this] { Note("click"); });
    }
    // Zero at the top, positive once the content has moved up, and negative when it is pulled down
    // past its top.
    float Scrolled() const { return -content->Inset(Edge::Top); }
    static Vector2 Upwards(float units) { return {0, units * pixelsPerUnit}; }

    // Units that a finger travels before a press becomes a drag. They are lost to the content, so
    // tests add them to the way they want.
    static constexpr float threshold = 7;
    Ref<ScrollView> list;
    Ref<SceneObject> content;
};

TEST_F(ScrollViewTest, FollowsTheFingerAndClicksNoRow) {
    finger.Drag(list, Upwards(100 + threshold));
    Play(0.3);
    EXPECT_NEAR(Scrolled(), 100, 0.01);
    // 1 - 100 / 2000 = 0.95.
    EXPECT_NEAR(list->NormalizedPosition(Vertical), 0.95, 1e-5);
    EXPECT_EQ(Heard(), "");
    finger.Tap(list);
    EXPECT_EQ(Heard(), "click");
}

TEST_F(ScrollViewTest, CodeMayMoveTheContentDuringADrag) {
    finger.Down(list);
    finger.MoveBy(Upwards(50 + threshold));
    // The drag has to add to the place where the content now is: 50 + 1000 + 20 = 1070. Working
    // only from where the drag began would undo the 1000.
    content->SetAnchoredPosition(content->AnchoredPosition() + Vector2(0, 1000));
    finger.MoveBy(Upwards(20));
    EXPECT_NEAR(Scrolled(), 1070, 0.01);
}

TEST_F(ScrollViewTest, AFlickGoesTheSameWayAtAnyFrameRate) {
    for (const float start : {0.0f, 1600.0f}) {
        std::vector<Vector2> ways;
        for (const int rate : {20, 60, 240}) {
            // A start of 1600 gives 1 - 1600 / 2000 = 0.2, near enough to the bottom for the flick
            // to run past it.
            list->SetNormalizedPosition(Vertical, 1 - start / 2000);
            finger.frameTime = 1.0 / rate;
            finger.Flick(list, Upwards(150));
            Vector2& way = ways.emplace_back();
            for (int frame = 2; frame <= rate * 3; ++frame) {
                Frame(finger.frameTime);
                // The comparison picks the index, so x ends as the position after 0.3 seconds and
                // y as the one after 3 seconds, whatever the rate.
                way[frame > rate * 3 / 10] = Scrolled();
            }
            EXPECT_TRUE(Testing::Near(way, ways.front(), 2.5f)) << rate;
        }
        EXPECT_NEAR(ways.front().y, start == 0 ? 890 : 2000, 3);
        // From 1600 the content is beyond its end of 2000 at this moment, and y shows that it has
        // come back.
        EXPECT_GT(ways.front().x, start == 0 ? 400 : 2015);
    }
}

TEST_F(ScrollViewTest, APressCatchesGlidingContentWithoutAClick) {
    finger.Flick(list, Upwards(100));
    EXPECT_NEAR(list->Velocity().y, 970, 10);
    // This press stops the glide and is used up by that, although a button lies under the finger.
    finger.Tap(list);
    const float caught = Scrolled();
    Play(0.2);
    EXPECT_EQ(Scrolled(), caught);
    EXPECT_EQ(Heard(), "");
}

TEST_F(ScrollViewTest, AnElasticEndGivesAndAClampedOneHolds) {
    finger.Down(list);
    finger.MoveBy(Upwards(-200 - threshold), 0.2);
    // Past the end the content gives way by less than half of the 200 units pulled.
    EXPECT_NEAR(Scrolled(), -86.3, 0.1);
    // The pull is reckoned from the finger's whole way, -200 + 210 = 10. Adding to the resisted
    // position would give about 124.
    finger.MoveBy(Upwards(210), 0.1);
    EXPECT_NEAR(Scrolled(), 10, 0.1);
    finger.MoveBy(Upwards(-100));
    finger.Up();
    Play(1);
    EXPECT_EQ(Scrolled(), 0);
    EXPECT_EQ(list->Velocity(), Vector2());

    list->ends = ScrollView::Ends::Clamped;
    // Scrolled is 1800 here, so a flick of 150 would carry an elastic list past 2000.
    list->SetNormalizedPosition(Vertical, 0.1f);
    finger.Flick(list, Upwards(150));
    for (int frame = 0; frame < 20; ++frame, Frame())
        EXPECT_LE(Scrolled(), 2000);
    EXPECT_EQ(list->NormalizedPosition(Vertical), 0);
}

TEST_F(ScrollViewTest, SmallContentSettlesAtTheLeftAndTheTop) {
    list->horizontal = true;
    // Smaller than the view both ways, so there is nothing to scroll. The content returns to the
    // left and top edges, and the positions read 0 and 1.
    content->SetSize({200, 100});
    content->SetAnchoredPosition({-300, -50});
    Frames(3);
    EXPECT_GT(list->Velocity().x, 50);
    Play(1);
    EXPECT_TRUE(Testing::Near({content->Inset(Edge::Left), Scrolled()}, Vector2()));
    EXPECT_EQ(list->NormalizedPosition(Horizontal), 0);
    EXPECT_EQ(list->NormalizedPosition(Vertical), 1);
}

TEST_F(ScrollViewTest, HalvingTheWayToAPositionArrives) {
    // Leaves only 3 units to scroll. The way of 0.7 halved 22 times is about 2e-7, which is
    // reached only if small steps are not rounded away between writing and reading.
    content->SetSize(Vertical, 403);
    for (int step = 0; step < 22; ++step, Frame())
        list->SetNormalizedPosition(Vertical, Lerp(list->NormalizedPosition(Vertical), 0.3f, 0.5f));
    EXPECT_NEAR(list->NormalizedPosition(Vertical), 0.3f, 1e-6);
}

TEST_F(ScrollViewTest, WheelAndKeysScrollSmoothlyWithinTheEnds) {
    // The numbers are resting places, each starting from the one before. Three wheel steps of 51
    // add up to 153 although the first is still under way, and a page adds 360. Tabbing to Last,
    // which ends at 2050, stops at 1658, leaving 8 units below it.
    const std::pair<std::function<void()>, float> steps[] = {
        {[&] { finger.Wheel(list, {0, -1}), finger.Wheel(list, {0, -2}); }, 153},
        {[&] { keyboard.Press(Key::PageDown); }, 513},
        {[&] { finger.Wheel(list, {0, 50}); }, 0},
        {[&] { keyboard.Press(Key::Tab), keyboard.Press(Key::Tab); }, 1658},
        {[&] { keyboard.Press(Key::End); }, 2000}};
    for (const auto& [step, expected] : steps) {
        step();
        // Just after the input the content must still be well short of its goal, or it would have
        // jumped.
        EXPECT_GT(std::abs(Scrolled() - expected), 10);
        Play(0.7);
        EXPECT_NEAR(Scrolled(), expected, 0.01);
    }
}

TEST_F(ScrollViewTest, AnArrowScrollsBackWhatTheOtherHasScrolled) {
    // With no buttons left in the list, an arrow finds nothing to select there and scrolls
    // instead.
    for (const Ref<SceneObject>& row : content->Children())
        row->Destroy();
    for (const std::string name : {"Modes", "Places"})
        Make("<Object name='" + name + "' rect='0 " + (name == "Modes" ? "0" : "50")
                 + " 99 40'> <Image/> <Button/> </Object>",
             canvas);
    Play(1);
    EventSystem::Select(Get<Button>("Places"));
    // Up first takes back the two steps of 51 and only then moves the selection to Modes. Down
    // from Modes selects Places before it scrolls anything.
    const std::tuple<Key, float, std::string> presses[] = {{Key::Down, 51, "Places"}, {Key::Down, 102, "Places"},
                                                           {Key::Up, 51, "Places"},   {Key::Up, 0, "Places"},
                                                           {Key::Up, 0, "Modes"},     {Key::Down, 0, "Places"}};
    for (const auto& [key, scrolled, selected] : presses) {
        keyboard.Press(key);
        Play(0.7);
        EXPECT_NEAR(Scrolled(), scrolled, 0.01);
        EXPECT_EQ(SelectedName(), selected);
    }
}

TEST_F(ScrollViewTest, HiddenInADragItIsFreeAfterwards) {
    finger.Down(list);
    finger.MoveBy(Upwards(-100));
    list->Object().SetActive(false);
    // The finger lifts while the list is hidden. A list that still believed itself held would stay
    // pulled down instead of springing back.
    finger.Up();
    list->Object().SetActive(true);
    Play(1);
    EXPECT_EQ(Scrolled(), 0);
}

} // namespace
} // namespace Quarrow::Runtime
