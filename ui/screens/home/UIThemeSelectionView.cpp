/*
 * Fills the grid with theme tiles, highlights the chosen one and scrolls to it. previewInstances
 * holds the tiles in the order in which they were added, and the highlight, the scrolling and the
 * removal all work from that list. A click on a tile comes back through OnClickTheme and leaves as
 * OnThemeSelected.
 */
#include "ui/screens/home/UIThemeSelectionView.h"

#include "backend/ConfigManager.h"
#include "runtime/controls/ScrollView.h"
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

void UIThemeSelectionView::ShowThemes(const std::vector<ThemeEntry>& themes, std::string_view selectedTheme) {
    // Stores the current revision and compares the earlier one. If the tiles were made for
    // revision 5 and it is still 5, both arguments are ignored, so a new choice has to go through
    // HighlightSelectedTheme.
    if (std::exchange(configuration, ConfigManager::Rev()) == ConfigManager::Rev())
        return;
    RemovePreviews();
    for (const ThemeEntry& theme : themes)
        AddPreview(theme, theme.id == selectedTheme);
}

/// A tile is only gone at the end of the frame, and its place is needed before that.
void UIThemeSelectionView::RemovePreviews() {
    // The list is emptied before the tiles go, so it never holds a destroyed one.
    for (const Ref<ThemePreview>& tile : std::exchange(previewInstances, {})) {
        tile->Object().SetParent(nullptr);
        tile->Object().Destroy();
    }
}

void UIThemeSelectionView::AddPreview(const ThemeEntry& theme, bool isSelected) {
    const auto tile = themeItemPrefab->Object().Instantiate(themeGridContainer)->GetComponent<ThemePreview>();
    tile->SetTheme(theme, std::bind_front(&UIThemeSelectionView::OnClickTheme, this));
    tile->EnableHighlight(isSelected);
    previewInstances.push_back(tile);
}

void UIThemeSelectionView::HighlightSelectedTheme(std::string_view selectedTheme) {
    for (const Ref<ThemePreview>& tile : previewInstances)
        tile->EnableHighlight(tile->ThemeId() == selectedTheme);
    // The routine runs on after this call, so it gets its own string instead of a view of the
    // caller's.
    StartRoutine(ScrollTo(std::string(selectedTheme)));
}

Routine UIThemeSelectionView::ScrollTo(std::string theme) {
    co_await EndOfFrame(); // the tiles are laid out
    const auto tile = std::ranges::find_if(previewInstances, [&](auto& each) { return each->ThemeId() == theme; });
    // The tiles may have changed during the wait. This also covers an empty list, for which front
    // and back would be invalid.
    if (tile == previewInstances.end())
        co_return;
    const auto height = [](const Ref<ThemePreview>& each) { return each->Object().Position().y; };
    const float first = height(previewInstances.front()), last = height(previewInstances.back());
    // The first tile maps to 1, the top, and the last to 0. With heights of -100 for the first,
    // -900 for the last and -300 for the tile, the result is 600 / 800 = 0.75. If all tiles share
    // one row, first equals last, and the division by zero is avoided by not scrolling.
    if (first > last)
        themeGridContainer->GetComponentInParents<ScrollView>()->SetNormalizedPosition(Vertical, (height(*tile) - last)
                                                                                                     / (first - last));
}

} // namespace Quarrow::Vexa
