// The themes that the application carries. Which of them are offered, and by what name, is the configuration's
// business.
#pragma once

#include "themes/framework/DravixThemeSelector.h"

namespace Quarrow::Vexa::Theme {

/// A resource: a field of the type `std::shared_ptr<const DravixThemeCatalog>` takes "themes/catalog".
class DravixThemeCatalog {
public:
    /// list
    static void Fields(FieldList& f);
    static std::shared_ptr<DravixThemeCatalog> Load(const std::string& path);
    /// Throws when the list is empty.
    void Finish() const;

    bool HasTheme(std::string_view themeId) const { return Find(themeId) != nullptr; }
    /// For an id that isn't carried it shows an error popup, and gives the configured fallback, or else its first
    /// theme.
    const DravixThemeSelector::Theme& GetTheme(std::string_view themeId) const;

private:
    const DravixThemeSelector::Theme* Find(std::string_view themeId) const;

    std::vector<DravixThemeSelector::Theme> list;
};

} // namespace Quarrow::Vexa::Theme
