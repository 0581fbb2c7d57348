/*
 * Turns a theme id into an entry of the catalogue, and finds a replacement for an id that isn't
 * listed. GetTheme looks the id up through Find and hands a miss to InsteadOf, which uses Find
 * again for the configured fallback. What they return points into the list itself, so it is valid
 * only while the catalogue lives and its list stays unchanged.
 */
#include "themes/framework/DravixThemeCatalog.h"

#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/util/FormattedText.h"
#include "backend/ConfigManager.h"
#include "config/Labels.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

void DravixThemeCatalog::Fields(FieldList& f) {
    f("list", &DravixThemeCatalog::list);
}

std::shared_ptr<DravixThemeCatalog> DravixThemeCatalog::Load(const std::string& path) {
    return LoadRecord<DravixThemeCatalog>(path);
}

void DravixThemeCatalog::Finish() {
    if (list.empty())
        throw Exception("A catalogue needs at least one theme");
    // A folder that is given stays as it is. An entry with the id "Neon" and no folder gets
    // "neon".
    for (DravixThemeSelector::Theme& theme : list)
        if (theme.folder.empty())
            std::ranges::transform(theme.id, std::back_inserter(theme.folder), [](char c) { return std::tolower(c); });
}

const DravixThemeSelector::Theme* DravixThemeCatalog::Find(std::string_view themeId) const {
    // Ids must match exactly, case included. If two entries share an id, the first is found.
    const auto found = std::ranges::find(list, themeId, &DravixThemeSelector::Theme::id);
    return found == list.end() ? nullptr : &*found;
}

const DravixThemeSelector::Theme& DravixThemeCatalog::GetTheme(std::string_view themeId) const {
    const DravixThemeSelector::Theme* theme = Find(themeId);
    return theme ? *theme : InsteadOf(themeId);
}

const DravixThemeSelector::Theme& DravixThemeCatalog::InsteadOf(std::string_view themeId) const {
    const Config::Data& config = ConfigManager::Active();
    const DravixThemeSelector::Theme* fallback = Find(config.settings->fallbackThemeId);
    const FormattedText description(GetLabel(config, "POPUP_THEME_TITLE_THEMENOTFOUND"), {"themeId"});
    App().ErrorManager()->ErrorPopup("Themes Error", description.GetText(std::string(themeId)), "", "OK");
    // Taking the front relies on a list that isn't empty, which Finish checks.
    return fallback ? *fallback : list.front();
}

} // namespace Quarrow::Vexa::Theme
