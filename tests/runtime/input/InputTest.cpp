/*
 * Checks how reports of pointers and keys, which may come in any number between two frames, become
 * the state that game code polls once a frame. The tests queue reports, run frames, and read the
 * state; a report shows no effect until a frame has run. Where reports of one frame would hide
 * each other, some wait for a later frame, so the tests compare the sequence over several frames.
 */
#include "runtime/input/Input.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

using enum PointerInput::Kind;
constexpr int mouse = PointerInput::mouse;

class InputTest : public Testing::StageTest {
protected:
    // Only hands the reports over, in order. They count from the next Frame on.
    void Report(std::initializer_list<InputReport> reports) {
        for (const InputReport& report : reports)
            Input::Current().Report(report);
    }
    /// What polling sees in each of the next frames: the x of what is down, "-" for nothing.
    std::string Poll(int frames) {
        std::string seen;
        for (int frame = 0; frame < frames; ++frame) {
            // The frame runs first, so the first entry already shows the reports made before the
            // call.
            Frame();
            std::string down;
            // Several touches are joined without a space: x 1, 5 and 6 read as 156.
            for (const Touch& touch : Input::Touches())
                down += std::to_string(int(touch.position.x));
            // The mouse is asked only when no touch is down, so one expected text serves for a
            // finger and for the mouse.
            if (down.empty() && Input::IsHeld(MouseButton::Left))
                down = std::to_string(int(Input::MousePosition().x));
            seen += (frame ? " " : "") + (down.empty() ? "-" : down);
        }
        return seen;
    }
    static PointerInput At(PointerInput::Kind kind, float x, int pointer = 0) { return {kind, {x, 0}, pointer}; }
};

TEST_F(InputTest, PollingMissesNothingOfWhatComesWithinOneFrame) {
    for (const int pointer : {mouse, 0}) {
        Report({At(Down, 1, pointer), At(Up, 1, pointer), At(Down, 2, pointer), At(Move, 3, pointer)});
        // The press at 1 and its release get a frame each, or the click would be lost. The second
        // press and its move don't hide each other and share the third frame, which sees only the
        // 3.
        EXPECT_EQ(Poll(4), "1 - 3 3");
        Report({At(Move, 4, pointer), At(Up, 4, pointer)});
        // The release came with a move to 4, so that place is shown for a frame before the pointer
        // goes up.
        EXPECT_EQ(Poll(2), "4 -");
    }
}

TEST_F(InputTest, APressAndAQuietReleaseShowInTheNextFrame) {
    Report({At(Down, 1)});
    EXPECT_EQ(Poll(1), "1");
    Report({At(Up, 1)});
    // The release is where the pointer already was, so there is nothing to show first and it
    // counts at once.
    EXPECT_EQ(Poll(1), "-");
}

TEST_F(InputTest, OneFingerInPlaceOfAnotherIsNoMovement) {
    Report({At(Down, 1, 7)});
    Frame();
    Report({At(Up, 1, 7), At(Down, 9, 8)});
    // The new finger waits a frame. Otherwise what follows the touch would see one pointer jump
    // from 1 to 9.
    EXPECT_EQ(Poll(2), "- 9");
}

TEST_F(InputTest, TouchesKeepTheirOrderAndTellTheirPhase) {
    Report({PointerInput{Down, {1, 0}, 9, 12, TouchKind::Stylus}, At(Down, 2, 3)});
    Frame();
    // Pointers 44 and 45 never went down, so their move and release must be ignored.
    Report({At(Move, 5, 3), At(Down, 6, 1), At(Move, 8, 44), At(Up, 8, 45)});
    // The order is that of the presses, and not of the pointer numbers 9, 3 and 1.
    EXPECT_EQ(Poll(1), "156");
    const auto touches = Input::Touches();
    EXPECT_EQ(touches[0].kind, TouchKind::Stylus);
    EXPECT_EQ(touches[0].radius, 12);
    EXPECT_EQ(touches[0].phase, Touch::Phase::Stationary);
    EXPECT_EQ(touches[1].phase, Touch::Phase::Moved);
    EXPECT_EQ(touches[2].phase, Touch::Phase::Began);
}

TEST_F(InputTest, TheSwitchesForMultiTouchAndTheMouse) {
    Input::SetMultiTouch(false);
    Report({At(Down, 1), At(Down, 2, 1)});
    EXPECT_EQ(Poll(1), "1");
    EXPECT_TRUE(Input::TouchSupported());
    EXPECT_TRUE(Input::IsHeld(MouseButton::Left));

    Input::SetMouseFollowsTouches(false);
    Report({At(Move, 5)});
    Frame();
    // The finger is still down, but the button it held is let go and the mouse stays at its last
    // place, 1.
    EXPECT_FALSE(Input::IsHeld(MouseButton::Left));
    EXPECT_EQ(Input::MousePosition().x, 1);

    Report({At(Down, 7, mouse)});
    Frame();
    // The answer follows the latest kind of pointer, even though the finger has not been lifted.
    EXPECT_FALSE(Input::TouchSupported());
}

TEST_F(InputTest, KeysGoDownForOneFrame) {
    Report({KeyInput{Key::LeftControl}, KeyInput{Key('1')}, KeyInput{Key('1'), false}});
    Frame();
    // Pressed and released between two frames, the key still counts as having gone down, though it
    // is no longer held.
    EXPECT_TRUE(Input::WentDown(Key('1')));
    EXPECT_FALSE(Input::IsHeld(Key('1')));

    // A repeated report for a key that is already held is no new press.
    Report({KeyInput{Key::LeftControl}});
    Frame();
    EXPECT_TRUE(Input::IsHeld(Key::LeftControl));
    EXPECT_FALSE(Input::WentDown(Key::LeftControl) || Input::WentDown(Key('1')));
}

TEST_F(InputTest, LosingTheFocusLetsGoOfEverything) {
    Report({At(Down, 1), At(Down, 2, mouse), KeyInput{Key::LeftShift}});
    Frame();
    Input::Current().CancelAll();
    // No release was reported for the finger, the mouse or the key, so without the cancel they
    // would stay down.
    EXPECT_EQ(Poll(1), "-");
    EXPECT_FALSE(Input::IsHeld(Key::LeftShift));
}

} // namespace
} // namespace Quarrow::Runtime
