// The player's refusal to share analytics with outside services, kept from one start to the next.
#pragma once

namespace Quarrow::Vexa::AnalyticsPreferences {

bool GetDisableShareWithThirdParty();
void SetDisableShareWithThirdParty(bool disable);

} // namespace Quarrow::Vexa::AnalyticsPreferences
