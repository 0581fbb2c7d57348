// Flashes a picture for on or for off: it fades in, stays for a while, and fades out. Author its image transparent.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/motion/Ease.h"

namespace Quarrow::Vexa {

class UIToggleWidget : public Component {
public:
    enum class AnimationState { Inactive, TransitionIn, Active, TransitionOut };

    /// image, onSprite, offSprite, tweenTime, activeDuration, tweenFunction
    static void Fields(FieldList& f);

    /// While it stays, its time begins anew.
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
