// The screen where the player chooses a board theme. A tile opens a preview, and a confirmed theme is saved in the
// preferences.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/home/UIThemeConfirmPopupController.h"
#include "ui/screens/home/UIThemeSelectionView.h"

namespace Quarrow::Vexa {

class UIThemeSelectionController : public UIController<UIThemeSelectionView> {
    void OnInitializeView() override;
    void OnShowStart() override;
    void OnHideStart() override;
    void ClickBackHandler();
    void ThemeSelectHandler(const ThemeEntry& selectedTheme);
    void OnClickConfirm(Ref<UIThemeConfirmPopupController> controller, const ThemeEntry& selectedTheme);
    void OnClickCancel(Ref<UIThemeConfirmPopupController> controller);

    std::string currentThemeId, previewThemeName;
    Ref<UIThemeConfirmPopupController> themePreview;
};

} // namespace Quarrow::Vexa
