// Finds rule sets that can't be played, or not in the games that name them.
#pragma once

#include "protocol/config.h"

namespace VEXA::Config {

/// Throws an exception that names the first fault and its place.
void CheckGames(const Data& data);

} // namespace VEXA::Config
