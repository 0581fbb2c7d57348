// A field for one line of text. The player edits it while it is the selected element.
//
//     <InputField label="#Text" placeholder="#Hint" caret="#Caret" selection="#Selection" characterLimit="16"
//                 onValueChanged="#View.OnInputChanged"/>
//
// The label's parent is the room for the text, and clips it. The caret and the selection are siblings of the label. The
// field places these three from the left, and switches the caret, the selection and the placeholder on and off.
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/controls/LineEditor.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

class Text;

class InputField : public Control, public ITextHandler, public IDragHandler {
public:
    /// Raised when the player or code changes the text. If a handler changes it again, that raises no further event,
    /// and later handlers get the new text.
    Event<const std::string&> OnValueChanged;
    /// Raised when the field is no longer selected: by Enter, Escape, Tab, or for any other reason.
    Event<const std::string&> OnEndEdit;
    /// Raised by Enter, after OnEndEdit.
    Event<const std::string&> OnSubmit;

    /// The most code points that the text may have. 0 allows thousands.
    int characterLimit = 0;
    /// If this is empty, all but control characters are allowed.
    std::string allowedCharacters;

    static void Fields(FieldList& f);

    /// Always well-formed UTF-8, and never shown as rich text.
    const std::string& Value() const { return value; }
    /// Leaves out what the limit and the allowed characters forbid.
    void SetValue(std::string_view text);
    void SetValueSilently(std::string_view text);

    /// Selects the field, with the caret at the end.
    void Focus();
    bool IsFocused() const { return focused; }

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    bool OnKey(const KeyEvent& event) override;
    void OnText(const std::string& typed) override;

protected:
    bool IsIn(ControlState state) const override;
    void OnSelected() override;
    void OnDeselected() override;
    void OnCreate() override;
    void OnEnable() override;
    void LateUpdate() override;

private:
    LineEditor::Rules Rules() const { return {characterLimit, allowedCharacters}; }
    void Edit(const KeyEvent& event);
    void Shortcut(Key key);
    void PointAt(Vector2 screenPoint, bool selecting);
    void NotifyIfOtherThan(const std::string& before);
    /// The distance from the start of the text to one of its bytes.
    float XOf(std::size_t place) const;
    void Show();
    void ScrollToCaret();
    void ShowCaret();

    std::string value;
    Ref<Text> label;
    Ref<SceneObject> placeholder, caret, selection;
    Call onValueChanged;
    LineEditor editor{value};
    float scrolled = 0;
    double lastTouched = 0;
    bool error = false; // only changes how the field looks
    bool focused = false, notifying = false;
};

} // namespace Quarrow::Runtime
