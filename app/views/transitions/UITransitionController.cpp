/*
 * Runs the show and hide calls of two views around their transitions, and counts the transitions
 * in progress so that IsRunningTransition can answer.
 */
#include "app/views/transitions/UITransitionController.h"

#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

void UITransitionController::TransitionToView(Ref<IView> from, Ref<IView> to) {
    if (from)
        from->HideStart();
    ShowView(to);
    PlayTransition(TransitionType::In, to, [from, to] {
        to->ShowEnd();
        if (from)
            from->HideEnd();
    });
}

void UITransitionController::PlayCrossFadeTransition(Ref<IView> from, Ref<IView> to) {
    from->HideStart();
    // Unlike in TransitionToView, the old view is required here. Both transitions run side by
    // side, so the count can reach 2.
    PlayTransition(TransitionType::Out, from, [from] { HideView(from); });
    ShowView(to);
    to->ViewObject().MoveToFirst();
    PlayTransition(TransitionType::In, to, [to] { to->ShowEnd(); });
}

void UITransitionController::ShowView(Ref<IView> view) {
    view->ViewObject().SetActive(true);
    view->ShowStart();
}

void UITransitionController::HideView(Ref<IView> view) {
    view->ViewObject().SetActive(false);
    view->HideEnd();
}

void UITransitionController::PlayTransition(TransitionType type, Ref<IView> view, Action completion) {
    ++activeTransitions;
    view->PlayTransition(type, [self = Ref(this), completion = std::move(completion)] {
        // The count drops before the completion runs, so a completion sees this transition as
        // over. The completion runs even if the controller is gone.
        if (self)
            --self->activeTransitions;
        if (completion)
            completion();
    });
}

} // namespace Quarrow::Vexa
