// The picture that covers the screen during the start. It is shown as a popup, so that the first screen can appear
// behind it.
#pragma once

#include "app/views/UIController.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UILoadingView : public UIView {
public:
    static void Fields(FieldList& f);

    /// Makes the loading text transparent, because a waiting animation takes its place.
    void ShowLoading();

private:
    void Initialize() override {}

    Ref<Text> loadingText;
};

class UILoadingController : public UIController<UILoadingView> {
public:
    /// Despite its name, this is true only when the transition in has ended.
    bool IsPlayingAnimation() const { return transitionAnimationFinish; }

private:
    void OnShowStart() override;
    void OnShowEnd() override;

    bool transitionAnimationFinish = false;
};

} // namespace Quarrow::Vexa
