/*
 * Looks up the player's profile at each call and answers with the place it holds, or with a
 * general word when that part is missing or empty.
 */
#include "ui/screens/rankings/PlaceNames.h"

#include "app/profile/ProfileManager.h"
#include "protocol/profile.h"

namespace Quarrow::Vexa {

std::string PlaceOfPlayer(VEXA::Text Profile::Location::* part, const char* kind) {
    const auto& location = ProfileManager::Player()->location;
    return location && !((*location).*part).empty() ? (*location).*part : kind;
}

std::string CityOfPlayer(const char* kind) {
    return PlaceOfPlayer(&Profile::Location::city, kind);
}

std::string RegionOfPlayer() {
    const auto& info = ProfileManager::Player()->zentideInfo;
    return info && !info->regionLabel.empty() ? info->regionLabel : "Region";
}

} // namespace Quarrow::Vexa
