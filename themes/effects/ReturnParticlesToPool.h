// For the root of a pooled effect: hands it back to its pool when its last particle is gone.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class ReturnParticlesToPool : public Component {
protected:
    void OnCreate() override;
};

} // namespace Quarrow::Vexa
