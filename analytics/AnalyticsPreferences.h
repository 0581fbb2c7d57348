// Whether the player has refused to share analytics with third parties. The choice is stored on the device.
#pragma once

namespace Quarrow::Vexa::AnalyticsPreferences {

bool GetDisableShareWithThirdParty();
void SetDisableShareWithThirdParty(bool disable);

} // namespace Quarrow::Vexa::AnalyticsPreferences
