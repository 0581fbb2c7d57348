// Names the places that the tabs of the leaderboards stand for.
#pragma once

#include "app/Names.h"
#include "protocol/Values.h"

namespace VEXA::Profile {
struct Location;
}

namespace Quarrow::Vexa {

// Each names the player's place, or else the kind of place.
std::string PlaceOfPlayer(VEXA::Text Profile::Location::* part, const char* kind);
std::string CityOfPlayer(const char* kind = "City");
/// The region for tournaments.
std::string RegionOfPlayer();

} // namespace Quarrow::Vexa
