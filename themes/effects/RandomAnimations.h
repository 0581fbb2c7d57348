// Random choices in the states of an animator, so that the creatures of a board don't move in step:
//
//     <Animator machine="..."/> <RandomAnimationInt state="Idle" ints="1, 2" targetParameter="Mood"/>
//     <RandomDelayedAnimation state="Idle" possibleStates="Hop, Peck" minMaxDelay=".3 1.6"/>
#pragma once

#include "app/Names.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa {

/// When its state is entered, sets a parameter to a random one of its numbers.
class RandomAnimationInt : public StateBehaviour {
public:
    /// Template fields: state, ints, targetParameter
    static void Fields(FieldList& f);

    void OnStateEnter(Animator& animator) override;

private:
    std::vector<int> ints;
    std::string targetParameter;
};

/// After a random time in its state, plays a random one of the possible states.
class RandomDelayedAnimation : public StateBehaviour {
public:
    /// Template fields: state, possibleStates, minMaxDelay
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
