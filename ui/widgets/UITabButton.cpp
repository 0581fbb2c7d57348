/*
 * Reports clicks to the callback from Setup, with itself as the argument, and shows its selected
 * state in up to three ways. Each way has its own flag, so they can be combined or all be off.
 */
#include "ui/widgets/UITabButton.h"

#include "runtime/canvas/Image.h"

namespace Quarrow::Vexa {

const Registered<UITabButton> registeredUITabButton;

void UITabButton::Fields(FieldList& f) {
    using Self = UITabButton;
    f("button", &Self::button)("changeSpriteColor", &Self::changeSpriteColor);
    f("changeButtonSprite", &Self::changeButtonSprite)("swipeText", &Self::swipeText);
    f("colorSelected", &Self::colorSelected)("colorNotSelected", &Self::colorNotSelected);
    f("spriteSelected", &Self::spriteSelected)("spriteNotSelected", &Self::spriteNotSelected);
    f("textSelected", &Self::textSelected)("textNotSelected", &Self::textNotSelected);
}

void UITabButton::Setup(int tabId, std::function<void(UITabButton&)> onButtonPressed) {
    id = tabId;
    // Without this, a second Setup would leave the old subscription in place, and one click would
    // run both callbacks.
    button->OnClick.Remove(click);
    click = button->OnClick.Add(this, [this, onButtonPressed] { onButtonPressed(*this); });
}

void UITabButton::SetStatus(bool isOn) {
    // The image is looked up on the button's object, which need not be this component's own.
    const Ref<Image> image = button->Object().GetComponent<Image>();
    if (changeButtonSprite)
        image->SetSprite(isOn ? spriteSelected : spriteNotSelected);
    if (changeSpriteColor)
        image->color = isOn ? colorSelected : colorNotSelected;
    if (swipeText) {
        textSelected->Object().SetActive(isOn);
        textNotSelected->Object().SetActive(!isOn);
    }
}

void UITabButton::SetButtonText(std::string_view text) {
    // Both labels take the text, the hidden one too, so the caption stays the same when SetStatus
    // swaps them.
    textSelected->SetContent(text);
    textNotSelected->SetContent(text);
}

} // namespace Quarrow::Vexa
