// Tells analytics who plays, and which views the player sees.
#pragma once

namespace Quarrow::Vexa {

class AnalyticsManager;
class UIManager;

/// Subscribes analytics to the profile and the screen manager, for as long as the analytics manager lives.
void WireAnalytics(AnalyticsManager& analytics, UIManager& uiManager);

} // namespace Quarrow::Vexa
