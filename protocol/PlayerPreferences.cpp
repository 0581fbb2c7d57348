/*
 * Compares two records by reducing each to a tuple of values.
 */
#include "protocol/PlayerPreferences.h"

#include <tuple>

namespace VEXA::Profile {

// A field that isn't listed here doesn't affect the comparison. The views own no text, so p must
// outlive the tuple.
static auto ValuesOf(const PlayerPreferences& p) {
    return std::tuple(p.enabledMusic, p.enabledSound, p.enabledHaptics, p.enabledNotifications,
                      p.selectedTheme.IsAbsent(), std::string_view(p.selectedTheme), p.touchSensitivity,
                      p.enabledZTNotifications, p.selectedAvatar.IsAbsent(), std::string_view(p.selectedAvatar));
}

bool operator==(const PlayerPreferences& a, const PlayerPreferences& b) {
    return ValuesOf(a) == ValuesOf(b);
}

} // namespace VEXA::Profile
