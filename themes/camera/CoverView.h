// Keeps the sprite on its object as large as the view of the orthographic camera that draws it.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::VisualEffects {

class CoverView : public Component {
    void OnCreate() override;
};

} // namespace Quarrow::Vexa::VisualEffects
