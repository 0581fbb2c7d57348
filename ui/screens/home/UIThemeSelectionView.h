// The view of the theme screen: a grid with a tile for each board theme.
#pragma once

#include "app/views/UIView.h"
#include "ui/widgets/ThemePreview.h"

namespace Quarrow::Vexa {

class UIThemeSelectionView : public UIView {
public:
    Event<> OnClickBack;
    Event<const ThemeEntry&> OnThemeSelected;

    static void Fields(FieldList& f);

    const Theme::DravixThemeCatalog& ThemeCatalog() const { return *themeCatalog; }
    /// Shows a tile for each of these themes. The tiles have names from the configuration, and are only made anew when
    /// that has changed. The player then stays where they have scrolled to.
    void ShowThemes(const std::vector<ThemeEntry>& themes, std::string_view selectedTheme);
    /// Highlights the tile with this id, and scrolls to it. If there is none, no tile is highlighted.
    void HighlightSelectedTheme(std::string_view selectedTheme);

private:
    void Initialize() override;
    void AddPreview(const ThemeEntry& theme, bool isSelected);
    void RemovePreviews();
    Routine ScrollTo(std::string theme);
    void OnClickTheme(const ThemeEntry& theme) { OnThemeSelected(theme); }

    Ref<Button> backButton;
    Ref<ThemePreview> themeItemPrefab;
    Ref<SceneObject> themeGridContainer;
    std::shared_ptr<const Theme::DravixThemeCatalog> themeCatalog;
    std::vector<Ref<ThemePreview>> previewInstances;
    int configuration = 0; // the revision of the configuration to which the tiles belong
};

} // namespace Quarrow::Vexa
