// The base of every screen and popup: the component on the root of the template "UI/" and the asset id.
//
//     <Object name="UIQuitGamePopupView" template="kit/Popup">
//       <UIQuitGamePopupView acceptButton="#Resume"/>
//       <UIAnimationTransition animationIn="animations/popup-in" animationOut="animations/popup-out"/>
#pragma once

#include "app/views/IView.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class Button;
}

namespace Quarrow::Vexa {

class UIBaseTransition;
class UIScreenLoadingContainer;

/// Views are pooled by the name of their root, which is therefore the asset id. One that is shown again is as its last
/// controller left it.
class UIView : public Component, public IView {
public:
    /// Once in the life of the object.
    Event<> OnInitializeView;
    /// The state has changed by then.
    Event<> OnShowStart, OnShowEnd, OnHideStart, OnHideEnd;
    Event<> OnUpdate;

    /// Only the first call does anything. An empty id stands for the class's name without "UI" and "View".
    void InitializeView(Ref<UIScreenLoadingContainer> container, std::string analyticsId);

    /// Without a transition component it completes at once.
    void PlayTransition(TransitionType type, Action completion) override;
    virtual float GetTransitionTime(TransitionType type) const;
    /// Runs the completion of a transition that is still under way now.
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
    /// Once in the life of the object, before it is first shown: the place to connect its buttons to its events.
    virtual void Initialize() = 0;
    /// Raises the view's event at each press of the button, if the template has that button.
    void Relay(const Ref<Button>& button, const Event<>& event);
    /// An override calls this.
    void Update() override { OnUpdate(); }

    /// That of its first showing.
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
