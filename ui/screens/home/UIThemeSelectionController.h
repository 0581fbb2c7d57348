// The screen where the player chooses a board theme. A tile opens a preview, and a confirmed theme is saved in the
// preferences.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/home/UIThemeConfirmPopupController.h"
#include "ui/screens/home/UIThemeSelectionView.h"

namespace Quarrow::Vexa {

class UIThemeSelectionController : public UIController<UIThemeSelectionView> {
    void OnShowStart() override;
    void OnRefresh() override;
    void OnHideStart() override;
    void ClickBackHandler();
    void ThemeSelectHandler(const ThemeEntry& selectedTheme);
    void OnClickConfirm(Ref<UIThemeConfirmPopupController> controller, const ThemeEntry& selectedTheme);
    void OnClickCancel(Ref<UIThemeConfirmPopupController> controller);

    std::optional<std::string> currentThemeId; // none until it is shown
    std::string previewThemeName;
    Ref<UIThemeConfirmPopupController> themePreview;
};

} // namespace Quarrow::Vexa
