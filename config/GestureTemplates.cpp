#include "config/GestureTemplates.h"

#include "base/Exception.h"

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

const GestureControlTemplate& ChooseGestureTemplate(const Data& config, std::string_view controlName,
                                                    std::int16_t touchSensitivity) {
    const auto* variants = config.gestureControlTemplates.Find(controlName);
    if (!variants || variants->empty())
        throw Quarrow::Exception("The touch control '" + std::string(controlName) + "' has no gesture templates.");
    return *std::min_element(variants->begin(), variants->end(), [=](const auto& a, const auto& b) {
        return Distance(a, touchSensitivity) < Distance(b, touchSensitivity);
    });
}

} // namespace VEXA::Config
