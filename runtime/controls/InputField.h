// One line of text that the player types. It is edited while it is the selected element.
//
//     <InputField label="#Text" placeholder="#Hint" caret="#Caret" selection="#Selection" characterLimit="16"
//                 onValueChanged="#View.OnInputChanged"/>
//
// The label's parent is the room for the text, and clips it. The field places the label in it, and from left to right
// the caret and the selection, which are the label's siblings; it switches these two and the placeholder on and off.
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/controls/LineEditor.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

class Text;

class InputField : public Control, public ITextHandler, public IDragHandler {
public:
    /// By the player or by code. What a handler writes back raises nothing again; later handlers get that text.
    Event<const std::string&> OnValueChanged;
    /// By Enter, Escape, Tab, or because it is no longer selected for any other reason.
    Event<const std::string&> OnEndEdit;
    /// By Enter, after the end of the edit.
    Event<const std::string&> OnSubmit;

    /// In code points; 0 allows thousands.
    int characterLimit = 0;
    /// Empty allows all but control characters.
    std::string allowedCharacters;

    static void Fields(FieldList& f);

    /// Always well-formed UTF-8, and never shown as rich text.
    const std::string& Value() const { return value; }
    /// Leaves out what the limit and the allowed characters forbid.
    void SetValue(std::string_view text);
    void SetValueSilently(std::string_view text);

    /// Selects it, with the caret at the end.
    void Focus();
    bool IsFocused() const { return focused; }
    /// For its Looks alone.
    bool HasError() const { return error; }
    void SetError(bool wrong);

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
    /// From the start of the text to a byte of it.
    float XOf(std::size_t place) const;
    void Show();
    void ScrollToCaret();
    void ShowCaret();

    std::string value;
    Ref<Text> label;
    Ref<SceneObject> placeholder, caret, selection;
    Call onValueChanged, onEndEdit, onSubmit;
    LineEditor editor{value};
    float scrolled = 0;
    double lastTouched = 0;
    bool error = false, focused = false, notifying = false;
};

} // namespace Quarrow::Runtime
