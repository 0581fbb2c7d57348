// Counts the traffic of a link.
#pragma once

#include "app/Names.h"

#include <cstdint>
#include <string>

namespace Quarrow::Vexa {

/// Times are in seconds.
struct NetStatistics {
    float FirstPacketTime() const { return firstPacketTime; }
    /// Only the first time counts.
    void SetFirstPacketTime(float time) { firstPacketTime = firstPacketTime > 0 ? firstPacketTime : time; }

    float lastPacketReceivedTime = 0;
    std::string lastPacketReceivedType = "NOTYPE";
    std::int32_t packetReceivedCount = 0, lastPackedReceivedId = 0;
    float lastPacketSentTime = 0;
    std::string lastPacketSentType = "NOTYPE";
    std::int32_t packetSentCount = 0;

    std::string GetReadString() const;
    std::string GetSentString() const;

private:
    float firstPacketTime = 0;
};

} // namespace Quarrow::Vexa
