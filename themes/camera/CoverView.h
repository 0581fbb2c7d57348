// Keeps the sprite of its object, which hangs in front of an orthographic camera, as large as that camera's view.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::VisualEffects {

class CoverView : public Component {
    void OnCreate() override;
};

} // namespace Quarrow::Vexa::VisualEffects
