/*
 * Offers the active themes that the catalog has, previews one at a time and saves the confirmed
 * one. OnRefresh gives the view the list and the chosen theme. A click on a tile goes to
 * ThemeSelectHandler, which opens the popup and keeps it in themePreview, and the popup calls back
 * to OnClickConfirm or OnClickCancel. currentThemeId holds the choice last shown, and decides both
 * whether to scroll to a tile and whether a confirmed theme needs saving.
 */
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

// The pointers lead into the active configuration, so use the result at once and don't store it.
std::vector<const Config::Theme*> ActiveThemesInOrder() {
    std::vector<const Config::Theme*> themes;
    for (const auto& [id, theme] : ConfigManager::Active().themes)
        if (theme.active)
            themes.push_back(&theme);
    // Themes with the same sortOrder keep the order they have in the configuration. Orders 2, 1, 1
    // become the two with 1, as they stood, and then the 2.
    std::ranges::stable_sort(themes, {}, &Config::Theme::sortOrder);
    return themes;
}

/// The themes that the player can choose.
std::vector<ThemeEntry> OfferedThemes(const Theme::DravixThemeCatalog& catalog) {
    std::vector<ThemeEntry> offered;
    // A theme that is configured but not in the catalog is left out, since there is nothing to
    // draw for it.
    for (const Config::Theme* theme : ActiveThemesInOrder())
        if (catalog.HasTheme(theme->themeID))
            offered.push_back(catalog.GetTheme(theme->themeID));
    return offered;
}

// Works for any event type with a name field.
template <class AnalyticsEvent>
void ReportTheme(const std::string& name) {
    AnalyticsEvent event;
    event.name = name;
    App().Analytics()->LogEvent(event);
}

// Changes the draft between Begin and Save, and sends it at the end. Analytics and the log get the
// theme's name, while the preferences store its id.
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

void UIThemeSelectionController::OnShowStart() {
    UIController::OnShowStart();
    Listen(View()->OnThemeSelected, &UIThemeSelectionController::ThemeSelectHandler);
    Listen(View()->OnClickBack, &UIThemeSelectionController::ClickBackHandler);
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, audio.DefaultBgMusicVolume(), false);
}

void UIThemeSelectionController::OnRefresh() {
    const std::vector<ThemeEntry> themes = OfferedThemes(View()->ThemeCatalog());
    // Needs a loaded player with preferences. Neither is checked here.
    const std::string& chosen = ProfileManager::Player()->playerPreferences.value().selectedTheme;
    View()->ShowThemes(themes, chosen);
    // The exchange stores the new choice and compares the old one. At the first refresh there is
    // no old one, so the view scrolls to the chosen tile. While the choice stays the same, later
    // refreshes leave the scroll position alone. The tiles must exist by now, so ShowThemes comes
    // first.
    if (std::exchange(currentThemeId, chosen) != chosen)
        View()->HighlightSelectedTheme(chosen);
    // A new configuration may have dropped the theme in the preview. The popup then goes, so that
    // the player can't confirm a theme that is no longer offered.
    if (themePreview && std::ranges::count(themes, themePreview->Model()->PreviewData.id, &ThemeEntry::id) == 0)
        App().UIManager()->Dismiss(std::exchange(themePreview, nullptr));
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
    // A second tap while a preview is open is ignored.
    if (themePreview)
        return;
    // Kept for OnClickCancel, so that both events report the same name.
    previewThemeName = Config::ThemeName(ConfigManager::Active(), selectedTheme.id);
    ReportTheme<VEXA::Analytics::Events::PLAYERThemeReview>(previewThemeName);
    themePreview = App().UIManager()->ShowPopup<UIThemeConfirmPopupController>(
        ViewModelID::UIThemeConfirmPopupView, selectedTheme,
        std::bind_front(&UIThemeSelectionController::OnClickConfirm, this),
        std::bind_front(&UIThemeSelectionController::OnClickCancel, this));
}

void UIThemeSelectionController::OnClickConfirm(Ref<UIThemeConfirmPopupController> controller,
                                                const ThemeEntry& selectedTheme) {
    // Cleared first, so that OnHideStart finds no popup to dismiss when the home screen takes
    // over.
    themePreview = nullptr;
    // Confirming the theme that is already in use saves and sends nothing.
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
