/*
 * Carries a view through its life: a set-up that happens once, then the transitions and phases of
 * each showing. A phase change stores the new state before it raises the event. A view whose
 * object has no transition component goes through the same calls, with a transition time of 0.
 */
#include "app/views/UIView.h"

#include "analytics/AnalyticsUtils.h"
#include "app/views/transitions/UIBaseTransition.h"
#include "runtime/controls/Button.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

void UIView::InitializeView(Ref<UIScreenLoadingContainer> container, std::string id) {
    analyticsId = id.empty() ? AnalyticsUtils::GetViewNameFromType(TypeName()) : std::move(id);
    // A view from the pool comes here again. Its id has been renewed by then, but a second
    // Initialize would relay each press twice.
    if (std::exchange(initialized, true))
        return;
    screenLoadingContainer = container;
    uiBaseTransition = Object().GetComponent<UIBaseTransition>();
    if (uiBaseTransition)
        uiBaseTransition->Initialize();
    Initialize();
    OnInitializeView();
}

void UIView::Relay(const Ref<Button>& button, const Event<>& event) {
    // The lambda keeps a reference to the event, so pass an event that lives as long as the view,
    // such as one of its members.
    if (button)
        button->OnClick.Add(this, [&event] { event(); });
}

void UIView::PlayTransition(TransitionType type, Action completion) {
    if (uiBaseTransition)
        uiBaseTransition->PlayTransition(type, std::move(completion));
    else if (completion)
        completion();
}

float UIView::GetTransitionTime(TransitionType type) const {
    return uiBaseTransition ? uiBaseTransition->GetTransitionTime(type) : 0;
}

void UIView::FinishTransition() {
    if (uiBaseTransition)
        uiBaseTransition->TransitionFinish();
}

void UIView::Enter(ViewState state, const Event<>& event) {
    viewState = state;
    Guarded("a phase of a view", event);
}

} // namespace Quarrow::Vexa
