#include "engine/DravixEvent.h"

#include <array>
#include <string_view>
#include <utility>

namespace Quarrow::Vexa::Engine {

std::string ToString(DravixEventType type) {
    using enum DravixEventType;
    constexpr auto names = std::to_array<std::pair<DravixEventType, std::string_view>>({
        {MoveLeft, "MoveLeft"},
        {MoveRight, "MoveRight"},
        {RotateClockwise, "RotateClockwise"},
        {RotateCounterClockwise, "RotateCounterClockwise"},
        {HardDrop, "HardDrop"},
        {Hold, "Hold"},
        {SoftDropStart, "SoftDropStart"},
        {SoftDropEnd, "SoftDropEnd"},
        {GoVantor, "GoVantor"},
    });
    std::string text;
    auto unnamed = static_cast<std::uint32_t>(type);
    for (const auto& [bit, name] : names) {
        if (!HasAny(type, bit))
            continue;
        unnamed &= ~static_cast<std::uint32_t>(bit);
        text.append(text.empty() ? "" : ", ").append(name);
    }
    return unnamed != 0 || text.empty() ? std::to_string(static_cast<std::int32_t>(type)) : text;
}

std::string ToString(const DravixEvent& dravixEvent) {
    return ToString(dravixEvent.type) + " (" + std::to_string(dravixEvent.step) + ")";
}

} // namespace Quarrow::Vexa::Engine
