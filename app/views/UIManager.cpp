/*
 * Turns each request for a view into a controller, has it loaded, presents it and later closes it.
 * A request runs through CreateController, Request and, unless consent is skipped, PassConsentGate
 * to Admit, which fills the layer's slot and starts SetupView; that routine ends in PresentScreen
 * or PresentSecondaryView. A slot names the controller admitted last, while shownScreen names the
 * screen presented last, so the two differ while a new screen loads. Closing only starts the hide,
 * and LateUpdate destroys controllers whose showing is over.
 */
#include "app/views/UIManager.h"

#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "app/views/UIScreenLoadingContainer.h"
#include "app/views/loading/BundleAssetLoader.h"
#include "backend/content/BundleManager.h"
#include "runtime/canvas/Canvas.h"
#include "runtime/core/Log.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {
const Registered<UIManager> registeredUIManager;

using Progress = UIBaseController::Progress;

/// It is shown, or will be.
bool IsOpen(const Ref<UIBaseController>& controller) {
    // Relies on the order of Progress: Requested, Loading and Shown count as open, Hiding and Over
    // don't.
    return controller && controller->Showing() <= Progress::Shown;
}

/// Where loads end out of order, the screen that comes was asked for before the one that goes.
void PutInFront(SceneObject& container, const SceneObject& other) {
    // If the new container has index 1 and the old one 2, the new one takes 2. With 3 and 2
    // nothing moves.
    if (container.SiblingIndex() < other.SiblingIndex())
        container.SetSiblingIndex(other.SiblingIndex());
}
} // namespace

void UIManager::Fields(FieldList& f) {
    f("screenContainer", &UIManager::screenContainer)("overlayContainer", &UIManager::overlayContainer);
    f("popupContainer", &UIManager::popupContainer)("alertContainer", &UIManager::alertContainer);
    f("baseViewContainerTemplate", &UIManager::baseViewContainerTemplate);
}

void UIManager::Initialize(const UIManagerData& settings) {
    BaseManager::Initialize(settings);
    Slot(ViewLayer::Screen) = nullptr;
    Canvas::Of(Object())->SetCamera(Camera::Main());
    initialized = true;
}

void UIManager::LateUpdate() {
    const auto isNeeded = [this](const std::unique_ptr<UIBaseController>& controller) {
        // A controller that is over stays while a slot still refers to it, so
        // GetCurrentUIController can go on returning it. Destruction waits for this sweep because
        // a showing can end inside the controller's own methods.
        return controller->Showing() != Progress::Over || std::ranges::count(slots, Ref(*controller)) > 0;
    };
    std::erase_if(controllers, std::not_fn(isNeeded));
}

// Asking for a view

Ref<UIBaseController> UIManager::ShowScreen(Factory make, std::shared_ptr<UIModel> model) {
    L::Group(ClassName, "Show Screen: " + model->AssetId);
    const Ref<UIBaseController> current = Slot(ViewLayer::Screen);
    // The slot may hold a screen that is still loading, so asking twice in a row doesn't start a
    // second load.
    if (IsOpen(current) && !model->ReplacesSameScreen && current->BaseModel()->AssetId == model->AssetId)
        return current;
    return Request(CreateController(make, std::move(model)), ViewLayer::Screen, false);
}

Ref<UIBaseController> UIManager::ShowSecondaryView(Factory make, std::shared_ptr<UIModel> model, ViewLayer layer,
                                                   bool skipDlcConsent) {
    L::Group(ClassName, "Show secondary view [" + model->AssetId + "] in [" + Container(layer).Name() + "]");
    return Request(CreateController(make, std::move(model)), layer, skipDlcConsent);
}

Ref<UIBaseController> UIManager::CreateController(Factory make, std::shared_ptr<UIModel> model) {
    L::Group(ClassName, "Creating Controller: " + model->AssetId);
    std::unique_ptr<UIBaseController> controller = make();
    controller->Setup(std::move(model));
    return *controllers.emplace_back(std::move(controller));
}

Ref<UIBaseController> UIManager::Request(Ref<UIBaseController> controller, ViewLayer layer, bool skipDlcConsent) {
    try {
        if (skipDlcConsent) {
            controller->QueueRequestLoadAssets();
            Admit(controller, layer);
        } else {
            PassConsentGate(controller, layer);
        }
    } catch (...) {
        // Moves the controller to Over, so that LateUpdate can drop it, before the caller gets the
        // exception.
        controller->Cancel();
        throw;
    }
    return controller;
}

void UIManager::PassConsentGate(Ref<UIBaseController> controller, ViewLayer layer) {
    const auto accept = [this, controller, layer] {
        if (controller) // and so this, which owns it
            Admit(controller, layer);
    };
    const auto refuse = [controller] {
        if (!IsOpen(controller))
            return;
        // Cancel only ends the showing; the controller lives until LateUpdate, so GoBack can still
        // run on it.
        controller->Cancel();
        controller->GoBack();
    };
    DownloadConsent& consent = BundleManager::Instance().Consent();
    consent.BeginSceneTransitionRequests();
    // The loaders are created between the two consent calls, so that their requests count towards
    // the question to the player. The slot keeps its earlier controller until accept runs.
    controller->QueueRequestLoadAssets();
    consent.EndSceneTransitionRequests(accept, refuse, AnalyticsUtils::GetViewNameFromModel(*controller->BaseModel()));
}

void UIManager::Admit(Ref<UIBaseController> controller, ViewLayer layer) {
    // The view may have been closed while the player was deciding. It is then Over and takes no
    // slot.
    if (controller->Showing() != Progress::Requested)
        return;
    const Ref<UIScreenLoadingContainer> container = CreateLoadingViewContainer(layer, *controller->BaseModel());
    // Set before the routine starts, so that GiveUp can find the controller in its slot if the
    // load fails. The controller that held the slot before isn't closed here.
    Slot(layer) = controller;
    StartRoutine(SetupView(controller, layer, container));
}

Ref<UIScreenLoadingContainer> UIManager::CreateLoadingViewContainer(ViewLayer layer, const UIModel& model) {
    const Ref<UIScreenLoadingContainer> container = data.pool->Get(baseViewContainerTemplate);
    container->Object().SetParent(Container(layer));
    container->ShowLoadingContainer(model);
    return container;
}

// Showing it

Routine UIManager::SetupView(Ref<UIBaseController> controller, ViewLayer layer,
                             Ref<UIScreenLoadingContainer> container) {
    const bool isScreen = layer == ViewLayer::Screen;
    L::Group(ClassName, isScreen ? "Setup Screen" : "Setup Secondary View");
    try {
        co_await controller->LoadView(container);
    } catch (const ContentUnavailable& missing) {
        // A view that was closed during its load fails silently, with no log entry or popup.
        if (IsOpen(controller)) {
            Log::Warning(missing.what());
            GiveUp(controller, layer);
            App().ErrorManager()->ShowContentErrorPopup();
        }
    } catch (...) {
        if (IsOpen(controller)) {
            Log::Caught("loading a view");
            GiveUp(controller, layer);
        }
    }
    // Stops here after GiveUp, and also when the view was closed while it loaded or by its
    // OnViewLoaded callback.
    if (!IsOpen(controller))
        co_return;

    L::Group(ClassName,
             (isScreen ? "Screen View Loaded: " : "Secondary View Loaded: ") + controller->BaseModel()->AssetId);
    // The focus checks read the layer from the view, so it must be set before the view is
    // presented.
    controller->BaseView()->SetLayer(layer);
    if (isScreen)
        PresentScreen(*controller);
    else
        PresentSecondaryView(*controller, layer);
}

void UIManager::GiveUp(Ref<UIBaseController> controller, ViewLayer layer) {
    controller->Cancel();
    if (Slot(layer) == controller)
        Slot(layer) = layer == ViewLayer::Screen ? shownScreen : nullptr;
    currentTopView = GetTopLevelView();
}

void UIManager::PresentScreen(UIBaseController& controller) {
    const Ref<UIView> from = currentScreenView, to = controller.BaseView();
    // Read before the transition, which may start hiding the old screen. If that screen was closed
    // earlier, its view may belong to another controller by now, so null is passed instead.
    const bool fromIsShown = IsOpen(shownScreen);
    if (fromIsShown)
        PutInFront(controller.LoadingContainer()->Object(), shownScreen->LoadingContainer()->Object());
    transitionController.TransitionToView(fromIsShown ? from : nullptr, to);
    // Listeners run before the fields below change, so CurrentScreenView still gives them the old
    // view.
    Guarded("a change of the screen", [&] { OnScreenChange(fromIsShown ? from : nullptr, to); });
    shownScreen = controller;
    currentScreenView = to;
    currentTopView = GetTopLevelView();
}

void UIManager::PresentSecondaryView(UIBaseController& controller, ViewLayer layer) {
    // Its own hooks may close it.
    const Ref<UIView> view = controller.BaseView();
    view->ShowStart();
    // Checked again after each step, because ShowStart and the transition's completion run hooks
    // that may close the view. Playing In after that would work against the hide.
    if (IsOpen(controller))
        view->PlayTransition(TransitionType::In, [view] { view->ShowEnd(); });
    if (IsOpen(controller))
        TellOfFocus(layer, currentTopView, view);
    currentTopView = GetTopLevelView();
}

// Closing it

void UIManager::Close(ViewLayer layer, Ref<UIBaseController> controller) {
    // An open controller empties the slot whatever it holds. One that is already hiding empties it
    // only if it is still there, so closing a popup twice doesn't push a newer one out of the
    // slot.
    if (IsOpen(controller) || Slot(layer) == controller)
        Slot(layer) = nullptr;
    CloseSecondaryView(controller);
}

void UIManager::Dismiss(Ref<UIBaseController> controller) {
    std::ranges::replace(slots, controller, Ref<UIBaseController>());
    CloseSecondaryView(controller);
}

void UIManager::CloseSecondaryView(Ref<UIBaseController> controller) {
    if (!controller)
        return;
    // Before Shown, Cancel ends the showing at once, without a transition. For a view that is
    // hiding or over, Cancel does nothing, so a hide never starts twice.
    if (controller->Showing() != Progress::Shown) {
        controller->Cancel();
        currentTopView = GetTopLevelView();
        return;
    }
    const Ref<UIView> view = controller->BaseView();
    view->HideStart();
    view->PlayTransition(TransitionType::Out, [view] { view->HideEnd(); });
    // The view is top no longer only if its slot was emptied first, as Close and Dismiss do.
    currentTopView = GetTopLevelView();
    TellOfFocus(view->Layer(), view, currentTopView);
}

// Slots and focus

SceneObject& UIManager::Container(ViewLayer layer) const {
    // The array must keep the order of ViewLayer: Popup is 2 and picks popupContainer.
    return *std::array{screenContainer, overlayContainer, popupContainer, alertContainer}[std::size_t(layer)];
}

bool UIManager::Holds(ViewLayer layer, const std::type_info& type) const {
    const UIBaseController* controller = Slot(layer).Get();
    // Compares the exact dynamic type, so a class derived from the requested one doesn't match.
    return controller && typeid(*controller) == type;
}

Ref<UIBaseController> UIManager::RequireScreen(const std::type_info& type) const {
    if (!Holds(ViewLayer::Screen, type))
        throw VexaException("Error: current controller does not exist {0} " + NameOfType(type));
    return Slot(ViewLayer::Screen);
}

Ref<UIView> UIManager::GetTopLevelView() const {
    for (auto slot = slots.rbegin(); slot != slots.rend(); ++slot)
        if (*slot)
            return (*slot)->Showing() < Progress::Shown ? nullptr : (*slot)->BaseView();
    return nullptr;
}

bool UIManager::WillChangeViewFocus(ViewLayer layer) const {
    // When a popup (2) closes over a screen (0), 2 >= 0 and the change is told. When an overlay
    // (1) closes beneath a popup (2), the focus stays where it was.
    return !currentTopView || layer >= currentTopView->Layer();
}

void UIManager::TellOfFocus(ViewLayer layer, Ref<UIView> from, Ref<UIView> to) {
    // Opening calls this before currentTopView is updated and closing calls it after, so the layer
    // is compared with the other view involved.
    if (WillChangeViewFocus(layer))
        Guarded("a change of the focus", [&] { OnSecondaryViewChange(from, to, currentScreenView); });
}

} // namespace Quarrow::Vexa
