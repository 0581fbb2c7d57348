/*
 * Records the refusal as the mere presence of a key; its text is not read.
 */
#include "analytics/AnalyticsPreferences.h"

#include "runtime/device/Preferences.h"

namespace Quarrow::Vexa::AnalyticsPreferences {

using Runtime::Preferences;

constexpr std::string_view key = "KeJ/AnalyticsDisableShareWithThirdParty";

bool GetDisableShareWithThirdParty() {
    return Preferences::Has(key);
}

// Consent deletes the key, because a stored "FALSE" would still count as a refusal.
void SetDisableShareWithThirdParty(bool disable) {
    if (disable)
        Preferences::SetString(key, "TRUE");
    else
        Preferences::Delete(key);
}

} // namespace Quarrow::Vexa::AnalyticsPreferences
