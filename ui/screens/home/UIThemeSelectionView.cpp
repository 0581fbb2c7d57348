#include "ui/screens/home/UIThemeSelectionView.h"

#include "themes/framework/DravixThemeCatalog.h"

namespace Quarrow::Vexa {

const Registered<UIThemeSelectionView> registeredUIThemeSelectionView;

void UIThemeSelectionView::Fields(FieldList& f) {
    using View = UIThemeSelectionView;
    f("backButton", &View::backButton)("themeItemPrefab", &View::themeItemPrefab);
    f("themeGridContainer", &View::themeGridContainer)("themeCatalog", &View::themeCatalog);
}

void UIThemeSelectionView::Initialize() {
    Relay(backButton, OnClickBack);
}

void UIThemeSelectionView::AddPreview(const ThemeEntry& theme) {
    const auto tile = themeItemPrefab->Object().Instantiate(themeGridContainer)->GetComponent<ThemePreview>();
    tile->SetTheme(theme, std::bind_front(&UIThemeSelectionView::OnClickTheme, this));
    previewInstances.push_back(tile);
}

void UIThemeSelectionView::HighlightSelectedTheme(std::string_view selectedTheme) {
    for (const Ref<ThemePreview>& tile : previewInstances)
        tile->EnableHighlight(tile->ThemeId() == selectedTheme);
}

} // namespace Quarrow::Vexa
