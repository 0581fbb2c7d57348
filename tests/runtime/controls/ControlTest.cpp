/*
 * Drives buttons, toggles and sliders by finger, by key and from code, and checks both what they
 * report and how they look. Each fixture builds its objects from markup and turns the control's
 * events into words through Note; a test then compares the words since the last Heard with the
 * expected sequence. Looks are read from the scene itself: positions, sizes, colours and override
 * sprites. Times passed to Frame are chosen to fall inside or just past an animation, so changing
 * a duration means changing these numbers too.
 */
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/Slider.h"
#include "runtime/controls/Toggle.h"
#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Runtime {
namespace {

using Testing::Near;

class ButtonTest : public Testing::ControlsTest {
protected:
    // The label rests at y 2, and the pressed look moves it by -4, so LabelY runs between 2 and
    // -2. Its three looks change different things (place, colour, visibility), which lets a test
    // tell them apart.
    ButtonTest() {
        Show(R"(<CanvasGroup/>
                <Object name="Play" size="132 44"> <Image sprite="ui/button-sun"/> <Button/>
                  <Look> <when state="pressed" sprite="ui/button-sun-pressed"/> </Look>
                  <Object name="Label" at="0 2"> <Image color="ink"/>
                    <Look>
                      <when state="pressed" move="0 -4"/> <when state="off" color="off-text"/>
                      <when state="waiting" active="false"/>
                    </Look>
                  </Object>
                </Object>)");
        button = Get<Button>("Play");
        button->OnClick.Add([this] { Note("click"); });
    }
    float LabelY() const { return Find("Label")->AnchoredPosition().y; }
    bool ShowsPressedSprite() const { return bool(Get<Image>("Play")->OverrideSprite()); }

    Ref<Button> button;
};

TEST_F(ButtonTest, DropsOntoItsLipAndSpringsBack) {
    finger.Down(button);
    EXPECT_TRUE(ShowsPressedSprite());
    // Halfway down, the label is at 0, the middle between 2 and -2. After 0.051 seconds in all it
    // has to be exactly at the end.
    Frame(0.025);
    EXPECT_NEAR(LabelY(), 0, 0.01);
    Frame(0.026);
    EXPECT_EQ(LabelY(), -2);

    finger.MoveBy({0, 200});
    EXPECT_FALSE(ShowsPressedSprite());
    finger.MoveBy({0, -200});
    finger.Up();
    EXPECT_FALSE(ShowsPressedSprite());
    // On the way back the label overshoots its resting place of 2 before it settles there, hence a
    // value above 2.4 at 0.08 seconds.
    Frame(0.08);
    EXPECT_GT(LabelY(), 2.4);
    Frame(0.061);
    EXPECT_EQ(LabelY(), 2);
}

// The button is hidden in the middle of a press, with no release. It has to come back at rest at
// once, without playing the way back, and stay there in the frames after.
TEST_F(ButtonTest, IsAtRestWhenItComesBackFromBeingHidden) {
    finger.Down(button);
    Frames(2);
    button->Object().SetActive(false);
    button->Object().SetActive(true);
    EXPECT_EQ(LabelY(), 2);
    Frames(2);
    EXPECT_EQ(LabelY(), 2);
    EXPECT_FALSE(ShowsPressedSprite());
}

TEST_F(ButtonTest, TakesNoClickWhileItIsOffOrWaits) {
    const Ref<CanvasGroup> group = canvas->GetComponent<CanvasGroup>();
    // Each case holds a setter that blocks the button when given true, the label's colour while
    // blocked, and whether the label is shown. Waiting hides the label but leaves its colour at
    // ink, unlike the two ways of being off.
    const std::tuple<std::function<void(bool)>, const char*, bool> cases[] = {
        {[&](bool on) { button->SetInteractable(!on); }, "off-text", true},
        {[&](bool on) { group->SetInteractable(!on); }, "off-text", true},
        {[&](bool on) { button->SetWaiting(on); }, "ink", false}};
    for (const auto& [set, color, labelShown] : cases) {
        set(true);
        finger.Down(button);
        EXPECT_FALSE(ShowsPressedSprite());
        EXPECT_EQ(Get<Image>("Label")->color, Parse<Color>(color));
        EXPECT_EQ(Find("Label")->IsActive(), labelShown);
        finger.Up();
        EXPECT_EQ(Heard(), "");

        set(false);
        // The same button must work again after each case, with its normal look restored.
        finger.Tap(button);
        EXPECT_EQ(Heard(), "click");
        EXPECT_EQ(Get<Image>("Label")->color, Parse<Color>("ink"));
        EXPECT_TRUE(Find("Label")->IsActive());
    }
}

// The colour is changed before the off look covers it, and the copy is made while that look is on.
// Both must return to coral, neither to the ink of the markup nor, for the copy, to the off colour
// it was made with.
TEST_F(ButtonTest, KeepsWhatTheGameChangedAndSoDoesItsCopy) {
    Get<Image>("Label")->color = Parse<Color>("coral");
    button->SetInteractable(false);
    const Ref<Button> copy = Instantiate(button, canvas);
    for (const Ref<Button>& each : {button, copy}) {
        each->SetInteractable(true);
        EXPECT_EQ(each->Object().Find("Label")->GetComponent<Image>()->color, Parse<Color>("coral"));
    }
}

class ToggleTest : public Testing::ControlsTest {
protected:
    ToggleTest() {
        Show(R"(<Object name="Switch" size="52 30"> <Image/> <Toggle/>
                  <Object name="Knob"> <Look> <when state="on" move="22 0"/> </Look> </Object>
                </Object>
                <Object name="Tabs" rect="0 0 300 40"> <ToggleGroup plate="#Plate"/>
                  <Object name="Plate"> <SlidingPlate/> </Object>
                  <Object name="A" rect="0 0 100 40"> <Image/> <Toggle group="#Tabs"/> </Object>
                  <Object name="B" rect="100 0 200 40"> <Image/> <Toggle group="#Tabs"/> </Object>
                </Object>)");
        // The name is captured by value, because the handlers run long after the loop variable is
        // gone.
        for (const std::string name : {"Switch", "A", "B"})
            Get<Toggle>(name)->OnValueChanged.Add([=, this](bool on) { Note(name + (on ? "+" : "-")); });
    }
    float KnobX() const { return Find("Knob")->AnchoredPosition().x; }
};

// SetOn(true) on a toggle that is already on tells nothing. The silent change isn't told either,
// but it counts: the tap after it turns the toggle off.
TEST_F(ToggleTest, TellsEveryChangeButTheSilentOnes) {
    const Ref<Toggle> toggle = Get<Toggle>("Switch");
    finger.Tap(toggle);
    toggle->SetOn(true);
    toggle->SetOn(false);
    toggle->SetOnSilently(true);
    finger.Tap(toggle);
    EXPECT_EQ(Heard(), "Switch+ Switch- Switch-");
}

TEST_F(ToggleTest, TheKnobSlidesUnlessTheSwitchHasOnlyJustAppeared) {
    finger.Tap(Find("Switch"));
    Frame(0.09);
    // 0.875 is 1 - 0.5³, a cubic ease-out at half its time. The knob is then at 19.25 of its 22
    // units, and at 0.181 seconds it has arrived.
    EXPECT_NEAR(KnobX(), 22 * 0.875, 0.01);
    Frame(0.091);
    EXPECT_EQ(KnobX(), 22);

    // No frame passes between showing the switch and changing it, so the knob must jump to 0
    // rather than slide.
    Find("Switch")->SetActive(false);
    Find("Switch")->SetActive(true);
    Get<Toggle>("Switch")->SetOn(false);
    EXPECT_EQ(KnobX(), 0);
}

TEST_F(ToggleTest, AGroupHasAtMostOneOn) {
    const Ref<ToggleGroup> group = Get<ToggleGroup>("Tabs");
    EXPECT_EQ(group->Lit(), nullptr);
    for (const char* name : {"A", "A", "B"})
        finger.Tap(Find(name));
    // The second tap on A turns it off, so a group may also have none lit.
    EXPECT_EQ(Heard(), "A+ A- B+");

    // The switch is already on when it joins, and the newcomer wins: B goes off and tells so,
    // while the switch stays on until SetOn(false).
    Get<Toggle>("Switch")->SetOnSilently(true);
    Get<Toggle>("Switch")->SetGroup(group);
    Get<Toggle>("Switch")->SetOn(false);
    EXPECT_EQ(Heard(), "B- Switch-");
    EXPECT_EQ(group->Lit(), nullptr);
}

TEST_F(ToggleTest, ThePlateSlidesUnderTheLitOne) {
    finger.Tap(Find("A"));
    EXPECT_TRUE(Near(Find("Plate")->RectInParent().Max(), {100, 40}));
    finger.Tap(Find("B"));
    Frame(0.09);
    // The plate goes from A's left edge at 0 to B's at 100, and at half time it has covered 87.5,
    // the same easing as the knob's.
    EXPECT_NEAR(Find("Plate")->Inset(Edge::Left), 87.5, 0.1);
    Play(0.1);
    EXPECT_TRUE(Near(Find("Plate")->RectInParent().Max(), {300, 40}, 0.02f));
}

class SliderTest : public Testing::ControlsTest {
protected:
    SliderTest() {
        // The raw string needs a delimiter of its own, since SetValue(70) followed by a quote
        // would end a plain one.
        Show(
            R"xml(<Object name="Slider" size="228 40"> <Image/> <Slider min="0" max="100" value="50" knob="#Knob" fill="#Fill"/>
                  <Object anchors="fill" inset="14 0">
                    <Object name="Fill" anchors="fill"/> <Object name="Knob" size="28"/>
                  </Object>
                </Object>
                <Object name="More" rect="0 0 50 50"> <Image/> <Button onClick="#Slider.SetValue(70)"/> </Object>)xml");
        slider = Get<Slider>("Slider");
        slider->OnValueChanged.Add([this](float value) { Note(std::to_string(std::lround(value))); });
    }

    Ref<Slider> slider;
};

TEST_F(SliderTest, TheKnobFollowsFromWhereItWasGripped) {
    // The track is 228 - 2 * 14 = 200 units long for 100 values, so one value is 2 units or 4
    // pixels. A grip 20 pixels off the knob's middle changes nothing, the next 4 pixels give 51,
    // and the long move is held at 100.
    finger.Down(Testing::Spot(Find("Knob")).pixel + Vector2(20, 0));
    EXPECT_EQ(Heard(), "");
    finger.MoveBy({4, 0});
    finger.MoveBy({900, 300});
    finger.Up();
    EXPECT_EQ(Heard(), "51 100");

    // Pixel 220 is 100 pixels left of the middle, which is 25 values below 50. The press is far
    // from the knob, so the knob jumps there, and the fill takes 25% of 200 units.
    finger.Tap({220, 600});
    EXPECT_EQ(Heard(), "25");
    EXPECT_NEAR(Find("Fill")->Size().x, 50, 0.01);
    EXPECT_TRUE(Near(Testing::Spot(Find("Knob")).pixel, {220, 600}, 0.01f));
}

TEST_F(SliderTest, AFingerThatScrollsPastChangesNothing) {
    // The slider moves from the first canvas into the scroll view's rows, so the two compete for a
    // drag. A mostly vertical one scrolls and must leave the value alone, even though it begins on
    // the track; a mostly sideways one belongs to the slider.
    const Ref<SceneObject> row = slider->Object();
    Show(R"xml(<Object name="View" anchors="fill"> <Image/> <ScrollView content="#Rows" horizontal="false"/>
                 <Object name="Rows" anchors="top-fill" size="0 2000"/>
               </Object>)xml");
    const Ref<SceneObject> rows = Find("Rows");
    row->SetParent(rows, Keep::World);
    // Worked out anew for each use, as scrolling moves the row. 60 pixels right of the middle is
    // 15 values above 50, which gives the 65 below.
    const auto besideKnob = [&] { return Testing::Spot(row).pixel + Vector2(60, 0); };
    finger.Drag(besideKnob(), {10, 90});
    Play(1);
    const float scrolled = rows->AnchoredPosition().y;
    EXPECT_GT(scrolled, 30);
    EXPECT_EQ(Heard(), "");

    finger.Tap(besideKnob());
    EXPECT_EQ(Heard(), "65");
    finger.Drag(besideKnob(), {-900, 60});
    EXPECT_EQ(slider->Value(), 0);
    EXPECT_EQ(rows->AnchoredPosition().y, scrolled);
}

// What is heard, step by step: the button sets 70, the new range cuts it to 5, 9 is held at 5 and
// tells nothing, and 2.6 rounds to 3. Then Right gives 4, Home gives 1, and Left at the lower end
// is silent.
TEST_F(SliderTest, CodeAndKeysStayWithinTheRange) {
    finger.Tap(Find("More"));
    slider->SetRange(1, 5);
    slider->SetValue(9);
    slider->SetWholeNumbers(true);
    slider->SetValue(2.6f);
    // Read from the slider itself, because the words noted are rounded anyway and would hide a
    // 2.6.
    EXPECT_EQ(slider->Value(), 3);
    EventSystem::Select(slider);
    for (const Key key : {Key::Right, Key::Home, Key::Left})
        keyboard.Press(key);
    EXPECT_EQ(Heard(), "70 5 3 4 1");
}

} // namespace
} // namespace Quarrow::Runtime
