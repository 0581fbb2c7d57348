/*
 * Turns a season's configuration into the id and times for reports, which keep their defaults
 * unless UnlockUtils finds a main-phase window.
 */
#include "analytics/VantorSeasonAnalyticsInfo.h"

#include "backend/UnlockUtils.h"
#include "config/DateTimes.h"

namespace Quarrow::Analytics {

using namespace Vexa;

VantorSeasonAnalyticsInfo::VantorSeasonAnalyticsInfo(const Config::VantorSeason* season) {
    if (!season)
        return;
    const std::optional<EventInfo> window =
        UnlockUtils::GetConfigEventInfo({season->eventId}, EventPhases::Main, false);
    if (!window)
        return;
    startTimestamp = Config::FromDateTime(window->startTime).epochSeconds;
    expirationTimestamp = Config::FromDateTime(window->endTime).epochSeconds;
    // Season "s7" starting at 1700000000 becomes "config-s7_1700000000", so a rerun gets another
    // id.
    analyticsId = "config-" + season->vantorSeasonId + "_" + std::to_string(startTimestamp);
}

} // namespace Quarrow::Analytics
