// Chance for an animator, so that the creatures of a board don't move in step.
#pragma once

#include "app/Names.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa {

/// On entering its state, sets a parameter to one of its numbers.
class RandomAnimationInt : public StateBehaviour {
public:
    /// state, ints, targetParameter
    static void Fields(FieldList& f);

    void OnStateEnter(Animator& animator) override;

private:
    std::vector<int> ints;
    std::string targetParameter;
};

/// Some time after entering its state, plays one of the possible states.
class RandomDelayedAnimation : public StateBehaviour {
public:
    /// state, possibleStates, minMaxDelay
    static void Fields(FieldList& f);

    void OnStateEnter(Animator& animator) override;
    void OnStateUpdate(Animator& animator) override;

private:
    std::vector<std::string> possibleStates;
    Vector2 minMaxDelay;
    std::string nextAnim;
    double nextAnimTime = 0;
};

} // namespace Quarrow::Vexa
