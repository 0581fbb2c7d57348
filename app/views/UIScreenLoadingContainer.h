// What every view lives in: it stands in for the view while that loads, and keeps presses off while it comes or goes.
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
    /// The view is there: the spinner goes, the background clears, and presses get through to the view.
    void Reveal();
    /// No press reaches the view or anything behind it.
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
