// The picture that covers the start. It is shown as a popup, so that the first screen can appear behind it.
#pragma once

#include "app/views/UIController.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UILoadingView : public UIView {
public:
    static void Fields(FieldList& f);

    /// Makes the loading text transparent: the waiting mark speaks for it.
    void ShowLoading();

private:
    void Initialize() override {}

    Ref<Text> loadingText;
};

class UILoadingController : public UIController<UILoadingView> {
public:
    /// True once the view's way in has been played to its end, and not while it plays.
    bool IsPlayingAnimation() const { return transitionAnimationFinish; }

private:
    void OnShowStart() override;
    void OnShowEnd() override;

    bool transitionAnimationFinish = false;
};

} // namespace Quarrow::Vexa
