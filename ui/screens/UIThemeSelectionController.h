// The screen of the board themes: a tile leads to a preview, and a confirmed theme is kept in the preferences.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/UIThemeSelectionView.h"

namespace Quarrow::Vexa {

class UIThemeConfirmPopupController;

class UIThemeSelectionController : public UIController<UIThemeSelectionView> {
    void OnInitializeView() override;
    void OnShowStart() override;
};

} // namespace Quarrow::Vexa
