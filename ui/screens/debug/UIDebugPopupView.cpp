/*
 * Builds the debug popup's content by copying hidden originals under a common root. The Add
 * methods lead to AddElement, which files each copy in one of two lists: elements that
 * HideAllElements may hide, and those that stay. Clicks pass through ClickHandler, which ignores
 * them until SetButtonsState(true) has been called. TearDown destroys the copies and leaves the
 * originals for the next filling.
 */
#include "ui/screens/debug/UIDebugPopupView.h"

namespace Quarrow::Vexa {

const Registered<UIDebugPopupView> registeredUIDebugPopupView;

void UIDebugPopupView::Fields(FieldList& f) {
    using Self = UIDebugPopupView;
    f("root", &Self::root)("closeButton", &Self::closeButton)("genericButton", &Self::genericButton);
    f("actionButton", &Self::actionButton)("titleButton", &Self::titleButton);
    f("genericInputField", &Self::genericInputField)("fileBrowser", &Self::fileBrowser);
}

void UIDebugPopupView::Initialize() {
    // These serve as patterns for copies and are not shown themselves. The close button is missing
    // here because it is used directly and not copied.
    for (const Ref<UIDebugButton>& button : {genericButton, actionButton, titleButton})
        button->Object().SetActive(false);
    genericInputField->Object().SetActive(false);
}

template <class T>
Ref<T> UIDebugPopupView::AddElement(const Ref<T>& original, const std::string& label,
                                    std::vector<Ref<SceneObject>>& elements) {
    const Ref<T> element = Instantiate(original, root);
    element->Object().SetName(original->Object().Name() + " (Clone) " + label);
    // The original was deactivated in Initialize, so the copy is switched on explicitly.
    element->Object().SetActive(true);
    elements.push_back(element->Object());
    return element;
}

Ref<UIDebugButton> UIDebugPopupView::AddButton(const Ref<UIDebugButton>& original, const std::string& label,
                                               bool canBeHided, ButtonCallback onClick) {
    const auto element = AddElement(original, label, canBeHided ? hidedButtons : staticButtons);
    // The click goes through ClickHandler so that buttonsActive is read at the time of the click.
    // A button may therefore be added before the buttons are made active.
    element->Setup(label, [this, element, onClick] { ClickHandler(*element, onClick); });
    return element;
}

Ref<UIDebugButton> UIDebugPopupView::AddActionButton(const std::string& label, ButtonCallback onClick) {
    return AddButton(actionButton, label, true, std::move(onClick));
}

Ref<UIDebugButton> UIDebugPopupView::AddGenericButton(const std::string& label, ButtonCallback onClick) {
    return AddButton(genericButton, label, true, std::move(onClick));
}

Ref<UIDebugButton> UIDebugPopupView::AddTitleButton(const std::string& label, ButtonCallback onClick) {
    return AddButton(titleButton, label, false, std::move(onClick));
}

Ref<UIDebugInputField> UIDebugPopupView::AddGenericInputField(const std::string& label,
                                                              const std::string& inputDefaultText,
                                                              InputCallback onChange) {
    const auto element = AddElement(genericInputField, label, staticButtons);
    // The callback gets the field and reads the text from it, so the string is ignored. Edits
    // don't pass through ClickHandler and are reported even while the buttons are inactive.
    element->Setup(label, inputDefaultText, [element, onChange](const std::string&) {
        if (onChange)
            onChange(*element);
    });
    return element;
}

void UIDebugPopupView::ClickHandler(UIDebugButton& button, const ButtonCallback& onClick) const {
    if (buttonsActive && onClick)
        onClick(button);
}

void UIDebugPopupView::SetCloseButtonAction(ButtonCallback onClick) {
    // The close button obeys buttonsActive too, so it does nothing while the buttons are inactive.
    closeButton->Setup("Close", [this, onClick] { ClickHandler(*closeButton, onClick); });
}

// The hidden elements stay in their list, so TearDown still finds and destroys them.
void UIDebugPopupView::HideAllElements() {
    for (const Ref<SceneObject>& element : hidedButtons)
        element->SetActive(false);
}

void UIDebugPopupView::TearDown() {
    for (auto* elements : {&hidedButtons, &staticButtons})
        for (const Ref<SceneObject>& element : std::exchange(*elements, {}))
            element->Destroy();
}

} // namespace Quarrow::Vexa
