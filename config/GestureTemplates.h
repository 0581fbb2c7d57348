// Chooses the tuning of a touch control.
#pragma once

#include "protocol/config.h"

#include <string_view>

namespace VEXA::Config {

/// The control's template for the player's touch sensitivity, or for the nearest one that it has a template for. Throws
/// when the control has no templates.
const GestureControlTemplate& ChooseGestureTemplate(const Data& config, std::string_view controlName,
                                                    std::int16_t touchSensitivity);

} // namespace VEXA::Config
