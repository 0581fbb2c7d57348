// Owns the canvas and all that is shown on it: one screen, and above it overlays, popups and alerts.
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

/// Every Show returns the new controller at once; its view comes with a later frame, and after the player's consent
/// where it needs a large download. While a view loads or leaves, no press reaches it or what lies below it.
///
/// Each layer has one slot, which holds the controller that was last shown there. Older views of the layer stay until
/// they are closed, and a change of the screen closes none. A view that can't be made is logged and given up.
class UIManager : public BaseManager<UIManagerData> {
public:
    static constexpr std::string_view ClassName = "UIManager", ViewsPath = "UI/";

    /// From, to; the first screen comes from none.
    Event<Ref<IView>, Ref<IView>> OnScreenChange;
    /// From, to and the screen, when showing or closing a secondary view moves the focus. Each may be none.
    Event<Ref<IView>, Ref<IView>, Ref<IView>> OnSecondaryViewChange;

    static void Fields(FieldList& f);
    void Initialize(const UIManagerData& settings) override;

    /// For the screen that is current already it changes nothing and returns its controller, or none if that is no T.
    /// A model that replaces its like gets a new screen all the same.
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
    /// Never asks for consent.
    template <std::derived_from<UIBaseController> T>
    Ref<T> ShowAlert(std::shared_ptr<UIModel> model) {
        return ShowSecondaryView(&Make<T>, std::move(model), ViewLayer::Alert, true).template As<T>();
    }

    // The same with a plain model.
    template <class T>
    Ref<T> ShowScreen(ViewModelID id, bool showLoadingBackground = true) {
        return ShowScreen<T>(std::make_shared<UIModel>(id, showLoadingBackground));
    }
    template <class T>
    Ref<T> ShowOverlay(ViewModelID id, bool showLoadingBackground = true) {
        return ShowOverlay<T>(std::make_shared<UIModel>(id, showLoadingBackground));
    }
    template <class T>
    Ref<T> ShowPopup(ViewModelID id, bool showLoadingBackground = true, bool skipDlcConsent = false) {
        return ShowPopup<T>(std::make_shared<UIModel>(id, showLoadingBackground), skipDlcConsent);
    }
    template <class T>
    Ref<T> ShowAlert(ViewModelID id, bool showLoadingBackground = true) {
        return ShowAlert<T>(std::make_shared<UIModel>(id, showLoadingBackground));
    }

    // These empty their layer's slot, whichever controller it holds, and close the view. A view that isn't shown yet
    // never will be. Closing a controller again, or one that is gone, touches no other view and no other's slot.
    void CloseOverlay(Ref<UIBaseController> controller) { Close(ViewLayer::Overlay, controller); }
    void ClosePopup(Ref<UIBaseController> controller) { Close(ViewLayer::Popup, controller); }
    void CloseAlert(Ref<UIBaseController> controller) { Close(ViewLayer::Alert, controller); }
    /// Changes no slot.
    void CloseSecondaryView(Ref<UIBaseController> controller);
    /// For a secondary view that may have opened its successor: it empties a slot only if that still holds it.
    void Dismiss(Ref<UIBaseController> controller);
    void DestroyView(Ref<UIView> view) { data.pool->Push(view); }

    /// That of the current screen, which may still be loading.
    Ref<UIBaseController> GetCurrentUIController() const { return Slot(ViewLayer::Screen); }
    /// Throws unless it is exactly a T.
    template <class T>
    Ref<T> GetCurrentUIController() const {
        return RequireScreen(typeid(T)).template As<T>();
    }
    // Whether the slot holds exactly a T.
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
    /// The view of the foremost slot that was taken when a view was last shown or closed; none if it was loading then.
    const Ref<UIView>& CurrentTopView() const { return currentTopView; }

private:
    using Factory = std::unique_ptr<UIBaseController> (*)();

    template <class T>
    static std::unique_ptr<UIBaseController> Make() {
        return std::make_unique<T>();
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
    Ref<UIBaseController> shownScreen; // that of the current screen view
    Ref<UIView> currentScreenView, currentTopView;
    UITransitionController transitionController;
};

} // namespace Quarrow::Vexa
