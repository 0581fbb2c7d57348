// The base of every screen and popup. It is the component on the root of the view's template, "UI/" and the asset id.
//
//     <Object name="UIQuitGamePopupView" template="UI/parts/Popup">
//       <UIQuitGamePopupView acceptButton="#Resume" cancelButton="#Quit"/>
#pragma once

#include "app/views/IView.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class Button;
}

namespace Quarrow::Vexa {

class UIBaseTransition;
class UIScreenLoadingContainer;

/// A view that has gone waits in the pool of its template. When it is shown again, it is in the state in which its last
/// controller left it.
class UIView : public Component, public IView {
public:
    /// Raised once in the life of the view.
    Event<> OnInitializeView;
    /// State() has its new value when these are raised.
    Event<> OnShowStart, OnShowEnd, OnHideStart, OnHideEnd;
    Event<> OnUpdate;

    /// After the first call, only the id changes. An empty id stands for the name of the class without "UI" and "View".
    void InitializeView(Ref<UIScreenLoadingContainer> container, std::string analyticsId);

    /// A view without a transition component completes at once.
    void PlayTransition(TransitionType type, Action completion) override;
    virtual float GetTransitionTime(TransitionType type) const;
    /// Runs the completion of a running transition now.
    void FinishTransition();

    void ShowStart() override { Enter(ViewState::OnTransition, OnShowStart); }
    void ShowEnd() override { Enter(ViewState::Active, OnShowEnd); }
    void HideStart() override { Enter(ViewState::OnTransition, OnHideStart); }
    void HideEnd() override { Enter(ViewState::Inactive, OnHideEnd); }

    SceneObject& ViewObject() const override { return Object(); }
    ViewState State() const override { return viewState; }
    ViewLayer Layer() const override { return layer; }
    void SetLayer(ViewLayer value) override { layer = value; }
    const std::string& AnalyticsId() const override { return analyticsId; }

protected:
    /// Called once in the life of the view, before it is first shown. This is the place to relay its buttons.
    virtual void Initialize() = 0;
    /// Raises the view's event at each press of the button, if the template has that button.
    void Relay(const Ref<Button>& button, const Event<>& event);
    /// An override calls the base's.
    void Update() override { OnUpdate(); }

    /// The container in which the view was shown first.
    Ref<UIScreenLoadingContainer> screenLoadingContainer;

private:
    void Enter(ViewState state, const Event<>& event);

    ViewLayer layer = ViewLayer::Screen;
    ViewState viewState = ViewState::Inactive;
    Ref<UIBaseTransition> uiBaseTransition;
    bool initialized = false;
    std::string analyticsId;
};

} // namespace Quarrow::Vexa
