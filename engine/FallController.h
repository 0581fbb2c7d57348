// The gravity counter: tells when a row is due.
#pragma once

#include "base/Event.h"
#include "engine/Arithmetic.h"

namespace Quarrow::Vexa::Engine {

class FallController {
public:
    /// A row is due; tells whether soft drop is held.
    Event<bool> OnStep;

    FallController(std::int32_t fallSteps, std::int32_t normalFactor);

    /// Sub-steps per row, from the next restart of the count on.
    void SetFallStepSize(std::int32_t value);
    /// Restarts the count for the next row. No row is due before the first restart.
    void ResetFall() { nextFallStep = WrapAdd(step, fallSteps); }
    /// Holds soft drop; the count goes on.
    void SetSoftDropFactor(std::int32_t factor);
    /// Lets soft drop go; the count restarts.
    void SetNormalFactor(std::int32_t factor);
    void SetGravity(bool enabled) { gravityEnabled = enabled; }

    /// Counts as many sub-steps as the speed factor says.
    void AdvanceStep();

private:
    std::int32_t step = 0;
    std::int32_t fallSteps = 1;
    std::int32_t nextFallStep = 0;
    std::int32_t speedFactor;
    bool isSoftDrop = false;
    bool gravityEnabled = true;
};

} // namespace Quarrow::Vexa::Engine
