/*
 * Fills the debug popup with the model's entries when it starts to show and empties it when it
 * starts to hide, so that a second show doesn't add to the first one's buttons.
 */
#include "ui/screens/debug/UIDebugButtonListController.h"

namespace Quarrow::Vexa {

void UIDebugButtonListController::OnShowStart() {
    UIController::OnShowStart();
    for (const auto& entry : Model()->DebugButtonModels)
        AddActionButton(entry.Label, [this, onClick = entry.OnClick](UIDebugButton& button) {
            // An entry with an empty callback still goes through RunAndClose, so its button closes
            // the popup.
            RunAndClose([&] {
                if (onClick)
                    onClick(button);
            });
        });
    View()->SetButtonsState(true);
    View()->SetCloseButtonAction([this](UIDebugButton&) { Close(); });
}

void UIDebugButtonListController::OnHideStart() {
    UIController::OnHideStart();
    View()->TearDown();
    View()->SetButtonsState(false);
}

} // namespace Quarrow::Vexa
