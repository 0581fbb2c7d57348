// Plays the change from one screen to the next.
#pragma once

#include "app/views/IView.h"

namespace Quarrow::Vexa {

class UITransitionController : public Trackable {
public:
    /// Brings the new screen in over the old one, which stays as it is until then. There may be no old screen.
    void TransitionToView(Ref<IView> from, Ref<IView> to);
    /// Plays the old screen's way out in front of the new screen.
    void PlayCrossFadeTransition(Ref<IView> from, Ref<IView> to);

    static void ShowView(Ref<IView> view);
    static void HideView(Ref<IView> view);
    void PlayTransition(TransitionType type, Ref<IView> view, Action completion);
    bool IsRunningTransition() const { return activeTransitions > 0; }

private:
    int activeTransitions = 0;
};

} // namespace Quarrow::Vexa
