// Keeps analytics told of who plays and of what is on the screen.
#pragma once

namespace Quarrow::Vexa {

class AnalyticsManager;
class UIManager;

/// For as long as the analytics manager lives. Parts that the profile lacks are left out.
void WireAnalytics(AnalyticsManager& analytics, UIManager& uiManager);

} // namespace Quarrow::Vexa
