/*
 * Finds the theme that the player has selected, and keeps it loaded until another is wanted.
 * GetPlayerTheme compares the wanted path with the name of loadedTheme; if they differ, it lets
 * the old theme go, frees what is unused and loads the new one. Freeing has two stages: themes,
 * templates and pools go at once, while sounds, animations and pictures wait for the end of the
 * frame.
 */
#include "themes/framework/DravixThemeSelector.h"

#include "app/core/AppManager.h"
#include "app/pools/VexaPoolManager.h"
#include "app/profile/ProfileManager.h"
#include "runtime/core/Log.h"
#include "runtime/drawing/Material.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/motion/AnimationClip.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/scene/FieldList.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "themes/framework/DravixThemeData.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<DravixThemeSelector> registeredDravixThemeSelector;

std::string SelectedThemeId() {
    const Profile::Player* player = ProfileManager::Player();
    // The id is empty while there is no player or no preferences, and the catalogue looks it up
    // like any other.
    return player && player->playerPreferences ? std::string(player->playerPreferences->selectedTheme) : "";
}

} // namespace

void DravixThemeSelector::Theme::Fields(FieldList& f) {
    f("id", &Theme::id)("folder", &Theme::folder);
}

std::shared_ptr<Sprite> DravixThemeSelector::Theme::Sprite() const {
    return Resources::Require<Runtime::Sprite>(folder + "/tile");
}

std::shared_ptr<Sprite> DravixThemeSelector::Theme::Thumbnail() const {
    return Resources::Require<Runtime::Sprite>(folder + "/thumbnail");
}

std::shared_ptr<const DravixThemeData> DravixThemeSelector::Theme::Data() const {
    return Resources::Require<DravixThemeData>("themes/" + folder + "/theme");
}

void DravixThemeSelector::Fields(FieldList& f) {
    f("themeCatalog", &DravixThemeSelector::themeCatalog);
}

std::shared_ptr<const DravixThemeData> DravixThemeSelector::GetPlayerTheme() {
    const Theme& theme = themeCatalog->GetTheme(SelectedThemeId());
    // The path must be built as in Theme::Data, for example "themes/neon/theme" for the folder
    // "neon"; otherwise each call would load the theme again. If a replacement was loaded for a
    // broken theme, its name differs, so the next call tries the chosen theme once more.
    if (!loadedTheme || loadedTheme->Name() != "themes/" + theme.folder + "/theme") {
        // Our own reference has to go first, or the old theme would still count as used in
        // FreeThemes.
        loadedTheme = nullptr;
        FreeThemes();
        loadedTheme = Load(theme);
    }
    return loadedTheme;
}

std::shared_ptr<const DravixThemeData> DravixThemeSelector::Load(const Theme& theme) const {
    try {
        return theme.Data();
    } catch (...) {
        Log::Caught("loading a theme");
        // An exception from the replacement isn't caught here, so it reaches the caller of
        // GetPlayerTheme, and loadedTheme stays null.
        return themeCatalog->InsteadOf(theme.id).Data();
    }
}

void DravixThemeSelector::FreeThemes() {
    // The path of each theme that was dropped leads to its folder: "themes/neon/theme" gives
    // "themes/neon/".
    for (const std::string& path : Resources::UnloadUnused<DravixThemeData>())
        Resources::UnloadTemplates(std::filesystem::path(path).parent_path().string() + "/");
    App().PoolManager()->EndPoolsWithoutTemplate();
    StartRoutine(FreeResources());
}

// What follows the wait runs after GetPlayerTheme has tried to load the new theme, so resources
// which that theme holds count as used and stay.
Routine DravixThemeSelector::FreeResources() {
    co_await EndOfFrame(); // by then, the templates and the pooled objects are destroyed
    Resources::UnloadUnused<DravixThemeAudio>();
    Resources::UnloadUnused<AnimationClip>();
    Resources::UnloadUnused<StateMachine>();
    Resources::UnloadUnused<Material>();
    Resources::UnloadUnused<Sprite>();
    Resources::UnloadUnused<Texture>(); // sprites and materials hold some
}

bool DravixThemeSelector::HasPlayerTheme() const {
    return themeCatalog->HasTheme(SelectedThemeId());
}

} // namespace Quarrow::Vexa::Theme
