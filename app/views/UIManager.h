// The screen manager. It owns the canvas and everything on it: one screen, and above it overlays, popups and alerts.
//
//     const auto popup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
//     App().UIManager()->ClosePopup(popup);
#pragma once

#include "app/core/BaseManager.h"
#include "app/pools/IPoolManager.h"
#include "app/views/UIBaseController.h"
#include "app/views/transitions/UITransitionController.h"

#include <array>

namespace Quarrow::Vexa {

struct UIManagerData : ManagerData {
    Ref<IPoolManager> pool;
};

/// Every Show function returns the new controller at once. The view appears in a later frame; if it needs a large
/// download, the player is asked first. While a view loads or goes, no press reaches it or anything below it.
///
/// Each layer has one slot, which holds the controller that was shown last in that layer. Older views of the layer stay
/// open until they are closed, even when the screen changes. When a view can't be made, the error is logged and its
/// controller is dropped. If it lacks a download, the player is told.
class UIManager : public BaseManager<UIManagerData> {
public:
    static constexpr std::string_view ClassName = "UIManager", ViewsPath = "UI/";

    /// Tells the old screen, which is null at the start and when it was closed before, and the new one.
    Event<Ref<IView>, Ref<IView>> OnScreenChange;
    /// Raised when an overlay, popup or alert takes the focus or gives it back. Tells the view that had the focus, the
    /// view that has it now, and the screen. Each may be null.
    Event<Ref<IView>, Ref<IView>, Ref<IView>> OnSecondaryViewChange;

    static void Fields(FieldList& f);
    void Initialize(const UIManagerData& settings) override;

    /// If this screen is shown already, nothing changes and its controller is returned, or null if that isn't a T. A
    /// model that sets ReplacesSameScreen gets a new screen all the same.
    template <std::derived_from<UIBaseController> T>
    Ref<T> ShowScreen(std::shared_ptr<UIModel> model) {
        return ShowScreen(&Make<T>, std::move(model)).template As<T>();
    }
    template <std::derived_from<UIBaseController> T>
    Ref<T> ShowOverlay(std::shared_ptr<UIModel> model) {
        return ShowSecondaryView(&Make<T>, std::move(model), ViewLayer::Overlay, false).template As<T>();
    }
    template <std::derived_from<UIBaseController> T>
    Ref<T> ShowPopup(std::shared_ptr<UIModel> model, bool skipDlcConsent = false) {
        return ShowSecondaryView(&Make<T>, std::move(model), ViewLayer::Popup, skipDlcConsent).template As<T>();
    }
    /// An alert never asks for the player's consent to a download.
    template <std::derived_from<UIBaseController> T>
    Ref<T> ShowAlert(std::shared_ptr<UIModel> model) {
        return ShowSecondaryView(&Make<T>, std::move(model), ViewLayer::Alert, true).template As<T>();
    }

    // The same with a model that is made of the view's asset id and these arguments.
    template <class T, class... Arguments>
    Ref<T> ShowScreen(ViewModelID id, Arguments&&... arguments) {
        return ShowScreen<T>(MakeModel<T>(id, std::forward<Arguments>(arguments)...));
    }
    template <class T, class... Arguments>
    Ref<T> ShowOverlay(ViewModelID id, Arguments&&... arguments) {
        return ShowOverlay<T>(MakeModel<T>(id, std::forward<Arguments>(arguments)...));
    }
    template <class T, class... Arguments>
    Ref<T> ShowPopup(ViewModelID id, Arguments&&... arguments) {
        return ShowPopup<T>(MakeModel<T>(id, std::forward<Arguments>(arguments)...));
    }
    template <class T, class... Arguments>
    Ref<T> ShowAlert(ViewModelID id, Arguments&&... arguments) {
        return ShowAlert<T>(MakeModel<T>(id, std::forward<Arguments>(arguments)...));
    }

    // These close the view and empty the slot of its layer, even if the slot holds a newer controller by now. A view
    // that hasn't appeared yet never will. Closing a controller a second time, or one that no longer exists, does
    // nothing.
    void CloseOverlay(Ref<UIBaseController> controller) { Close(ViewLayer::Overlay, controller); }
    void ClosePopup(Ref<UIBaseController> controller) { Close(ViewLayer::Popup, controller); }
    void CloseAlert(Ref<UIBaseController> controller) { Close(ViewLayer::Alert, controller); }
    /// Closes the view and leaves the slots as they are.
    void CloseSecondaryView(Ref<UIBaseController> controller);
    /// Closes the view and empties its slot, unless the slot holds a newer controller by now.
    void Dismiss(Ref<UIBaseController> controller);
    void DestroyView(Ref<UIView> view) { data.pool->Push(view); }

    /// The controller of the current screen, whose view may still be loading.
    Ref<UIBaseController> GetCurrentUIController() const { return Slot(ViewLayer::Screen); }
    /// Throws unless the current screen's controller is exactly a T.
    template <class T>
    Ref<T> GetCurrentUIController() const {
        return RequireScreen(typeid(T)).template As<T>();
    }
    // These tell whether the slot of the layer holds exactly a T.
    template <class T>
    bool IsScreenActive() const {
        return Holds(ViewLayer::Screen, typeid(T));
    }
    template <class T>
    bool IsPopupActive() const {
        return Holds(ViewLayer::Popup, typeid(T));
    }
    template <class T>
    bool IsAlertActive() const {
        return Holds(ViewLayer::Alert, typeid(T));
    }

    const Ref<UIView>& CurrentScreenView() const { return currentScreenView; }
    /// The view in the foremost layer that has one. It is updated whenever a view is shown or closed, and null while
    /// that view loads.
    const Ref<UIView>& CurrentTopView() const { return currentTopView; }

private:
    using Factory = std::unique_ptr<UIBaseController> (*)();

    template <class T>
    static std::unique_ptr<UIBaseController> Make() {
        return std::make_unique<T>();
    }
    template <class T, class... Arguments>
    static std::shared_ptr<UIModel> MakeModel(ViewModelID id, Arguments&&... arguments) {
        return std::make_shared<typename T::ModelType>(AssetIdOf(id), std::forward<Arguments>(arguments)...);
    }

    void LateUpdate() override;

    Ref<UIBaseController> ShowScreen(Factory make, std::shared_ptr<UIModel> model);
    Ref<UIBaseController> ShowSecondaryView(Factory make, std::shared_ptr<UIModel> model, ViewLayer layer,
                                            bool skipDlcConsent);
    Ref<UIBaseController> CreateController(Factory make, std::shared_ptr<UIModel> model);
    Ref<UIBaseController> Request(Ref<UIBaseController> controller, ViewLayer layer, bool skipDlcConsent);
    void PassConsentGate(Ref<UIBaseController> controller, ViewLayer layer);
    void Admit(Ref<UIBaseController> controller, ViewLayer layer);
    Ref<UIScreenLoadingContainer> CreateLoadingViewContainer(ViewLayer layer, const UIModel& model);
    Routine SetupView(Ref<UIBaseController> controller, ViewLayer layer, Ref<UIScreenLoadingContainer> container);
    void GiveUp(Ref<UIBaseController> controller, ViewLayer layer);
    void PresentScreen(UIBaseController& controller);
    void PresentSecondaryView(UIBaseController& controller, ViewLayer layer);
    void Close(ViewLayer layer, Ref<UIBaseController> controller);

    Ref<UIBaseController>& Slot(ViewLayer layer) { return slots[std::size_t(layer)]; }
    const Ref<UIBaseController>& Slot(ViewLayer layer) const { return slots[std::size_t(layer)]; }
    SceneObject& Container(ViewLayer layer) const;
    bool Holds(ViewLayer layer, const std::type_info& type) const;
    Ref<UIBaseController> RequireScreen(const std::type_info& type) const;
    Ref<UIView> GetTopLevelView() const;
    bool WillChangeViewFocus(ViewLayer layer) const;
    void TellOfFocus(ViewLayer layer, Ref<UIView> from, Ref<UIView> to);

    Ref<SceneObject> screenContainer, overlayContainer, popupContainer, alertContainer;
    Ref<UIScreenLoadingContainer> baseViewContainerTemplate;
    std::vector<std::unique_ptr<UIBaseController>> controllers;
    std::array<Ref<UIBaseController>, 4> slots;
    Ref<UIBaseController> shownScreen; // the controller of currentScreenView
    Ref<UIView> currentScreenView, currentTopView;
    UITransitionController transitionController;
};

} // namespace Quarrow::Vexa
