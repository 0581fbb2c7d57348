// A battle season as reports name it.
#pragma once

#include <cstdint>
#include <string>

namespace VEXA::Config {
struct VantorSeason;
}

namespace Quarrow::Analytics {

class VantorSeasonAnalyticsInfo {
public:
    /// Of the season's main phase at the server's present time. Empty and 0 without a season, or outside that phase.
    explicit VantorSeasonAnalyticsInfo(const VEXA::Config::VantorSeason* season = nullptr);

    const std::string& AnalyticsId() const { return analyticsId; }
    // In seconds of Unix time.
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
