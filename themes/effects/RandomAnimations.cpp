/*
 * Makes a random choice whenever an animator enters a state. RandomAnimationInt hands its choice
 * to the animator at once. RandomDelayedAnimation stores a state and a time on entry, and its
 * updates play that state when the time has passed.
 */
#include "themes/effects/RandomAnimations.h"

#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

namespace {

const Registered<RandomAnimationInt> registeredRandomAnimationInt;
const Registered<RandomDelayedAnimation> registeredRandomDelayedAnimation;

template <class T>
const T& OneByChance(const std::vector<T>& choices) {
    // The list must not be empty, as at() would throw. The range has to exclude its upper bound,
    // which is one past the last index.
    return choices.at(std::size_t(Random::Range(0, int(choices.size()))));
}

} // namespace

void RandomAnimationInt::Fields(FieldList& f) {
    StateBehaviour::Fields(f);
    f("ints", &RandomAnimationInt::ints)("targetParameter", &RandomAnimationInt::targetParameter);
}

void RandomAnimationInt::OnStateEnter(Animator& animator) {
    animator.SetInt(targetParameter, OneByChance(ints));
}

void RandomDelayedAnimation::Fields(FieldList& f) {
    StateBehaviour::Fields(f);
    f("possibleStates", &RandomDelayedAnimation::possibleStates)("minMaxDelay", &RandomDelayedAnimation::minMaxDelay);
}

void RandomDelayedAnimation::OnStateEnter(Animator&) {
    nextAnim = OneByChance(possibleStates);
    // With minMaxDelay ".3 1.6", a state entered at 10 s gets a time between 10.3 and 11.6.
    nextAnimTime = Time::Now() + Random::Range(minMaxDelay.x, minMaxDelay.y);
}

void RandomDelayedAnimation::OnStateUpdate(Animator& animator) {
    // The exchange empties nextAnim, so later updates don't play it again before the next entry
    // draws a new one.
    if (!nextAnim.empty() && Time::Now() > nextAnimTime)
        animator.Play(std::exchange(nextAnim, {}));
}

} // namespace Quarrow::Vexa
