// A ladder beside the well that fills with the rows cleared towards the next level, for a theme's board template.
#pragma once

#include "app/Names.h"
#include "runtime/motion/Curve.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class SpriteRenderer;
}

namespace Quarrow::Vexa::Engine {
class DravixEngine;
}

namespace Quarrow::Vexa::Theme {

/// It follows the engine of the hub above it, and switches its object off where levels don't go by rows. When a level
/// takes another number of rows than it has steps, the steps show the share; at the last level all are lit.
class RowsPanel : public Component {
public:
    /// steps (from the lowest up; each shown once it is reached), marker (covers the highest of those), markerPop (the
    /// marker's scale over the seconds after it has moved), stepTime (seconds from step to step)
    static void Fields(FieldList& f);

    int LitSteps() const { return litSteps; }

private:
    void OnCreate() override;
    void Update() override;
    int StepsReached() const;
    void Light(int count);

    std::vector<Ref<SpriteRenderer>> steps;
    Ref<SceneObject> marker;
    Curve markerPop{{{0, 1}}};
    float stepTime = 0;

    Ref<Engine::DravixEngine> engine;
    int litSteps = 0, shownLevel = 1;
    float sinceLastStep = 0;
};

} // namespace Quarrow::Vexa::Theme
