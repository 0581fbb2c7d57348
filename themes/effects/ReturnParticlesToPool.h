// Returns a pooled effect to its pool when the last particle is gone. It belongs on the root of the effect.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class ReturnParticlesToPool : public Component {
protected:
    void OnCreate() override;
};

} // namespace Quarrow::Vexa
