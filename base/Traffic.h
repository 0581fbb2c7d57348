// What one end of a connection has counted. Tests compare both ends, so that no time passes while bytes are on their
// way.
#pragma once

#include <cstdint>

namespace Quarrow {

struct Traffic {
    /// Bytes that this end has taken to send, even if they haven't left yet.
    std::int64_t queued = 0;
    /// Bytes that this end has received.
    std::int64_t arrived = 0;
    bool operator==(const Traffic&) const = default;
};

} // namespace Quarrow
