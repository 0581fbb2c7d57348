#include "themes/framework/DravixThemeSelector.h"

#include "app/profile/ProfileManager.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/scene/FieldList.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "themes/framework/DravixThemeData.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<DravixThemeSelector> registeredDravixThemeSelector;

std::string SelectedThemeId() {
    const Profile::Player* player = ProfileManager::Player();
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

std::shared_ptr<const DravixThemeData> DravixThemeSelector::GetPlayerTheme() const {
    return themeCatalog->GetTheme(SelectedThemeId()).Data();
}

bool DravixThemeSelector::HasPlayerTheme() const {
    return themeCatalog->HasTheme(SelectedThemeId());
}

} // namespace Quarrow::Vexa::Theme
