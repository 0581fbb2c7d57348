#include "ui/screens/home/UIThemeSelectionController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "config/ThemeName.h"
#include "protocol/analytics_events.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/PreferencesDraft.h"

namespace Quarrow::Vexa {

namespace {

std::vector<const Config::Theme*> ActiveThemesInOrder() {
    std::vector<const Config::Theme*> themes;
    for (const auto& [id, theme] : ConfigManager::Active().themes)
        if (theme.active)
            themes.push_back(&theme);
    std::ranges::stable_sort(themes, {}, &Config::Theme::sortOrder);
    return themes;
}

template <class AnalyticsEvent>
void ReportTheme(const std::string& name) {
    AnalyticsEvent event;
    event.name = name;
    App().Analytics()->LogEvent(event);
}

void KeepTheme(const std::string& id) {
    PreferencesDraft preferences;
    preferences.Begin();
    preferences->selectedTheme = id;
    preferences.Save();
    const std::string name = Config::ThemeName(ConfigManager::Active(), id);
    App().Analytics()->SetThemeName(name);
    L::Class("Theme Selected: " + name);
    preferences.Send();
}

} // namespace

void UIThemeSelectionController::OnInitializeView() {
    const Theme::DravixThemeCatalog& catalog = View()->ThemeCatalog();
    for (const Config::Theme* theme : ActiveThemesInOrder())
        if (catalog.HasTheme(theme->themeID))
            View()->AddPreview(catalog.GetTheme(theme->themeID));
}

void UIThemeSelectionController::OnShowStart() {
    UIController::OnShowStart();
    Listen(View()->OnThemeSelected, &UIThemeSelectionController::ThemeSelectHandler);
    Listen(View()->OnClickBack, &UIThemeSelectionController::ClickBackHandler);
    currentThemeId = ProfileManager::Player()->playerPreferences.value().selectedTheme;
    View()->HighlightSelectedTheme(currentThemeId);
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, audio.DefaultBgMusicVolume(), false);
}

// A preview calls back here, so it can't stay when something else, such as a reset, changes the screen.
void UIThemeSelectionController::OnHideStart() {
    UIController::OnHideStart();
    App().UIManager()->Dismiss(themePreview);
}

void UIThemeSelectionController::ClickBackHandler() {
    ShowHomeScreen();
}

void UIThemeSelectionController::ThemeSelectHandler(const ThemeEntry& selectedTheme) {
    if (themePreview)
        return;
    previewThemeName = Config::ThemeName(ConfigManager::Active(), selectedTheme.id);
    ReportTheme<VEXA::Analytics::Events::PLAYERThemeReview>(previewThemeName);
    themePreview = App().UIManager()->ShowPopup<UIThemeConfirmPopupController>(
        ViewModelID::UIThemeConfirmPopupView, selectedTheme,
        std::bind_front(&UIThemeSelectionController::OnClickConfirm, this),
        std::bind_front(&UIThemeSelectionController::OnClickCancel, this));
}

void UIThemeSelectionController::OnClickConfirm(Ref<UIThemeConfirmPopupController> controller,
                                                const ThemeEntry& selectedTheme) {
    themePreview = nullptr;
    if (selectedTheme.id != currentThemeId)
        KeepTheme(selectedTheme.id);
    App().UIManager()->ClosePopup(controller);
    ShowHomeScreen();
}

void UIThemeSelectionController::OnClickCancel(Ref<UIThemeConfirmPopupController> controller) {
    themePreview = nullptr;
    ReportTheme<VEXA::Analytics::Events::PLAYERThemeCancel>(previewThemeName);
    App().UIManager()->ClosePopup(controller);
}

} // namespace Quarrow::Vexa
