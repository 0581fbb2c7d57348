// The part of a controller that doesn't depend on the types of its view and model. Controllers derive from
// UIController.
#pragma once

#include "app/views/UIModel.h"
#include "app/views/UIView.h"

#include <memory>

namespace Quarrow::Vexa {

class IAssetLoader;
class TemplateAssetLoader;
struct ViewAssets;

/// A controller lives for one showing of its view. The UIManager owns it and destroys it at the end of a frame, once
/// the showing is over and no slot holds the controller. So a callback that may come later must hold a Ref to the
/// controller, or subscribe with it as the owner. The destructor must not call managers.
class UIBaseController : public Trackable {
public:
    enum class Progress { Requested, Loading, Shown, Hiding, Over };

    UIBaseController();
    virtual ~UIBaseController();

    /// The view, or null until it is loaded. It stays set after the showing, when the pool may have given the view to
    /// another controller.
    const Ref<UIView>& BaseView() const { return baseView; }
    const std::shared_ptr<UIModel>& BaseModel() const { return baseModel; }
    const Ref<UIScreenLoadingContainer>& LoadingContainer() const { return screenLoadingContainer; }
    /// Holds the assets that GetRequestedAssets named. Null once they are released.
    const std::shared_ptr<Vexa::TemplateAssetLoader>& TemplateAssetLoader() const { return templateAssetLoader; }
    void SetTemplateAssetLoader(std::shared_ptr<Vexa::TemplateAssetLoader> value) { templateAssetLoader = value; }
    /// How far the showing is. It is Shown as soon as the view begins to come in, and Hiding as soon as it begins to
    /// go.
    Progress Showing() const { return progress; }

    // The UIManager calls these, in this order.
    virtual void Setup(std::shared_ptr<UIModel> model) { baseModel = std::move(model); }
    void QueueRequestLoadAssets();
    virtual Routine LoadView(Ref<UIScreenLoadingContainer> container) = 0;
    /// Ends a showing that hasn't started. No hook runs.
    void Cancel();
    void ReleaseAssets();
    /// Called when the player has refused the download that the view needs.
    virtual void GoBack() {}

protected:
    /// Called when the model is set and the view isn't loaded yet.
    virtual void OnSetupController() {}
    /// Called once in the life of a view object, for its first controller.
    virtual void OnInitializeView() {}
    virtual void OnShowStart() {}
    /// Shows what the view takes from the profile and the configuration. Called after OnShowStart, and again whenever
    /// one of the two may have changed, until the view begins to go.
    virtual void OnRefresh() {}
    /// Called when the view has come in. A popup that is closed earlier never gets this call; a screen that is replaced
    /// earlier gets it after OnHideStart.
    virtual void OnShowEnd() {}
    virtual void OnHideStart() {}
    virtual void OnHideEnd() {}
    /// Names the bundle assets that must be loaded before the view is made.
    virtual ViewAssets GetRequestedAssets();
    virtual void DestroyView() {}

    /// Subscribes to an event until the view begins to go. A call that comes later does nothing.
    ///
    ///     Listen(View()->OnClickBack, &UIHowToPlayController::GoBackClicked);
    ///     Listen(View()->OnClickAccept, [this] { ... });
    template <class... Args, class Handler>
    void Listen(Event<Args...>& event, Handler handler) {
        if (listener)
            event.Add(listener.get(), Bind(std::move(handler)));
    }

    /// Hides the view. Another view that was shown in its layer meanwhile keeps its slot. This is for popups: a screen
    /// leaves by showing the next one, or nothing is left to see.
    void Close();

    // The steps of UIController.
    Routine WaitForAssets(Ref<UIScreenLoadingContainer> container, Action then);
    Ref<SceneObject> ViewTemplate() const;
    /// Throws when the template has no component of that type.
    void CreateView(Ref<UIView> viewTemplate, const std::type_info& viewType);
    void ReturnView();
    void ReportWrongModel(const std::type_info& modelType) const;

private:
    struct Listener : Trackable {};

    template <class Handler>
    static Handler Bind(Handler handler) {
        return handler;
    }
    template <class Method, class Owner>
    auto Bind(Method Owner::* method) {
        return std::bind_front(method, static_cast<Owner*>(this));
    }

    void FollowView();
    void ShowStarted();
    void Refresh();
    void HideStarted();
    void HideEnded();

    Ref<UIView> baseView;
    std::shared_ptr<UIModel> baseModel;
    Ref<UIScreenLoadingContainer> screenLoadingContainer;
    std::unique_ptr<IAssetLoader> assetLoader;
    std::shared_ptr<Vexa::TemplateAssetLoader> templateAssetLoader;
    Progress progress = Progress::Requested;
    // These own subscriptions: the listener's end when the view begins to go, the follower's when it is back in its
    // pool.
    std::unique_ptr<Listener> listener = std::make_unique<Listener>(), follower;
};

} // namespace Quarrow::Vexa
