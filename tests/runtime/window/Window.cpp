/*
 * Checks how a window turns SDL's events into input, focus and pauses, where it opens, which part
 * of it the picture fills, and how frames are spaced. Events are pushed into SDL's queue and a
 * frame is drawn, since the window reads the queue as it draws. The tests of opening use SDL's
 * offscreen driver, which has to be chosen before a window is made. The last two tests need no
 * window and work on numbers alone.
 */
#include "runtime/core/Screen.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/Preferences.h"
#include "runtime/input/Input.h"
#include "runtime/window/FramePacer.h"
#include "runtime/window/WindowEvents.h"
#include "runtime/window/WindowPlace.h"
#include "tests/support/ScopedVariable.h"
#include "tests/support/StageTest.h"

#include <SDL2/SDL_events.h>
#include <SDL2/SDL_syswm.h>

namespace Quarrow::Testing {
namespace {

using namespace Runtime;
using namespace std::chrono_literals;

class Windows : public StageTest {
protected:
    Windows() : StageTest({100, 200}) { OpenWindow(); }

    // SDL copies the event into its queue and returns 1 when it was taken, so a filtered or
    // refused event fails here and not later.
    void Happen(SDL_Event event) {
        ASSERT_EQ(SDL_PushEvent(&event), 1);
        DrawnFrame();
    }
    // Fills one member of the SDL_Event union. The type is written last, as it shares its place
    // with the first field of each member.
    template <class Part>
    void Happen(Part SDL_Event::* part, std::uint32_t type, auto fill) {
        SDL_Event event{};
        fill(event.*part);
        event.type = type;
        Happen(event);
    }
    void HappenToTheWindow(std::uint8_t what) {
        Happen(&SDL_Event::window, SDL_WINDOWEVENT, [&](auto& e) { e.event = what; });
    }
};

TEST_F(Windows, ReportFingersFromBelowAndCancelThemWhenMinimised) {
    // SDL counts from the top: 0.25 of a height of 200 is 50 from above, which becomes 150 from
    // below.
    const auto finger = [&](std::uint32_t type, SDL_FingerID id) {
        Happen(&SDL_Event::tfinger, type, [&](auto& e) { e.fingerId = id, e.x = 0.5f, e.y = 0.25f; });
    };
    finger(SDL_FINGERDOWN, -1);
    // This number doesn't fit in 32 bits and the other is negative, so the window has to give out
    // small numbers of its own. The second finger stays 1 after the first has gone.
    finger(SDL_FINGERDOWN, 1LL << 40);
    finger(SDL_FINGERUP, -1);
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].finger, 1);
    EXPECT_EQ(Input::Touches()[0].position, Vector2(50, 150));

    HappenToTheWindow(SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_TRUE(Lifecycle::IsPaused());
    // A finger's lifting may never be reported once the window is minimised, so its touch must not
    // stay.
    EXPECT_TRUE(Input::Touches().empty());
    HappenToTheWindow(SDL_WINDOWEVENT_RESTORED);
    EXPECT_FALSE(Lifecycle::IsPaused());

    HappenToTheWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_FALSE(Lifecycle::IsFocused());
    finger(SDL_FINGERDOWN, 1);
    EXPECT_TRUE(Lifecycle::IsFocused()) << "whatever the window manager tells";
}

TEST_F(Windows, ReportTheMouseAndKeysAndRunUntilTheyAreClosed) {
    Happen(&SDL_Event::button, SDL_MOUSEBUTTONDOWN, [](auto& e) { e.button = SDL_BUTTON_LEFT, e.x = 10, e.y = 0; });
    EXPECT_TRUE(Input::IsHeld(MouseButton::Left));
    // The middle of the pixel is meant: column 10 becomes 10.5, and the top row of 200 becomes
    // 199.5.
    EXPECT_EQ(Input::MousePosition(), Vector2(10.5f, 199.5f));
    struct Press {
        SDL_Scancode place;
        SDL_Keycode code;
        Key key;
    };
    constexpr SDL_Keycode cyrillicCh = 0x447;
    // The letter on the key counts where it is a Latin one, so the key at A's place gives q on a
    // French keyboard. A Cyrillic letter falls back on the key's place, here x.
    for (const auto& [place, code, key] : {Press{SDL_SCANCODE_A, SDLK_a, Key('a')},
                                           {SDL_SCANCODE_A, SDLK_q, Key('q')}, // on a French keyboard
                                           {SDL_SCANCODE_X, cyrillicCh, Key('x')},
                                           {SDL_SCANCODE_LEFT, SDLK_LEFT, Key::Left}}) {
        Happen(&SDL_Event::key, SDL_KEYDOWN, [&](auto& e) { e.keysym.scancode = place, e.keysym.sym = code; });
        EXPECT_TRUE(Input::WentDown(key)) << code;
    }
    // Has to be in the queue before Run(), which would otherwise go on without end.
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
    Window::Current().Run();
    EXPECT_TRUE(Lifecycle::HasQuit());
}

TEST_F(Windows, LoseTheFocusWhileAnotherProgramKeepsTheKeyboard) {
    // SDL itself reports only where the focus goes.
    const auto focus = [&](int type, int mode) {
        SDL_SysWMmsg message{};
        message.subsystem = SDL_SYSWM_X11;
        message.msg.x11.event.xfocus = {.type = type, .mode = mode, .detail = NotifyAncestor};
        if (mode == NotifyWhileGrabbed)
            HappenToTheWindow(type == FocusIn ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST);
        // The event holds just a pointer to the local message. That is enough because Happen()
        // draws the frame that reads it before returning.
        Happen(&SDL_Event::syswm, SDL_SYSWMEVENT, [&](auto& e) { e.msg = &message; });
    };
    struct Step {
        const char* what;
        int type, mode;
        double seconds;
        bool isFocused;
    };
    // A grab counts as lost focus after about a second: 0.9 s is still a hotkey, 1.1 s a locked
    // screen. While the grab lasts, focus that comes back to the window changes nothing; its end
    // restores the focus at once.
    const Step steps[] = {{"a hotkey is held", FocusOut, NotifyGrab, 0.9, true},
                          {"and let go", FocusIn, NotifyUngrab, 60, true},
                          {"the screen is locked", FocusOut, NotifyGrab, 1.1, false},
                          {"and unlocked", FocusIn, NotifyUngrab, 0, true},
                          {"it is locked again", FocusOut, NotifyGrab, 60, false},
                          {"meanwhile another window opens", FocusOut, NotifyWhileGrabbed, 60, false},
                          {"and closes", FocusIn, NotifyWhileGrabbed, 60, false},
                          {"it is unlocked", FocusIn, NotifyUngrab, 0, true}};
    for (const auto& [what, type, mode, seconds, isFocused] : steps) {
        focus(type, mode);
        DrawnFrame(seconds);
        EXPECT_EQ(Lifecycle::IsFocused(), isFocused) << what;
    }
}

/// Windows as a player has them, but on a display that nobody sees.
class WindowsOnADesktop : public StageTest {
protected:
    void Show(double seconds) {
        clock.Advance(seconds);
        Window::Current().Frame();
    }

    // Set with the fixture, before a test constructs its window.
    const ScopedVariable driver{"SDL_VIDEODRIVER", "offscreen"};
};

TEST_F(WindowsOnADesktop, OpenInTheSizeThatTheLastOneHad) {
    // The first window is closed at the end of the inner block, and the next one has to find the
    // size it left. Its screen is the picture's part of that size, not the whole window.
    for (const Vector2& size : {Vector2(400, 700), {500, 600}}) {
        {
            Window window("Vexa");
            window.SetResolution(size);
            Show(0);
            Show(1);
        }
        const Window next("Vexa");
        EXPECT_EQ(Screen::Size(), Window::PictureIn(size).size);
    }
}

TEST_F(WindowsOnADesktop, FillTheirBarsWithAColour) {
    const Window window("Vexa", {}, Color::FromHex(0x0B2430));
    EXPECT_EQ(Renderer::Current().Capture().At(5, 5), Color::FromHex(0x0B2430));
}

TEST_F(WindowsOnADesktop, OpenWhereThereIsADesktop) {
    // New windows stand in the middle: (1920 - 440) / 2 is 740 and (1080 - 952) / 2 is 64. On the
    // small desktop (1366 - 280) / 2 is 543 and (740 - 606) / 2 is 67.
    const Rect first{{740, 64}, {440, 952}}, small{{0, 0}, {1366, 740}}, firstOnSmall{{543, 67}, {280, 606}};
    const Rect large{{0, 0}, {1920, 1080}}, second{{1920, 0}, {1920, 1080}};
    struct Case {
        const char* what;
        std::array<int, 4> stored;
        std::vector<Rect> desktops;
        Rect expected;
    };
    // A stored size that still fits is kept and centred when its monitor is gone: (1920 - 480) / 2
    // is 720. One that is too high or too narrow gives way to the first size. In the damaged case
    // top plus height would overflow an int.
    const Case cases[] = {
        {"nothing is stored", {}, {large}, first},
        {"it stays", {100, 50, 480, 1000}, {large}, {{100, 50}, {480, 1000}}},
        {"on the second monitor", {2000, 50, 480, 1000}, {large, second}, {{2000, 50}, {480, 1000}}},
        {"the second monitor is gone", {2000, 50, 480, 1000}, {large}, {{720, 40}, {480, 1000}}},
        {"the monitor is smaller", {100, 50, 480, 1000}, {small}, firstOnSmall},
        {"no window is so small", {100, 50, 3, 1000}, {large}, first},
        {"damaged", {-2147483647, 2147483647, 2147483647, 2147483647}, {large}, first},
    };
    for (const auto& [what, stored, desktops, expected] : cases) {
        // The keys stand in the order of the stored numbers: left, top, width, height.
        for (int i = 0; const char* key : {"WINDOW_LEFT", "WINDOW_TOP", "WINDOW_WIDTH", "WINDOW_HEIGHT"})
            Preferences::SetInt(key, stored[std::size_t(i++)]);
        EXPECT_EQ(WindowPlace::Next(desktops).area, expected) << what;
    }
}

// The picture is at most 9:16 wide and at most 19:8 high, and is centred in the rest. 1080 x 9 /
// 16 is 607.5, rounded to 608, which leaves 656 at each side; 320 x 19 / 8 is 760, which leaves
// 120 above and below.
TEST(WindowPicture, StaysThatOfAPhone) {
    EXPECT_EQ(Window::PictureIn({480, 1038}), (Rect{{0, 0}, {480, 1038}}));
    EXPECT_EQ(Window::PictureIn({1080, 1920}), (Rect{{0, 0}, {1080, 1920}}));
    EXPECT_EQ(Window::PictureIn({1920, 1080}), (Rect{{656, 0}, {608, 1080}}));
    EXPECT_EQ(Window::PictureIn({320, 1000}), (Rect{{0, 120}, {320, 760}}));

    // Each window unit is two pixels here. 330 becomes 660, less the bar of 656 is 4; 530 becomes
    // 1060, which is 20 from below.
    const WindowSpace fine{{960, 540}, {1920, 1080}, Window::PictureIn({1920, 1080})};
    EXPECT_EQ(fine.ToScreen({330, 530}), Vector2(4, 20));
    EXPECT_EQ(fine.FromScreen({4, 20}), Vector2(330, 530));
}

TEST(FramePace, HoldsItsRateAndDoesNotRushAfterAStall) {
    FramePacer pacer;
    Ticks now = 100s;
    // The time is a plain number that work and waits are added to, so nothing really sleeps.
    const auto play = [&](int frames, Ticks work) {
        const Ticks start = now;
        for (int frame = 0; frame < frames; ++frame) {
            now += work;
            now += pacer.Wait(now, 60);
        }
        return std::chrono::duration<double>(now - start).count();
    };
    // The 3 ms of work have to count towards each sixtieth of a second; added on top they would
    // make 11.8 seconds.
    EXPECT_NEAR(play(600, 3ms), 10, 0.06);
    // A stall gets no further wait. The 60 frames after it still take a second, though 300 frames'
    // worth of time was missed.
    EXPECT_DOUBLE_EQ(play(1, 5s), 5);
    EXPECT_NEAR(play(60, 0ms), 1, 0.02);
    // Each frame takes a little longer than a sixtieth by itself, so the pacer must add next to
    // nothing to the 10.0002 seconds.
    EXPECT_NEAR(play(600, 16'667us), 10, 0.001); // a display sets the pace
}

} // namespace
} // namespace Quarrow::Testing
