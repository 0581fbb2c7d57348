// What the connections of one match have in common: the numbers of the messages, and when the server was last heard.
#pragma once

#include "realtime/IConnectionMessageIdProvider.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

/// A new connection that replaces a lost one goes on with the same tracker, and so with the same counts.
class TCPConnectivityTracker : public IConnectionMessageIdProvider {
public:
    std::int32_t NextMessageId() override { return ++packetSentCount; }
    std::int32_t NextPayloadId() override { return ++payloadSentCount; }
    std::int32_t PacketSentCount() const { return packetSentCount; }
    std::int32_t PayloadSentCount() const { return payloadSentCount; }
    void ResetSentCounts() { packetSentCount = payloadSentCount = 0; }

    /// By the monotonic clock.
    Ticks LastReceiveTimestamp() const { return lastReceiveTimestamp; }
    void SetLastReceiveTime(Ticks time) { lastReceiveTimestamp = time; }
    void ResetTimestamps() { lastReceiveTimestamp = Runtime::Time::Monotonic(); }

private:
    std::int32_t packetSentCount = 0, payloadSentCount = 0;
    Ticks lastReceiveTimestamp = Runtime::Time::Monotonic();
};

} // namespace Quarrow::Vexa
