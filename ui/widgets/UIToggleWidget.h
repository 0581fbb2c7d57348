// Briefly shows a sprite for on or off, which fades in and out again. The image must be transparent in the template.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/motion/Ease.h"

namespace Quarrow::Vexa {

class UIToggleWidget : public Component {
public:
    enum class AnimationState { Inactive, TransitionIn, Active, TransitionOut };

    static void Fields(FieldList& f);

    /// If the sprite is fully visible already, its time starts anew.
    void ShowState(bool active);
    AnimationState State() const { return state; }

protected:
    void OnCreate() override;

private:
    void TransitionIn();
    void Stay();
    void TransitionOut();
    void FadeTo(float alpha, Action then);

    Ref<Image> image;
    std::shared_ptr<Sprite> onSprite, offSprite;
    float tweenTime = 0.3f, activeDuration = 2;
    Easing tweenFunction = Ease::QuadInOut;
    AnimationState state = AnimationState::Inactive;
};

} // namespace Quarrow::Vexa
