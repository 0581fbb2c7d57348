/*
 * Fills a tile from a theme and hands that theme back when the tile is pressed. SetTheme may be
 * called repeatedly: each call replaces the pictures, the name, the callback and the stored theme
 * together. Each part is tested before use, since a template may lack it.
 */
#include "ui/widgets/ThemePreview.h"

#include "backend/ConfigManager.h"
#include "config/ThemeName.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

namespace {

const Registered<ThemePreview> registeredThemePreview;

using Picture = std::shared_ptr<Sprite> (ThemeEntry::*)() const;

void ShowPicture(const Ref<Image>& image, const ThemeEntry& theme, Picture picture) {
    if (!image)
        return;
    // The old picture goes first, so that a failure while loading can't leave the previous theme's
    // picture in place. The image is then disabled if it ended up without a sprite.
    image->SetSprite(nullptr);
    Guarded("the picture of a theme", [&] { image->SetSprite((theme.*picture)()); });
    image->SetEnabled(bool(image->Sprite()));
}

} // namespace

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
    ShowPicture(themeImage, theme, &ThemeEntry::Sprite);
    ShowPicture(themeThumbnail, theme, &ThemeEntry::Thumbnail);
    if (themeNameText)
        themeNameText->SetContent(Config::ThemeName(ConfigManager::Active(), theme.id));
    onClick = std::move(whenClicked);
    // The theme is moved only here, because the lines above still read it.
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
