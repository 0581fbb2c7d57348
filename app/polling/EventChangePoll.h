// Tells analytics which battle season is active, whenever that changes and after every new configuration.
#pragma once

#include "analytics/VantorSeasonAnalyticsInfo.h"
#include "app/polling/IPollingModule.h"

namespace Quarrow::Vexa {

class EventChangePoll : public IPollingModule {
public:
    void Initialize() override;
    void Update(Component& source, std::string_view scene) override;
    void Reset(Component& source) override;
    void ForcePoll() override {}
    void ConfigChanged() override;

private:
    void Report(VantorSeasonAnalyticsInfo season);

    VantorSeasonAnalyticsInfo activeVantorSeason;
    bool isInitialized = false;
};

} // namespace Quarrow::Vexa
