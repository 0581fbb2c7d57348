// The base of the modules that tell services outside the game about a few of the reports.
#pragma once

#include "analytics/IAnalyticsModule.h"

namespace Quarrow::Analytics {

class ThirdPartyAnalyticsModule : public IAnalyticsModule {
public:
    bool IsThirdParty() const override { return true; }
};

} // namespace Quarrow::Analytics
