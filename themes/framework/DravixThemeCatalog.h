// The themes that come with the application. The configuration decides which of them are offered, and by what name.
#pragma once

#include "themes/framework/DravixThemeSelector.h"

namespace Quarrow::Vexa::Theme {

/// A resource: a field of the type `std::shared_ptr<const DravixThemeCatalog>` takes its path, "themes/catalog".
class DravixThemeCatalog {
public:
    /// Template fields: list
    static void Fields(FieldList& f);
    static std::shared_ptr<DravixThemeCatalog> Load(const std::string& path);
    /// Throws if the list is empty.
    void Finish();

    const std::vector<DravixThemeSelector::Theme>& List() const { return list; }
    bool HasTheme(std::string_view themeId) const { return Find(themeId) != nullptr; }
    /// For an unknown id, returns what InsteadOf does.
    const DravixThemeSelector::Theme& GetTheme(std::string_view themeId) const;
    /// Tells the player in a popup that there is no such theme, and returns the configured fallback, or else the first
    /// theme.
    const DravixThemeSelector::Theme& InsteadOf(std::string_view themeId) const;

private:
    const DravixThemeSelector::Theme* Find(std::string_view themeId) const;

    std::vector<DravixThemeSelector::Theme> list;
};

} // namespace Quarrow::Vexa::Theme
