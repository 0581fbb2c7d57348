// Numbers what the client sends in a match.
#pragma once

#include <cstdint>

namespace Quarrow::Vexa {

/// Both counts begin with 1 and go on when a lost link is replaced.
class IConnectionMessageIdProvider {
public:
    virtual ~IConnectionMessageIdProvider() = default;
    /// For the correlativeId of a message.
    virtual std::int32_t NextMessageId() = 0;
    /// For an event that the server acknowledges.
    virtual std::int32_t NextPayloadId() = 0;
};

} // namespace Quarrow::Vexa
