// Holds the place of a service for messages to players. It reports nothing, and no game uses it yet.
#pragma once

#include "analytics/ThirdPartyAnalyticsModule.h"

namespace Quarrow::Analytics {

class AppboyAnalytics : public ThirdPartyAnalyticsModule {
public:
    void Initialize() override {}
};

} // namespace Quarrow::Analytics
