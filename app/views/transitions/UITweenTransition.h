// A transition that keeps its completion and never runs it: a view that carries it never ends a show or a hide.
#pragma once

#include "app/views/transitions/UIBaseTransition.h"

namespace Quarrow::Vexa {

class UITweenTransition : public UIBaseTransition {
public:
    void Initialize() override {}
};

} // namespace Quarrow::Vexa
