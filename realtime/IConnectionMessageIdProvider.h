// Numbers the messages and events that the client sends in a match.
#pragma once

#include <cstdint>

namespace Quarrow::Vexa {

/// Both counts begin with 1, and go on when a lost connection is replaced.
class IConnectionMessageIdProvider {
public:
    virtual ~IConnectionMessageIdProvider() = default;
    /// Returns the correlativeId of the next message.
    virtual std::int32_t NextMessageId() = 0;
    /// Returns the id of the next event that the server acknowledges.
    virtual std::int32_t NextPayloadId() = 0;
};

} // namespace Quarrow::Vexa
