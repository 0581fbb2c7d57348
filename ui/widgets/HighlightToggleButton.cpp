/*
 * Swaps two backgrounds by a state, and writes one text into all labels below the object. OnCreate
 * has to gather the labels and save the format before SetLabel overwrites the placeholder.
 */
#include "ui/widgets/HighlightToggleButton.h"

#include "app/util/TextUtil.h"
#include "app/util/Util.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

const Registered<HighlightToggleButton> registeredHighlightToggleButton;

void HighlightToggleButton::Fields(FieldList& f) {
    using Self = HighlightToggleButton;
    f("regularBackground", &Self::regularBackground)("highlightedBackground", &Self::highlightedBackground);
    f.Operation("SetLabel", &Self::SetLabel).Operation("SetButtonState", &Self::SetButtonState);
}

void HighlightToggleButton::OnCreate() {
    // Labels in a hidden background are included, or they would lack the text when it is shown.
    texts = Object().GetComponentsInChildren<Lettering>(Inactive::Include);
    // Makes "Play {0}" of "Play {label}" for Format. The closing brace isn't part of the search
    // and stays.
    if (!texts.empty())
        textFormat = TextUtil::ReplaceAll(texts.back()->Content(), "{label", "{0");
}

void HighlightToggleButton::SetLabel(const std::string& labelString) {
    // An error with one label is logged, and the others still get their turn.
    for (const Ref<Lettering>& text : texts)
        try {
            text->SetContent(Util::Format(textFormat, labelString));
        } catch (...) {
            Log::Error("HighlightToggleButton label error with format '" + textFormat + "'");
            Log::Caught("HighlightToggleButton::SetLabel");
        }
}

void HighlightToggleButton::SetButtonState(ButtonState newState) {
    // Setting the present state changes nothing, so the template has to start with the regular
    // background shown.
    if (std::exchange(buttonState, newState) == newState)
        return;
    highlightedBackground->SetActive(buttonState == ButtonState::Highlighted);
    regularBackground->SetActive(buttonState == ButtonState::Regular);
}

} // namespace Quarrow::Vexa
