// A battle season, as it appears in analytics reports.
#pragma once

#include <cstdint>
#include <string>

namespace VEXA::Config {
struct VantorSeason;
}

namespace Quarrow::Analytics {

class VantorSeasonAnalyticsInfo {
public:
    /// Describes the season's main phase. The values are empty and 0 without a season, or if it isn't in that phase
    /// now.
    explicit VantorSeasonAnalyticsInfo(const VEXA::Config::VantorSeason* season = nullptr);

    const std::string& AnalyticsId() const { return analyticsId; }
    // These are Unix times in seconds.
    std::int64_t StartTimestamp() const { return startTimestamp; }
    std::int64_t ExpirationTimestamp() const { return expirationTimestamp; }

    void SetAnalyticsId(std::string id) { analyticsId = std::move(id); }
    void SetStartTimestamp(std::int64_t seconds) { startTimestamp = seconds; }
    void SetExpirationTimestamp(std::int64_t seconds) { expirationTimestamp = seconds; }

private:
    std::string analyticsId;
    std::int64_t startTimestamp = 0, expirationTimestamp = 0;
};

} // namespace Quarrow::Analytics

namespace Quarrow::Vexa {
using Quarrow::Analytics::VantorSeasonAnalyticsInfo;
}
