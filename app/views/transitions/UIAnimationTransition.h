// A transition that plays one animation clip on the way in and another on the way out. Without a clip it completes at
// once.
//
//     <UIAnimationTransition animationIn="animations/popup-in" animationOut="animations/popup-out"/>
#pragma once

#include "app/views/transitions/UIBaseTransition.h"

namespace Quarrow::Runtime {
class AnimationClip;
class AnimationPlayer;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {

/// Each play also starts a timer of the clip's length, which runs on while the object is hidden. When two plays
/// overlap, the timer that ends first runs the completion of the later play.
class UIAnimationTransition : public UIBaseTransition {
public:
    static constexpr std::string_view ClassName = "UIAnimationTransition";

    static void Fields(FieldList& f);

    /// Finds or adds the object's AnimationPlayer. Playing a clip before this throws.
    void Initialize() override;
    void PlayTransition(TransitionType type, Action completion, Override settings = {}) override;
    float GetTransitionTime(TransitionType type) const override;

private:
    using Clip = std::shared_ptr<const AnimationClip>;

    void Play(const Clip& clip);
    float Length(const Clip& clip, const Override& settings) const;

    Ref<AnimationPlayer> animationComponent;
    Clip animationIn, animationOut;
    Override transitionInOverrideSettings, transitionOutOverrideSettings;
};

} // namespace Quarrow::Vexa
