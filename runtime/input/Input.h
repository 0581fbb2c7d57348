// The fingers, the mouse and the keys in this frame. Positions are screen pixels from the lower left corner.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/input/Clipboard.h"
#include "runtime/input/Reports.h"

#include <algorithm>
#include <deque>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <vector>

namespace Quarrow::Runtime {

/// A finger on the screen. It is gone in the frame in which it lifts.
struct Touch {
    enum class Phase { Began, Moved, Stationary };

    int finger;
    Vector2 position;
    Phase phase;
    TouchKind kind;
    float radius;
};

/// A report takes effect in the next frame. It waits for another one, with all reports behind it, if code that polls
/// would miss something otherwise: a short press, the place where a press ends, or the gap between two presses.
///
/// Touches and IsHeld leave out the presses that a control has claimed.
class Input : public Service<Input> {
public:
    /// The oldest touch comes first. The span is valid for this frame.
    static std::span<const Touch> Touches() { return Current().touches; }
    /// Whether the last press came from a finger, so that a machine with a touch screen and a mouse can use both.
    static bool TouchSupported() { return Current().touchSupported; }
    /// If this is off, a finger that comes down while another is down is ignored.
    static bool MultiTouch() { return Current().multiTouch; }
    static void SetMultiTouch(bool value) { Current().multiTouch = value; }

    static Vector2 MousePosition() { return Current().mousePosition; }
    static bool IsHeld(MouseButton button);
    /// Whether the first touch also moves the mouse and holds its left button. This is on by default.
    static void SetMouseFollowsTouches(bool value) { Current().mouseFollowsTouches = value; }

    static bool IsHeld(Key key) { return Current().heldKeys.contains(key); }
    /// The keys that were pressed in this frame, in the order of the presses, even if they are up again. The repeats of
    /// a held key don't count.
    static std::span<const Key> PressedKeys() { return Current().pressedKeys; }
    static bool WentDown(Key key) { return std::ranges::count(PressedKeys(), key) > 0; }

    /// In units of g. It is zero on a desktop, which has no sensor for it.
    static Vector3 Acceleration() { return {}; }

    // These are for the window, which reports what the player does.
    void Report(InputReport report);
    /// Cancels every press and releases every key, as when the window loses the focus.
    void CancelAll() { waiting.emplace_back(); }
    /// The rect on the screen where the player is typing, or empty. The window reports text and shows a touch keyboard
    /// only while it is set.
    const std::optional<Rect>& TypingPlace() const { return typingPlace; }
    void UseClipboard(std::unique_ptr<Clipboard> value) { clipboard = std::move(value); }

    // These are for the controls.
    /// The reports that took effect in this frame, in their order. Those that make no sense, such as a release without
    /// a press, are left out.
    std::span<const InputReport> Reports() const { return reports; }
    /// Hides a pointer's press from Touches and IsHeld until it ends.
    void Claim(int pointer);
    void SetTypingPlace(std::optional<Rect> place) { typingPlace = place; }
    Clipboard& TheClipboard() const { return *clipboard; }

    void BeginFrame();

private:
    /// A finger or a button of the mouse that is down.
    struct Press {
        PointerInput last;
        Touch::Phase phase = Touch::Phase::Began;
        bool claimed = false;
    };

    std::vector<Press>::iterator Find(const PointerInput& input);
    bool MustWait(const std::optional<InputReport>& report);
    // These return false if the report makes no sense, such as a release without a press.
    bool Apply(const PointerInput& input);
    bool Apply(const WheelInput&) { return true; }
    bool Apply(const KeyInput& input);
    bool Apply(const TextInput&) { return true; }
    bool Begin(const PointerInput& input);
    bool Move(const PointerInput& input);
    bool End(const PointerInput& input);
    void LetGo();
    void ListTouches();

    std::deque<std::optional<InputReport>> waiting; // an empty one stands for CancelAll
    std::vector<InputReport> reports;
    std::vector<Press> presses;
    std::vector<Touch> touches;
    std::set<Key> heldKeys;
    std::vector<Key> pressedKeys;
    Vector2 mousePosition;
    std::optional<Rect> typingPlace;
    std::unique_ptr<Clipboard> clipboard = std::make_unique<Clipboard>();
    bool touchSupported = false, multiTouch = true, mouseFollowsTouches = true, pressEnded = false;
};

} // namespace Quarrow::Runtime
