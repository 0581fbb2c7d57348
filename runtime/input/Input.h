// Fingers, mouse and keys, as they stand in this frame. Positions are screen pixels from the lower left corner.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/input/Clipboard.h"
#include "runtime/input/Reports.h"

#include <deque>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <vector>

namespace Quarrow::Runtime {

/// A finger that is down. It is gone in the frame in which it lifts.
struct Touch {
    enum class Phase { Began, Moved, Stationary };

    int finger;
    Vector2 position;
    Phase phase;
    TouchKind kind;
    float radius;
};

/// A report takes effect with the next frame. Only where that would hide something from code that polls does it wait a
/// frame longer, with all behind it: every press is seen, so is the place where it ends, and so is the gap to the next.
///
/// A press that a control has taken is not seen here at all, neither as a touch nor as a mouse button.
class Input : public Service<Input> {
public:
    /// The oldest first. Holds for the frame.
    static std::span<const Touch> Touches() { return Current().touches; }
    /// Whether the last press came from a finger, so that both work on a machine that has a mouse too.
    static bool TouchSupported() { return Current().touchSupported; }
    /// Without it, a finger that comes while another is down is ignored.
    static bool MultiTouch() { return Current().multiTouch; }
    static void SetMultiTouch(bool value) { Current().multiTouch = value; }

    static Vector2 MousePosition() { return Current().mousePosition; }
    static bool IsHeld(MouseButton button);
    /// Whether the first touch also moves the mouse and holds its left button. On at first.
    static bool MouseFollowsTouches() { return Current().mouseFollowsTouches; }
    static void SetMouseFollowsTouches(bool value) { Current().mouseFollowsTouches = value; }
    /// The notches of this frame.
    static Vector2 Wheel() { return Current().wheel; }

    static bool IsHeld(Key key) { return Current().heldKeys.contains(key); }
    /// In this frame, even if it is up again. Repeats don't count.
    static bool WentDown(Key key) { return Current().pressedKeys.contains(key); }
    /// What was typed in this frame.
    static const std::string& TypedText() { return Current().typedText; }

    /// In g. It stays zero on a desktop, whose window has no such sensor to report.
    static Vector3 Acceleration() { return Current().acceleration; }

    // For the window.
    void Report(InputReport report);
    void ReportAcceleration(Vector3 value) { acceleration = value; }
    /// Cancels every press and lets go of every key, as when the window loses the focus.
    void CancelAll() { waiting.emplace_back(); }
    /// The place on the screen where the player is typing, if anywhere: text is to be reported, and a touch keyboard
    /// shown, only then.
    const std::optional<Rect>& TypingPlace() const { return typingPlace; }
    void UseClipboard(std::unique_ptr<Clipboard> value) { clipboard = std::move(value); }

    // For the controls.
    /// What took effect in this frame, in its order, without what made no sense: each release has had its press.
    std::span<const InputReport> Reports() const { return reports; }
    /// Hides a pointer's press, until it ends, from code that polls.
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
    // These tell whether the report made sense.
    bool Apply(const PointerInput& input);
    bool Apply(const WheelInput& input);
    bool Apply(const KeyInput& input);
    bool Apply(const TextInput& input);
    bool Begin(const PointerInput& input);
    bool Move(const PointerInput& input);
    bool End(const PointerInput& input);
    void LetGo();
    void ListTouches();

    std::deque<std::optional<InputReport>> waiting; // none cancels all
    std::vector<InputReport> reports;
    std::vector<Press> presses;
    std::vector<Touch> touches;
    std::set<Key> heldKeys, pressedKeys;
    std::string typedText;
    Vector2 mousePosition, wheel;
    Vector3 acceleration;
    std::optional<Rect> typingPlace;
    std::unique_ptr<Clipboard> clipboard = std::make_unique<Clipboard>();
    bool touchSupported = false, multiTouch = true, mouseFollowsTouches = true, pressEnded = false;
};

} // namespace Quarrow::Runtime
