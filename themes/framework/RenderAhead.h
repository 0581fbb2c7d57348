// Renders the sprites of what doesn't show yet, so that no frame of a game has to.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

/// Those of the sprites, particles and trails on and below its object, as the main camera will see them at this scale.
void RenderAhead(const Ref<Component>& shown, float scale = 1);

} // namespace Quarrow::Vexa::Theme
