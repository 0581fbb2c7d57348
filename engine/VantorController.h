// Counts the transition after which a battle board is emptied. It runs once in a game.
#pragma once

#include "base/Event.h"
#include "engine/DravixData.h"

namespace Quarrow::Vexa::Engine {

class VantorController {
public:
    Event<std::int32_t> OnStartTransition; // length in steps
    Event<> OnEndTransition;

    explicit VantorController(const DravixData& rules) : transitionSteps(rules.goVantorTransitionSteps) {}

    bool IsVantor() const { return isVantor; }
    void SetIsVantor(bool value) { isVantor = value; }

    void GoVantor() {
        if (isVantor)
            return;
        isVantor = true;
        step = 0;
        OnStartTransition(transitionSteps);
    }

    void Advance() {
        if (!isVantor || step == transitionSteps)
            return;
        if (++step == transitionSteps)
            OnEndTransition();
    }

private:
    bool isVantor = false;
    std::int32_t step = 0;
    std::int32_t transitionSteps;
};

} // namespace Quarrow::Vexa::Engine
