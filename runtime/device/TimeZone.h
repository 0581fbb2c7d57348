// Where the player of a desktop is, as far as its time zone tells.
#pragma once

#include "base/ZoneCities.h"

#include <optional>

namespace Quarrow::Runtime {

/// The city of the time zone that is set now. Empty for a zone without a city, such as UTC.
std::optional<ZoneCity> CityOfTimeZone();

} // namespace Quarrow::Runtime
