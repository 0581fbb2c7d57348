// Has sprites rendered before they are first shown: one in each frame, while the countdown runs.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

/// Covers the sprites, particles and trails on the component's object and below it, at the size that they have in the
/// main camera's picture at this scale.
void RenderAhead(const Ref<Component>& shown, float scale = 1);

} // namespace Quarrow::Vexa::Theme
