// A player's input, stamped with the step at which it was applied.
#pragma once

#include <cstdint>
#include <string>

namespace Quarrow::Vexa::Engine {

/// One bit for each input. Any other value is accepted and published too, but does nothing.
enum class DravixEventType : std::int32_t {
    MoveLeft = 1,
    MoveRight = 2,
    RotateClockwise = 4,
    RotateCounterClockwise = 8,
    HardDrop = 16,
    Hold = 32,
    SoftDropStart = 64,
    SoftDropEnd = 128,
    GoVantor = INT32_MIN, // marks the battle board clear among the applied inputs
};

constexpr DravixEventType operator|(DravixEventType a, DravixEventType b) {
    return static_cast<DravixEventType>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}

/// Whether the two share a bit.
constexpr bool HasAny(DravixEventType value, DravixEventType filter) {
    return (static_cast<std::int32_t>(value) & static_cast<std::int32_t>(filter)) != 0;
}

/// The names of the bits joined by ", ", or the number when a bit has no name.
std::string ToString(DravixEventType type);

struct DravixEvent {
    std::int32_t step = 0;
    DravixEventType type{};

    friend bool operator==(const DravixEvent&, const DravixEvent&) = default;
};

std::string ToString(const DravixEvent& dravixEvent);

} // namespace Quarrow::Vexa::Engine
