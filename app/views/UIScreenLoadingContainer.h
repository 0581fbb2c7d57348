// The parent of every view. It shows a spinner while the view loads, and blocks presses while the view loads or goes.
#pragma once

#include "app/pools/IPoolManager.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Runtime {
class Image;
}

namespace Quarrow::Vexa {

class UIAnimationTransition;
class UIModel;

class UIScreenLoadingContainer : public Component, public IPoolableObject {
public:
    static constexpr float spinnerDelay = 1.5f;

    static void Fields(FieldList& f);

    void ShowLoadingContainer(const UIModel& model);
    void HideSpinner();
    /// Called when the view is loaded. Hides the spinner, clears the background and lets presses through to the view.
    void Reveal();
    /// Keeps presses from the view and from everything behind it.
    void BlockPresses();

    void PoolActivate() override {}
    void PoolDeactivate() override { HideSpinner(); }

private:
    void OnCreate() override;

    Ref<SceneObject> spinner, shield;
    Ref<Image> background;
    Ref<UIAnimationTransition> uiAnimationTransition;
    Tween showSpinnerTween, clearBackgroundTween;
    float backgroundAlpha = 1;
};

} // namespace Quarrow::Vexa
