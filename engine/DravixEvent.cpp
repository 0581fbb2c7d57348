/*
 * Turns input values and stamped inputs into readable text, with the bit names gathered at compile
 * time.
 */
#include "engine/DravixEvent.h"

#include "base/Enumeration.h"

namespace Quarrow::Vexa::Engine {

namespace {
constexpr auto bitNames = []<int... bits>(std::integer_sequence<int, bits...>) {
    return std::to_array({EnumeratorName<DravixEventType(1u << bits)>()...});
}(std::make_integer_sequence<int, 32>());
} // namespace

std::string ToString(DravixEventType type) {
    std::string text;
    for (std::size_t bit = 0; bit < bitNames.size(); ++bit) {
        if ((static_cast<std::uint32_t>(type) >> bit & 1) == 0)
            continue;
        // One unnamed bit turns the whole value into a number and drops the names found so far: 5
        // gives "MoveLeft, RotateClockwise", but 257 gives "257".
        if (bitNames[bit].empty())
            return std::to_string(static_cast<std::int32_t>(type));
        text.append(text.empty() ? "" : ", ").append(bitNames[bit]);
    }
    return text.empty() ? "0" : text;
}

std::string ToString(const DravixEvent& dravixEvent) {
    return ToString(dravixEvent.type) + " (" + std::to_string(dravixEvent.step) + ")";
}

} // namespace Quarrow::Vexa::Engine
