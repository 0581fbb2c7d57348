// Sets the server's clock, Time::ServerUtc, by the mean of the last three times that the server told.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/core/Time.h"

#include <array>
#include <cstdint>

namespace Quarrow::Vexa {

class ServerTimeManager : public Singleton<ServerTimeManager> {
public:
    /// The clock has been set by then.
    Event<> OnGlobalTimeTravelChanged;

    /// The device's UTC until the server has answered.
    static Instant GetUTC() { return Time::ServerUtc(); }
    /// Whether the server says that its clock is shifted for a test.
    bool GlobalTimeTravel() const { return globalTimeTravel; }

    // Both count from 1970. When the time travel begins or ends, the earlier samples are dropped.
    void SetServerTimeSeconds(std::int64_t seconds, bool timeTravel);
    void SetServerTime(std::int64_t milliseconds, bool timeTravel);
    /// The clock runs on as it is, and the next sample alone sets it.
    void ResetSamples() { sampleIndex = sampleCount = 0; }

    /// Moments before the year 1 and after the year 9999 become the first and the last of those years.
    static Instant FromEpoch(std::int64_t milliseconds);
    /// Rounds down.
    static std::int64_t ConverToUnixSeconds(Instant utc);

private:
    /// How far the server is ahead of the device.
    using Offset = std::chrono::duration<double, std::milli>;

    std::array<Offset, 3> samples{};
    int sampleIndex = 0, sampleCount = 0;
    bool globalTimeTravel = false;
};

} // namespace Quarrow::Vexa
