// Leads one screen out and the next one in.
#pragma once

#include "app/views/IView.h"

namespace Quarrow::Vexa {

class UITransitionController : public Trackable {
public:
    /// The old screen, which may be none, stays as it is below the new one until that has come in.
    void TransitionToView(Ref<IView> from, Ref<IView> to);
    /// The old one plays its way out in front of the new one.
    void PlayCrossFadeTransition(Ref<IView> from, Ref<IView> to);

    static void ShowView(Ref<IView> view);
    static void HideView(Ref<IView> view);
    void PlayTransition(TransitionType type, Ref<IView> view, Action completion);
    bool IsRunningTransition() const { return activeTransitions > 0; }

private:
    int activeTransitions = 0;
};

} // namespace Quarrow::Vexa
