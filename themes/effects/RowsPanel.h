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

/// The panel follows the engine of the DravixHub above its object. If the levels of a game don't depend on cleared
/// rows, it deactivates its object. The lit steps show the share of a level's rows that has been cleared. At the last
/// level, all steps are lit.
class RowsPanel : public Component {
public:
    /// Template fields: steps (from the lowest up, each shown once it is reached), marker (covers the highest lit
    /// step), markerPop (the marker's scale over the seconds since it moved), stepTime (seconds from step to step)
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
