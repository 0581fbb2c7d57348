// The gravity counter, which tells when the piece is due to fall by a row.
#pragma once

#include "base/Event.h"
#include "engine/Arithmetic.h"

namespace Quarrow::Vexa::Engine {

class FallController {
public:
    /// Raised when a row is due. The bool tells whether soft drop is held.
    Event<bool> OnStep;

    FallController(std::int32_t fallSteps, std::int32_t normalFactor);

    /// Sets the sub-steps per row, from the next restart of the count on.
    void SetFallStepSize(std::int32_t value);
    /// Restarts the count for the next row. No row is due before the first restart.
    void ResetFall() { nextFallStep = WrapAdd(step, fallSteps); }
    /// Begins a soft drop. The count goes on.
    void SetSoftDropFactor(std::int32_t factor);
    /// Ends a soft drop, and restarts the count.
    void SetNormalFactor(std::int32_t factor);
    bool IsSoftDrop() const { return isSoftDrop; }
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
