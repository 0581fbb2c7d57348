#include "ui/widgets/ThemePreview.h"

#include "backend/ConfigManager.h"
#include "config/ThemeName.h"

namespace Quarrow::Vexa {

namespace {
const Registered<ThemePreview> registeredThemePreview;
}

void ThemePreview::Fields(FieldList& f) {
    f("themeButton", &ThemePreview::themeButton)("themeImage", &ThemePreview::themeImage);
    f("themeThumbnail", &ThemePreview::themeThumbnail)("themeNameText", &ThemePreview::themeNameText);
    f("highLightContainer", &ThemePreview::highLightContainer);
}

void ThemePreview::OnCreate() {
    if (themeButton)
        themeButton->OnClick.Add(this, &ThemePreview::OnClick);
}

void ThemePreview::SetTheme(ThemeEntry theme, Callback whenClicked) {
    if (themeImage)
        themeImage->SetSprite(theme.Sprite());
    if (themeThumbnail)
        themeThumbnail->SetSprite(theme.Thumbnail());
    if (themeNameText)
        themeNameText->SetContent(Config::ThemeName(ConfigManager::Active(), theme.id));
    onClick = std::move(whenClicked);
    previewData = std::move(theme);
}

void ThemePreview::EnableHighlight(bool enable) {
    if (highLightContainer)
        highLightContainer->SetActive(enable);
}

void ThemePreview::OnClick() {
    if (onClick)
        onClick(previewData);
}

} // namespace Quarrow::Vexa
