#include "config/GestureTemplates.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <limits>

namespace VEXA::Config {

namespace {

/// How far the template's sensitivity is from the player's. An id in any other form than the plain number is furthest.
std::int32_t Distance(const GestureControlTemplate& variant, std::int32_t touchSensitivity) {
    std::int16_t sensitivity = 0;
    const std::string& id = variant.variantID;
    std::from_chars(id.data(), id.data() + id.size(), sensitivity);
    if (std::to_string(sensitivity) != id)
        return std::numeric_limits<std::int32_t>::max();
    return std::abs(sensitivity - touchSensitivity);
}

} // namespace

const GestureControlTemplate* ChooseGestureTemplate(std::span<const GestureControlTemplate> variants,
                                                    std::int16_t touchSensitivity) {
    const auto nearest = std::ranges::min_element(
        variants, {}, [=](const auto& variant) { return Distance(variant, touchSensitivity); });
    return nearest == variants.end() ? nullptr : &*nearest;
}

} // namespace VEXA::Config
