// Keeps the server's clock, Time::ServerUtc. It averages the last three times that the server has sent.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/core/Time.h"

#include <array>
#include <cstdint>

namespace Quarrow::Vexa {

class ServerTimeManager : public Singleton<ServerTimeManager> {
public:
    /// Raised when GlobalTimeTravel has changed, after the clock has been set.
    Event<> OnGlobalTimeTravelChanged;

    /// The server's time, or the device's until the server has answered. Both are UTC.
    static Instant GetUTC() { return Time::ServerUtc(); }
    /// Whether the server says that its clock is shifted for a test.
    bool GlobalTimeTravel() const { return globalTimeTravel; }

    // The time is counted from 1970. When the time travel begins or ends, the earlier samples are dropped.
    void SetServerTimeSeconds(std::int64_t seconds, bool timeTravel);
    void SetServerTime(std::int64_t milliseconds, bool timeTravel);
    /// Drops the samples. The clock runs on as it is until the next sample sets it.
    void ResetSamples() { sampleIndex = sampleCount = 0; }

    /// Limits the time to the years 1 to 9999.
    static Instant FromEpoch(std::int64_t milliseconds);
    /// Rounds down to a whole second.
    static std::int64_t ConverToUnixSeconds(Instant utc);

private:
    /// How far the server is ahead of the device.
    using Offset = std::chrono::duration<double, std::milli>;

    std::array<Offset, 3> samples{};
    int sampleIndex = 0, sampleCount = 0;
    bool globalTimeTravel = false;
};

} // namespace Quarrow::Vexa
