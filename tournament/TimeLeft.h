// Writes the time that is left until something happens in a tournament.
#pragma once

#include "app/Names.h"
#include "base/Instant.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

/// {0} is the minutes and {1} the seconds. Whole hours aren't shown.
inline std::string MinutesAndSeconds(Ticks time, std::string_view format) {
    const std::int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(time).count();
    return Format(format, seconds / 60 % 60, seconds % 60);
}

} // namespace Quarrow::Vexa
