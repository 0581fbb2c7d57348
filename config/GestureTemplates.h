// Chooses the settings of a touch control.
#pragma once

#include "protocol/config.h"

#include <span>

namespace VEXA::Config {

/// Chooses the template for the player's touch sensitivity, or for the nearest one that has a template. Null when there
/// are no templates.
const GestureControlTemplate* ChooseGestureTemplate(std::span<const GestureControlTemplate> variants,
                                                    std::int16_t touchSensitivity);

} // namespace VEXA::Config
