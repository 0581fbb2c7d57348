/*
 * Passes pointer, text and key events to a line editor that changes `value` in place, then shows
 * the result. Handlers therefore copy the text before an edit, so that NotifyIfOtherThan can
 * compare the two. Typing and keys don't redraw the text themselves: while the field is focused,
 * LateUpdate calls Show. Show sets the label's content before anything is measured, and scrolls
 * before it places the caret, as each step uses the result of the one before.
 */
#include "runtime/controls/InputField.h"

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/input/Input.h"
#include "runtime/text/Text.h"

#include <cmath>

namespace Quarrow::Runtime {

namespace {

const Registered<InputField> registeredInputField;

/// The caret shows for half of this time.
constexpr double blinkSeconds = 1.06;

/// The call gets the text as it is; so does each handler, also after an earlier one changed it.
void Raise(const Event<const std::string&>& event, const std::string& text, const Call& call = {}) {
    Guarded("an input field's event", [&] {
        call(std::string(text));
        event(text);
    });
}

/// Puts it from the left edge of its parent, and leaves its height alone.
void Place(SceneObject& object, bool shown, float left, float width) {
    object.SetActive(shown);
    object.SetInsetAndSize(Edge::Left, left, width);
}

} // namespace

void InputField::Fields(FieldList& f) {
    Control::Fields(f);
    f("text", &InputField::value)("error", &InputField::error);
    f("characterLimit", &InputField::characterLimit)("allowedCharacters", &InputField::allowedCharacters);
    f("label", &InputField::label)("placeholder", &InputField::placeholder);
    f("caret", &InputField::caret)("selection", &InputField::selection);
    f("onValueChanged", &InputField::onValueChanged).Operation("Focus", &InputField::Focus);
}

void InputField::OnCreate() {
    TextStyle style = label->Style();
    style.richText = false;
    style.wrap = false;
    style.align = TextAlign::Left;
    style.overflow = TextOverflow::Visible;
    label->SetStyle(style);
    // Fields sets `value` without the editor's knowledge, so the caret still stands at 0 and has
    // to be moved to the end.
    editor.Move(LineEditor::Step::Line, true, false);
}

void InputField::OnEnable() {
    Control::OnEnable();
    Show();
}

void InputField::SetValue(std::string_view text) {
    const std::string before = value;
    SetValueSilently(text);
    NotifyIfOtherThan(before);
}

void InputField::SetValueSilently(std::string_view text) {
    editor.Replace(text, Rules());
    Show();
}

void InputField::NotifyIfOtherThan(const std::string& before) {
    // The order matters: an unchanged text mustn't set `notifying`, or later changes would go
    // unreported. A change made by a handler finds it set and returns here.
    if (value == before || std::exchange(notifying, true))
        return;
    Raise(OnValueChanged, value, onValueChanged);
    notifying = false;
}

void InputField::Focus() {
    editor.Move(LineEditor::Step::Line, true, false);
    EventSystem::Select(this);
}

bool InputField::IsIn(ControlState state) const {
    if (state == ControlState::Typing)
        return focused;
    return state == ControlState::Error ? error : Control::IsIn(state);
}

void InputField::OnSelected() {
    focused = true;
    lastTouched = Time::UnscaledNow();
    ShowStates();
    Show();
}

void InputField::OnDeselected() {
    focused = false;
    Input::Current().SetTypingPlace({});
    editor.Move(LineEditor::Step::Line, true, false);
    ShowStates();
    Show();
    // Raised last, so that handlers find the field unfocused and its selection dropped.
    Raise(OnEndEdit, value);
}

void InputField::OnPointerDown(PointerEvent& event) {
    PointAt(event.position, false);
}

void InputField::OnDrag(PointerEvent& event) {
    PointAt(event.position, true);
}

void InputField::PointAt(Vector2 screenPoint, bool selecting) {
    // The label itself moves when the text scrolls, so a point in its space needs no correction by
    // `scrolled`.
    if (const std::optional<Vector2> point = ScreenToLocal(label->Object(), screenPoint); point && focused) {
        editor.MoveTo(label->OffsetNear(*point), selecting);
        lastTouched = Time::UnscaledNow();
    }
}

void InputField::OnText(const std::string& typed) {
    const std::string before = value;
    editor.Insert(typed, Rules());
    lastTouched = Time::UnscaledNow();
    NotifyIfOtherThan(before);
}

bool InputField::OnKey(const KeyEvent& event) {
    if (!focused || event.key == Key::Up || event.key == Key::Down) // these lead to the next control
        return false;
    if (event.key == Key::Enter || event.key == Key::Escape) {
        // Deselecting leads to OnEndEdit, so this has to come before OnSubmit. Escape keeps the
        // edited text too.
        EventSystem::Select(nullptr);
        if (event.key == Key::Enter)
            Raise(OnSubmit, value);
        return true;
    }
    const std::string before = value;
    Edit(event);
    if (event.control)
        Shortcut(event.key);
    lastTouched = Time::UnscaledNow();
    NotifyIfOtherThan(before);
    // Also for keys that did nothing here, such as PageUp, so that a handler farther up doesn't
    // act on them during typing.
    return true;
}

void InputField::Edit(const KeyEvent& event) {
    const auto step = event.control ? LineEditor::Step::Word : LineEditor::Step::Character;
    if (event.key == Key::Left || event.key == Key::Right)
        editor.Move(step, event.key == Key::Right, event.shift);
    else if (event.key == Key::Home || event.key == Key::End)
        editor.Move(LineEditor::Step::Line, event.key == Key::End, event.shift);
    else if (event.key == Key::Backspace || event.key == Key::Delete)
        editor.Erase(step, event.key == Key::Delete);
}

void InputField::Shortcut(Key key) {
    Clipboard& clipboard = Input::Current().TheClipboard();
    if (key == Key('a'))
        editor.SelectAll();
    else if (key == Key('v'))
        editor.Insert(clipboard.Read(), Rules());
    else if ((key == Key('c') || key == Key('x')) && editor.HasSelection()) {
        // Without a selection, the clipboard keeps what it holds. Cutting erases the selection,
        // whatever step and direction are passed.
        clipboard.Write(editor.Selection());
        if (key == Key('x'))
            editor.Erase(LineEditor::Step::Character, false);
    }
}

void InputField::LateUpdate() {
    if (!focused)
        return;
    Show();
    Input::Current().SetTypingPlace(ScreenRect(Object()));
}

void InputField::Show() {
    if (!label)
        return;
    label->SetContent(value);
    if (placeholder)
        placeholder->SetActive(value.empty());
    ScrollToCaret();
    ShowCaret();
}

// Moves the label as little as needed to keep the caret in the room. With a room of 100, a text
// 250 wide and the caret at 180, `scrolled` goes from 0 to 80; if the caret then returns to 60, it
// becomes 60.
void InputField::ScrollToCaret() {
    // Leaves space for the caret's own width, or it would be clipped at the end of a long text.
    const float room = label->Object().Parent()->Size().x - (caret ? caret->Size().x : 0);
    const float caretX = XOf(editor.Caret()), width = XOf(value.size());
    scrolled = focused ? std::min(std::max(scrolled, caretX - room), caretX) : 0;
    // Closes the gap that deletions leave at the right: if the text is now 120 wide, 80 becomes
    // 20. A text shorter than the room stays at 0.
    scrolled = std::max(0.0f, std::min(scrolled, width - room));
    label->Object().SetInsetAndSize(Edge::Left, -scrolled, std::max(room, width));
}

void InputField::ShowCaret() {
    // Counted from the last touch, so the caret is lit right after an edit: after 0.3 seconds it
    // shows, after 0.6 it doesn't.
    const bool lit = std::fmod(Time::UnscaledNow() - lastTouched, blinkSeconds) < blinkSeconds / 2;
    const bool selects = editor.HasSelection();
    // A `pose` of Typing shows the caret steadily, even without focus.
    if (caret)
        Place(*caret, pose == ControlState::Typing || (focused && lit && !selects), XOf(editor.Caret()) - scrolled,
              caret->Size().x);
    const float start = XOf(editor.SelectionStart());
    if (selection)
        Place(*selection, focused && selects, start - scrolled, XOf(editor.SelectionEnd()) - start);
}

float InputField::XOf(std::size_t place) const {
    return label->CaretAt(place).min.x - label->CaretAt(0).min.x;
}

} // namespace Quarrow::Runtime
