// Compares a player's settings, to see whether there is anything to save.
#pragma once

#include "protocol/profile.h"

namespace VEXA::Profile {

/// An absent text differs from an empty one.
bool operator==(const PlayerPreferences&, const PlayerPreferences&);

} // namespace VEXA::Profile
