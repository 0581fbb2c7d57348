/*
 * Carries one showing of a view from its asset request to its return to the pool.
 * QueueRequestLoadAssets creates the loaders, WaitForAssets waits on them, and CreateView takes a
 * view from the pool and subscribes to its events. From then on the view's phases drive the
 * controller through ShowStarted, HideStarted and HideEnded to ReturnView. The progress field
 * records how far this has come, and several steps test it to ignore calls that come late.
 */
#include "app/views/UIBaseController.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/pools/VexaPoolManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/UIScreenLoadingContainer.h"
#include "app/views/loading/FakeBundleAssetLoader.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/loading/ViewAssets.h"
#include "backend/ConfigManager.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

UIBaseController::UIBaseController() = default;
UIBaseController::~UIBaseController() = default;

ViewAssets UIBaseController::GetRequestedAssets() {
    return {};
}

void UIBaseController::ReportWrongModel(const std::type_info& modelType) const {
    L::Error("Error: Model " + baseModel->AssetId + " is not type of " + NameOfType(modelType));
}

// Needs the model from Setup, and must run before LoadView, because WaitForAssets relies on
// assetLoader.
void UIBaseController::QueueRequestLoadAssets() {
    const ViewAssets assets = GetRequestedAssets();
    assetLoader = std::make_unique<FakeBundleAssetLoader>(std::vector{baseModel->AssetId});
    templateAssetLoader = std::make_shared<Vexa::TemplateAssetLoader>(assets.AssetIds, assets.Prefetches);
}

void UIBaseController::ReleaseAssets() {
    if (const auto loader = std::exchange(templateAssetLoader, nullptr))
        loader->ReleaseAll();
}

Routine UIBaseController::WaitForAssets(Ref<UIScreenLoadingContainer> container, Action then) {
    // Taking the larger value keeps a cancelled showing at Over.
    progress = std::max(progress, Progress::Loading);
    screenLoadingContainer = container;
    co_await assetLoader->WaitForLoad();
    // The local copy keeps the loader alive through the wait, even if ReleaseAssets clears the
    // member meanwhile.
    if (const auto loader = templateAssetLoader)
        co_await loader->WaitForLoad();
    then();
}

Ref<SceneObject> UIBaseController::ViewTemplate() const {
    return assetLoader->GetAssetById<SceneObject>(baseModel->AssetId);
}

void UIBaseController::CreateView(Ref<UIView> viewTemplate, const std::type_info& viewType) {
    if (progress == Progress::Over)
        return;
    if (!viewTemplate)
        throw VexaException("Error: Asset Id " + baseModel->AssetId + " has no component of type "
                            + NameOfType(viewType));
    baseView = App().PoolManager()->Get(viewTemplate);
    // A screen that was replaced on its way in may still owe the one before it the end of its hide.
    baseView->FinishTransition();
    baseView->Object().SetParent(screenLoadingContainer->Object());
    screenLoadingContainer->Reveal();
    // Comes after FinishTransition, so that the end of an earlier hide isn't taken for this
    // showing's, and before InitializeView, so that OnInitializeView is heard.
    FollowView();
    baseView->InitializeView(screenLoadingContainer, baseModel->AnalyticsId);
}

void UIBaseController::FollowView() {
    follower = std::make_unique<Listener>();
    baseView->OnInitializeView.Add(follower.get(), Bind(&UIBaseController::OnInitializeView));
    baseView->OnShowStart.Add(follower.get(), Bind(&UIBaseController::ShowStarted));
    baseView->OnShowEnd.Add(follower.get(), Bind(&UIBaseController::OnShowEnd));
    baseView->OnHideStart.Add(follower.get(), Bind(&UIBaseController::HideStarted));
    baseView->OnHideEnd.Add(follower.get(), Bind(&UIBaseController::HideEnded));
}

void UIBaseController::ShowStarted() {
    progress = Progress::Shown;
    Listen(ProfileManager::Instance().OnPlayerUpdated, &UIBaseController::Refresh);
    Listen(ConfigManager::Instance().OnChanged, &UIBaseController::Refresh);
    OnShowStart();
    // OnShowStart may already have closed the view. Progress is then past Shown, and Refresh does
    // nothing.
    Refresh();
}

void UIBaseController::Refresh() {
    if (progress == Progress::Shown)
        Guarded("refreshing a view", [this] { OnRefresh(); });
}

void UIBaseController::HideStarted() {
    progress = Progress::Hiding;
    // The follower stays, because it must still hear the end of the hide.
    listener.reset();
    screenLoadingContainer->BlockPresses();
    OnHideStart();
}

void UIBaseController::HideEnded() {
    Guarded("the end of a hide", [this] { OnHideEnd(); });
    // UIController's OnHideEnd has normally returned the view already, and this call then finds
    // progress at Over. It matters when a hook throws before that.
    ReturnView();
}

void UIBaseController::Cancel() {
    if (progress < Progress::Shown)
        ReturnView();
}

void UIBaseController::Close() {
    App().UIManager()->Dismiss(this);
}

void UIBaseController::ReturnView() {
    if (std::exchange(progress, Progress::Over) != Progress::Over) {
        // Subscriptions end before the push, since the pool may give the view to another
        // controller, whose phases mustn't reach this one.
        listener.reset();
        follower.reset();
        if (baseView)
            App().PoolManager()->Push(baseView);
        if (screenLoadingContainer)
            App().PoolManager()->Push(screenLoadingContainer);
    }
    ReleaseAssets();
}

} // namespace Quarrow::Vexa
