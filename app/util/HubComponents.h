// The parts that a board's hub shows beside the board, as flags.
#pragma once

namespace Quarrow::Vexa {

enum class HubComponents { None = 0, NextQueue = 1, Holder = 2 };

constexpr HubComponents operator|(HubComponents a, HubComponents b) {
    return HubComponents(int(a) | int(b));
}

namespace HubTypeExtensions {

constexpr bool HasNextQueue(HubComponents parts) {
    return (parts | HubComponents::NextQueue) == parts;
}
constexpr bool HasHolder(HubComponents parts) {
    return (parts | HubComponents::Holder) == parts;
}

} // namespace HubTypeExtensions

} // namespace Quarrow::Vexa
