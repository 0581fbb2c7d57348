// Hides its object, a part of a theme's board template, in battles: their screen puts other things in its place.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

/// The mode is that of the DravixHub above the object.
class HiddenInBattle : public Component {
    void OnCreate() override;
};

} // namespace Quarrow::Vexa::Theme
