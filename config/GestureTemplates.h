// Chooses the tuning of a touch control.
#pragma once

#include "protocol/config.h"

#include <span>

namespace VEXA::Config {

/// Of a control's templates the one for the player's touch sensitivity, or for the nearest one that has a template.
/// Null when there are none.
const GestureControlTemplate* ChooseGestureTemplate(std::span<const GestureControlTemplate> variants,
                                                    std::int16_t touchSensitivity);

} // namespace VEXA::Config
