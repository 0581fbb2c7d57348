/*
 * Checks how pointer and key input finds its way to objects: who gets a press or a drag, when a
 * press becomes a click, what stays selected, and where Tab and the arrows lead. Listener
 * components and button handlers note what reaches them, in order, and the tests compare the
 * words. BoardReader stands for code that polls Input beside the event system, and shows whether a
 * press on a control leaks through to it. Many tests run a table of cases on the same objects, so
 * cases restore what they change, and those that destroy the button come last.
 */
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/HitTest.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/format/Format.h"
#include "runtime/input/Input.h"
#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Runtime {
namespace {

using Testing::Finger;

// The two listeners below pass on their events by name through hear, which has to be set before an
// event arrives; Listen does so.
struct Listener : Component {
    std::function<void(const std::string&, PointerEvent&)> hear;
};

struct PressListener final : Listener, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler {
    void OnPointerDown(PointerEvent& event) override { hear("down", event); }
    void OnPointerUp(PointerEvent& event) override { hear("up", event); }
    void OnPointerClick(PointerEvent& event) override { hear("click", event); }
};

// Begin and drag carry the sideways delta in their word, cut to whole pixels, so a test sees how
// far each step went as well as its order.
struct DragListener final : Listener, IPotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler {
    void OnPotentialDrag(PointerEvent& event) override { hear("potential", event); }
    void OnBeginDrag(PointerEvent& event) override { hear("begin" + std::to_string(int(event.delta.x)), event); }
    void OnDrag(PointerEvent& event) override { hear("drag" + std::to_string(int(event.delta.x)), event); }
    void OnEndDrag(PointerEvent& event) override { hear("end", event); }
};

/// Polls as the board's gestures do: it skips a frame in which something is down and selected.
struct BoardReader final : Component {
    // While something is selected, a held press leaves tracking as it was. A press that begins on
    // a control is therefore not tracked, and its release isn't counted as a tap.
    void Update() override {
        const bool down = Input::TouchSupported() ? !Input::Touches().empty() : Input::IsHeld(MouseButton::Left);
        if (down && EventSystem::Selected())
            return;
        // Stores the new state and looks at the old one: a tap is counted in the frame where a
        // tracked press has ended.
        if (std::exchange(tracking, down) && !down)
            ++taps;
    }

    bool tracking = false;
    int taps = 0;
};

class EventSystemTest : public Testing::ControlsTest {
protected:
    // Icon lies in Row and Row in Panel, for events that climb to a parent. Pause and Quit stand
    // apart and note their names when clicked. Scrim covers the whole canvas once a test shows it.
    EventSystemTest() {
        Show(R"(<Object name="Panel" rect="0 0 320 200"> <Image/> <CanvasGroup/>
                  <Object name="Row" rect="0 0 320 50"> <Object name="Icon" anchors="fill"> <Image/> </Object> </Object>
                </Object>
                <Object name="Pause" rect="0 300 100 50"> <Image/> <Button/> </Object>
                <Object name="Quit" rect="200 300 100 50"> <Image/> <Button/> </Object>
                <Object name="Scrim" anchors="fill" active="false"> <Image/> </Object>)");
        for (const std::string name : {"Pause", "Quit"})
            Get<Button>(name)->OnClick.Add([=, this] { Note(name); });
    }

    // Adds a new component at each call, so one object may have several listeners, and returns it
    // so that a test can disable it or replace hear.
    template <class T>
    Ref<T> Listen(std::string_view name) {
        const Ref<T> listener = Find(name)->AddComponent<T>();
        listener->hear = [this](const std::string& what, PointerEvent&) { Note(what); };
        return listener;
    }

    // A pixel clear of the buttons, where a press is meant for the board.
    const Vector2 board{320, 200};
};

// Icon's listener is disabled, so the press goes on to Row and stops there, as the single "down"
// shows. Dragging is handled by Panel, further up, independently of the press.
TEST_F(EventSystemTest, EachKindGoesToTheNearestObjectThatHandlesIt) {
    Listen<PressListener>("Row");
    Listen<PressListener>("Panel");
    Listen<PressListener>("Icon")->SetEnabled(false);
    Listen<DragListener>("Panel");

    finger.Down(Find("Icon"));
    EXPECT_EQ(Heard(), "potential down");
    // 12 pixels are still too few for a drag, so the release makes a click.
    finger.MoveBy({6 * pixelsPerUnit, 0});
    finger.Up();
    EXPECT_EQ(Heard(), "up click");

    finger.Down(Find("Icon"));
    // The first 10 pixels tell nothing. At 20 the press is given up, which sends "up" without a
    // click, and the drag begins with the whole 20. The first drag step holds the 6 pixels beyond
    // a slack of 14, and later steps hold their full distance.
    finger.MoveBy({10, 0});
    finger.MoveBy({10, 0});
    finger.MoveBy({-20, 0});
    finger.Up();
    EXPECT_EQ(Heard(), "potential down up begin20 drag6 drag-20 end");
}

// Two listeners sit on the same object, and the first throws at each event. The second must still
// hear all three, and each failure is logged as an error of its own.
TEST_F(EventSystemTest, AFailingHandlerKeepsNothingFromTheNext) {
    Listen<PressListener>("Row")->hear = [](const std::string&, PointerEvent&) { throw Exception("broken"); };
    Listen<PressListener>("Row");
    finger.Tap(Find("Row"));
    EXPECT_EQ(Heard(), "down up click");
    EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST_F(EventSystemTest, WhatHappensBetweenPressAndReleaseDecidesTheClick) {
    const Ref<Button> pause = Get<Button>("Pause");
    // Each case holds a name for failure messages, what happens while the finger is down, and the
    // clicks expected after the release. Hiding or switching off the button ends the press even if
    // it is undone at once, while sliding off and back does not.
    const std::tuple<const char*, std::function<void()>, const char*> cases[] = {
        {"slid off and back", [&] { finger.MoveTo(board), finger.MoveTo(pause); }, "Pause"},
        {"slid to another", [&] { finger.MoveTo(Find("Quit")); }, ""},
        {"cancelled", [&] { finger.Cancel(); }, ""},
        {"focus lost", [&] { Input::Current().CancelAll(); }, ""},
        {"pooled and used again", [&] { pause->Object().SetActive(false), pause->Object().SetActive(true); }, ""},
        {"off for a moment", [&] { pause->SetInteractable(false), pause->SetInteractable(true); }, ""},
        {"another finger clicks", [&] { second.Tap(Find("Quit")); }, "Quit Pause"},
        {"destroyed", [&] { pause->Object().Destroy(), Frame(); }, ""}};
    for (const auto& [name, happen, clicks] : cases) {
        finger.Down(pause);
        happen();
        finger.Up();
        EXPECT_EQ(Heard(), clicks) << name;
    }
}

// The second finger flicks Row, whose drags go to Panel as well. Panel is already taken, so
// nothing is heard of the flick, not even a "potential", and the first finger's drag goes on
// undisturbed.
TEST_F(EventSystemTest, OnePointerDragsAnObjectAtATime) {
    Listen<DragListener>("Panel");
    finger.Down(Find("Panel"));
    second.Flick(Find("Row"), {100, 0});
    finger.MoveBy({20, 0});
    finger.Cancel();
    EXPECT_EQ(Heard(), "potential begin20 drag6 end");
}

TEST_F(EventSystemTest, TheSelectedElementLastsUntilItIsOfNoMoreUse) {
    const Ref<Button> pause = Get<Button>("Pause");
    // Pause moves into Panel so that hiding the panel or switching off its group affects it too.
    pause->Object().SetParent(Find("Panel"));
    const Ref<CanvasGroup> group = Get<CanvasGroup>("Panel");
    // Most endings are undone in the same breath, so the selection has to be dropped at the change
    // itself and must not come back afterwards. The tap at the start of each round proves that the
    // button can be selected again.
    const std::function<void()> endings[] = {[&] { finger.Down(board), finger.Up(); },
                                             [&] { finger.Tap(Find("Row")); },
                                             [&] { Find("Panel")->SetActive(false), Find("Panel")->SetActive(true); },
                                             [&] { pause->SetEnabled(false), pause->SetEnabled(true); },
                                             [&] { pause->SetWaiting(true), pause->SetWaiting(false); },
                                             [&] { group->SetInteractable(false), group->SetInteractable(true); },
                                             [&] { pause->Object().Destroy(), Frame(); }};
    for (const auto& end : endings) {
        finger.Tap(pause);
        EXPECT_EQ(SelectedName(), "Pause");
        end();
        EXPECT_EQ(SelectedName(), "") << &end - endings;
    }
}

TEST_F(EventSystemTest, APressOnAControlIsNeverATouchOnTheBoard) {
    const Ref<BoardReader> reader = canvas->AddComponent<BoardReader>();
    const Ref<Button> pause = Get<Button>("Pause");
    const Ref<SceneObject> object = pause->Object();
    // The reader polls touches or the mouse button depending on the device, so both kinds of
    // pointer are tried.
    for (const int pointer : {0, Finger::mouse}) {
        Finger hand(*this, pointer);
        // The cases include a button that is off, one hidden under the finger, one that hides
        // itself when clicked, and a press and release reported with no frame between them.
        const std::function<void()> presses[] = {
            [&] { hand.Tap(pause); },
            [&] { hand.Flick(pause, {0, -300}); },
            [&] { pause->SetInteractable(false), hand.Tap(pause); },
            [&] { hand.Down(pause), object->SetActive(false), Frames(3), hand.Up(); },
            [&] { pause->OnClick.Add([=] { object->SetActive(false); }), hand.Tap(pause), pause->OnClick.Clear(); },
            [&] {
                for (const auto kind : {PointerInput::Kind::Down, PointerInput::Kind::Up})
                    Input::Current().Report(PointerInput{kind, Testing::Spot(pause).pixel, pointer});
            }};
        for (const auto& press : presses) {
            press();
            Frames(3);
            EXPECT_EQ(reader->taps, 0) << &press - presses;
            // A tap on the board must count again straight away; otherwise a reader that had
            // stopped noticing anything would pass the check above.
            hand.Tap(board);
            EXPECT_EQ(std::exchange(reader->taps, 0), 1) << &press - presses;
            pause->SetInteractable(true);
            object->SetActive(true);
        }
    }
}

TEST_F(EventSystemTest, ADoubleClickPressesNothingThatTakesThePlaceOfWhatItHasClicked) {
    const Ref<BoardReader> reader = canvas->AddComponent<BoardReader>();
    const Ref<Button> pause = Get<Button>("Pause");
    // Done spans 0 to 80 by 280 to 360 units, so it covers the middle of Pause at 50, 325. A
    // second tap on the same pixel would land on it.
    const Ref<SceneObject> done = Make(R"(<Object name="Done" rect="0 280 80 80" active="false"> <Image/> <Button/>
                                          </Object>)",
                                       canvas);
    done->GetComponent<Button>()->OnClick.Add([this] { Note("Done"); });
    // Each case holds what takes the button's place, how it does so, the clicks expected and the
    // taps the board may see. The second tap is swallowed when it follows at once, but reaches
    // Done after 30 frames.
    const std::tuple<const char*, std::function<void()>, const char*, int> cases[] = {
        {"nothing", [] {}, "Pause Pause", 0},
        {"the board", [&] { pause->Object().SetActive(false); }, "Pause", 0},
        {"another button", [&] { done->SetActive(true); }, "Pause", 0},
        {"another button, some time later", [&] { done->SetActive(true), Frames(30); }, "Pause Done", 0},
        {"the board, on which a finger presses elsewhere", [&] { pause->Object().SetActive(false), finger.Tap(board); },
         "Pause", 1},
        {"the board, for good", [&] { pause->Object().Destroy(), Frame(); }, "Pause", 0}};
    for (const auto& [place, replace, clicks, taps] : cases) {
        // Taken before the first tap, since the button may be hidden or destroyed by the second.
        const Testing::Spot spot = pause;
        finger.Tap(spot);
        replace();
        finger.Tap(spot);
        Frames(3);
        EXPECT_EQ(Heard(), clicks) << place;
        EXPECT_EQ(std::exchange(reader->taps, 0), taps) << place;
        // Lets enough time pass that the next case's first tap isn't taken for the second half of
        // a double click.
        Frames(30);
        done->SetActive(false);
        if (pause)
            pause->Object().SetActive(true);
    }
}

TEST_F(EventSystemTest, APressBesideWhatWasJustClickedCounts) {
    const Ref<BoardReader> reader = canvas->AddComponent<BoardReader>();
    // Pause is 200 pixels wide, so 99 from its middle is just inside the edge and 103 is just
    // outside. The second tap is quick and close, yet it belongs to the board.
    const Vector2 edge = Testing::Spot(Find("Pause")).pixel + Vector2(99, 0);
    finger.Tap(edge);
    finger.Tap(edge + Vector2(4, 0));
    Frames(3);
    EXPECT_EQ(Heard(), "Pause");
    EXPECT_EQ(reader->taps, 1);
}

TEST_F(EventSystemTest, KeysReachOnlyWhatAFingerCould) {
    finger.Tap(Find("Pause"));
    // Space does nothing for a button selected by finger: the one click heard is the finger's own.
    // After Tab, further down, Space does press it.
    keyboard.Press(Key::Space);
    EXPECT_EQ(Heard(), "Pause");

    keyboard.Press(Key::Tab);
    keyboard.Press(Key::Enter);
    keyboard.Press({Key::LeftShift, Key::Tab});
    keyboard.Press(Key::Space);
    EXPECT_EQ(Heard(), "Quit Pause");

    // The scrim covers the buttons, so Enter no longer presses the selected one, Tab finds nothing
    // to go to, and the selection is dropped.
    Find("Scrim")->SetActive(true);
    keyboard.Press(Key::Enter);
    keyboard.Press(Key::Tab);
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(SelectedName(), "");
}

TEST_F(EventSystemTest, ArrowsLeadToTheNextControlInTheirDirection) {
    const Ref<SceneObject> grid = Make(R"(
        <Object name="Popup" anchors="fill" active="false"> <Image/>
          <Object name="1" rect="0 0 50 50"> <Image/> <Button/> </Object>
          <Object name="2" rect="60 0 50 50"> <Image/> <Button/> </Object>
          <Object name="3" rect="0 60 50 50"> <Image/> <Button/> </Object>
          <Object name="4" rect="60 60 50 50"> <Image/> <Button/> </Object>
          <Object name="Level" rect="0 120 110 20"> <Image/> <Slider/> </Object>
          <Object name="Start" rect="0 150 110 50"> <Image/> <Button tabStop="First"/> </Object>
          <Object name="Share" rect="0 270 200 50"> <Image/> <Button/> </Object>
          <Object name="Music" rect="200 330 50 20"> <Image/> <Toggle/> </Object>
          <Object name="Rules" rect="0 390 130 50"> <Image/> <Button/> </Object>
          <Object name="Name" rect="0 210 110 50">
            <Image/> <InputField label="#Typed"/> <Object name="Typed" anchors="fill"> <Text/> </Object>
          </Object>
        </Object>)",
                                       canvas);
    // The key goes down before the popup appears and is reported again, still held, once it is
    // there. That repeat must not select anything in the popup.
    for (const Key key : {Key::Up, Key::Tab}) {
        grid->SetActive(false);
        Input::Current().Report(KeyInput{key});
        Frame();
        grid->SetActive(true);
        Input::Current().Report(KeyInput{key});
        Frame();
        EXPECT_EQ(SelectedName(), "") << "a held key was meant for what was there before";
        Input::Current().CancelAll();
        Frame();
    }
    // Reports the key three times, as a held key repeats, and then releases it. From Start, Up
    // passes Level and 3 to reach 1, and Down takes the same three steps back. With nothing
    // selected, the whole hold gets no further than Start.
    const auto hold = [&](Key key) {
        for (int report = 0; report < 3; ++report)
            Input::Current().Report(KeyInput{key}), Frame();
        return Input::Current().CancelAll(), Frame(), SelectedName();
    };
    EXPECT_EQ(hold(Key::Up), "Start") << "the window may have got the focus back while it was held";
    EXPECT_EQ(hold(Key::Up), "1");
    EXPECT_EQ(hold(Key::Down), "Start");
    const auto press = [&](Key key) { return keyboard.Press(key), SelectedName(); };
    EXPECT_EQ(press(Key::Down), "Name");
    EXPECT_EQ(press(Key::Right), "Name") << "a field uses it";
    EXPECT_EQ(press(Key::Up), "Start");
    EXPECT_EQ(press(Key::Up), "Level");
    EXPECT_EQ(press(Key::Right), "Level") << "a slider uses it";
    grid->Find("Share")->GetComponent<Button>()->OnClick.Add([this] { Note("Share"); });
    // Level is selected and has no use for Enter. Share covers the middle of the canvas, 160, 300,
    // and must not be clicked in its stead.
    keyboard.Press(Key::Enter);
    EXPECT_EQ(Heard(), "") << "what lies in the middle of the screen isn't selected";
    EXPECT_EQ(press(Key::Up), "3");
    EXPECT_EQ(press(Key::Right), "4");
    // At the end of a row the selection stays where it is and doesn't wrap round.
    EXPECT_EQ(press(Key::Right), "4");
    EXPECT_EQ(press(Key::Up), "2");
    EXPECT_EQ(press(Key::Left), "1");
    EXPECT_EQ(press(Key::Down), "3");
    grid->Find("3")->GetComponent<Button>()->OnClick.Add([this] { Note("3"); });
    // After an arrow, Space leaves a button alone and Enter presses it. The switch further down
    // does take Space.
    keyboard.Press(Key::Space);
    EXPECT_EQ(Heard(), "");
    keyboard.Press(Key::Enter);
    EXPECT_EQ(Heard(), "3");

    EventSystem::Select(Get<Button>("Share"));
    EXPECT_EQ(press(Key::Left), "Share") << "what lies above isn't to the left, even if its middle is";
    // Music begins at x 200, just where Share ends, so they share no column. It is still chosen
    // before Rules, which lies under Share but one row further down.
    EXPECT_EQ(press(Key::Down), "Music") << "no row is left out";
    keyboard.Press(Key::Space);
    EXPECT_TRUE(Get<Toggle>("Music")->IsOn()) << "a switch takes it after an arrow, too";
    EXPECT_EQ(press(Key::Left), "Music") << "nothing else is in its row";
    EXPECT_EQ(press(Key::Down), "Rules");
}

// With 100 rows of 20 units, the counter sees how many points are probed for one arrow key. Fewer
// than 10 casts means that the search doesn't try each row.
TEST_F(EventSystemTest, AnArrowLooksForWhatIsWithinReachAroundItself) {
    struct Counter final : IRayCaster, Trackable {
        void Cast(Vector2, std::vector<Hit>&) override { ++casts; }
        int casts = 0;
    } counter;
    std::string rows;
    for (int row = 0; row < 100; ++row)
        rows += Format("<Object name='{0}' rect='0 {1} 320 20'> <Image/> <Button/> </Object>", row, 20 * row);
    Show("<Object anchors='fill'> <Image/> <ScrollView content='#Rows' horizontal='false'/>"
         "<Object name='Rows' anchors='top-fill' size='0 2000'>"
         + rows + "</Object> </Object>");
    EventSystem::Select(Get<Button>("20"));
    HitTest::Add({&counter, counter});
    keyboard.Press(Key::Up);
    // The counter is a local, so it has to be taken out before it goes out of scope.
    HitTest::Remove(counter);
    EXPECT_EQ(SelectedName(), "19");
    EXPECT_LT(counter.casts, 10);
}

// While the popup covers the canvas, Tab goes round inside it: from Rate, marked as first, to
// Never and Later, leaving out Film, whose tabStop is None.
TEST_F(EventSystemTest, TabBeginsWithTheFirstStopOfWhatHasAppeared) {
    const Ref<SceneObject> popup = Make(R"(
        <Object name="Popup" anchors="fill" active="false"> <Image/>
          <Object name="Never" rect="0 0 100 50"> <Image/> <Button/> </Object>
          <Object name="Film" rect="0 100 100 50"> <Image/> <Button tabStop="None"/> </Object>
          <Object name="Later" rect="0 200 100 50"> <Image/> <Button/> </Object>
          <Object name="Rate" rect="0 300 100 50"> <Image/> <Button tabStop="First"/> </Object>
        </Object>)",
                                        canvas);
    const auto tab = [&] { return keyboard.Press(Key::Tab), SelectedName(); };
    EXPECT_EQ(tab(), "Pause");
    for (int showing = 0; showing < 2; ++showing) {
        popup->SetActive(true);
        EXPECT_EQ(tab(), "Rate");
        EXPECT_EQ(tab(), "Never");
        EXPECT_EQ(tab(), "Later");
        // The first showing ends on Rate and the second on Later. Carrying on from Rate would lead
        // to Never, so finding Rate again shows that each showing starts afresh.
        if (showing == 0)
            EXPECT_EQ(tab(), "Rate");
        popup->SetActive(false);
    }
    EXPECT_EQ(tab(), "Quit") << "it goes on from the place where it was before";
}

} // namespace
} // namespace Quarrow::Runtime
