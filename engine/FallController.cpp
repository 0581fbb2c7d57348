/*
 * Counts sub-steps and raises OnStep when the count reaches the one at which a row is due. With 20
 * fall steps, a factor of 1 gives a row every 20 calls of AdvanceStep, and a factor of 20 one in
 * every call.
 */
#include "engine/FallController.h"

#include "engine/DravixEngineException.h"

namespace Quarrow::Vexa::Engine {

FallController::FallController(std::int32_t fallSteps, std::int32_t normalFactor) : speedFactor(normalFactor) {
    SetFallStepSize(fallSteps);
}

void FallController::SetFallStepSize(std::int32_t value) {
    if (value < 1)
        throw DravixEngineException("The fall step size can't be lower than 1");
    fallSteps = value;
}

void FallController::SetSoftDropFactor(std::int32_t factor) {
    speedFactor = factor;
    isSoftDrop = true;
}

void FallController::SetNormalFactor(std::int32_t factor) {
    speedFactor = factor;
    isSoftDrop = false;
    ResetFall();
}

void FallController::AdvanceStep() {
    if (!gravityEnabled)
        return;
    for (std::int32_t i = 0; i < speedFactor; ++i) { // a row may change the factor
        step = WrapAdd(step, 1);
        if (step != nextFallStep)
            continue;
        // The next row is set before the event, so that a listener's own ResetFall or
        // SetNormalFactor has the last word.
        ResetFall();
        OnStep(isSoftDrop);
    }
}

} // namespace Quarrow::Vexa::Engine
