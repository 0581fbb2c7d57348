/*
 * Plays a clip for each direction and reports the end of the transition by a timer. PlayTransition
 * stores the completion in the base and picks the clip, Play starts it, and TransitionFinish runs
 * the completion once the clip's length has passed.
 */
#include "app/views/transitions/UIAnimationTransition.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Vexa {

const Registered<UIAnimationTransition> registeredUIAnimationTransition;

void UIAnimationTransition::Fields(FieldList& f) {
    f("animationIn", &UIAnimationTransition::animationIn)("animationOut", &UIAnimationTransition::animationOut);
}

void UIAnimationTransition::Initialize() {
    animationComponent = Object().GetOrAddComponent<AnimationPlayer>();
}

void UIAnimationTransition::PlayTransition(TransitionType type, Action completion, Override settings) {
    // The completion must be stored before Play, which finishes at once when there is no clip and
    // would otherwise find nothing to run.
    UIBaseTransition::PlayTransition(type, std::move(completion));
    if (type == TransitionType::In) {
        transitionInOverrideSettings = settings;
        Play(animationIn);
    } else if (type == TransitionType::Out) {
        transitionOutOverrideSettings = settings;
        Play(animationOut);
    }
}

void UIAnimationTransition::Play(const Clip& clip) {
    if (!clip)
        return TransitionFinish();
    if (!animationComponent)
        throw VexaException("Animation Component not initialized on gameobject: " + Object().Name());
    const float length = clip->LengthOn(Object());
    animationComponent->speed = 1;
    animationComponent->PlayClip(clip);
    L::Group(ClassName, Format("Play Animation Transition {0} Length: {1} Speed: {2}", clip->Name(), length, 1));
    // The delay ends the transition, not a signal from the player, so it has to match the clip's
    // length at speed 1.
    Tween::Delay(length, [this] { TransitionFinish(); }).OwnedBy(*this);
}

float UIAnimationTransition::GetTransitionTime(TransitionType type) const {
    if (type == TransitionType::In)
        return Length(animationIn, transitionInOverrideSettings);
    if (type == TransitionType::Out)
        return Length(animationOut, transitionOutOverrideSettings);
    throw VexaException("Animation Transition does not set " + std::to_string(int(type)));
}

float UIAnimationTransition::Length(const Clip& clip, const Override& settings) const {
    // An override changes only the time that is told. With a clip of 0.5 seconds and an override
    // of 0.3, this returns 0.3 while Play still waits 0.5.
    if (settings)
        return settings->animationLenght;
    return clip ? clip->LengthOn(Object()) : 0;
}

} // namespace Quarrow::Vexa
