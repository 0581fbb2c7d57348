// A controller whatever its view and model. Controllers derive from UIController.
#pragma once

#include "app/views/UIModel.h"
#include "app/views/UIView.h"

#include <memory>

namespace Quarrow::Vexa {

class IAssetLoader;
class TemplateAssetLoader;
struct ViewAssets;

/// Lives for one showing. The UIManager owns it, and drops it late in a frame once the showing is over and no slot
/// holds it: whoever calls back later holds a Ref, or subscribes with the controller as the owner. Its
/// destructor leaves the managers alone.
class UIBaseController : public Trackable {
public:
    enum class Progress { Requested, Loading, Shown, Hiding, Over };

    UIBaseController();
    virtual ~UIBaseController();

    /// None until it is loaded. It stays set when the showing is over, though the view may serve another by then.
    const Ref<UIView>& BaseView() const { return baseView; }
    const std::shared_ptr<UIModel>& BaseModel() const { return baseModel; }
    const Ref<UIScreenLoadingContainer>& LoadingContainer() const { return screenLoadingContainer; }
    /// Holds what GetRequestedAssets named. Null once that is released.
    const std::shared_ptr<Vexa::TemplateAssetLoader>& TemplateAssetLoader() const { return templateAssetLoader; }
    void SetTemplateAssetLoader(std::shared_ptr<Vexa::TemplateAssetLoader> value) { templateAssetLoader = value; }
    /// Shown from the start of the show, Hiding from the start of the hide.
    Progress Showing() const { return progress; }

    // For the UIManager, in this order.
    virtual void Setup(std::shared_ptr<UIModel> model) { baseModel = std::move(model); }
    void QueueRequestLoadAssets();
    virtual Routine LoadView(Ref<UIScreenLoadingContainer> container) = 0;
    /// Ends a showing that hasn't started. None of the show and hide hooks runs.
    void Cancel();
    void ReleaseAssets();
    /// The player has refused the download that the view needs.
    virtual void GoBack() {}

protected:
    /// The model is there, the view is not.
    virtual void OnSetupController() {}
    /// Only for the first controller of a view object.
    virtual void OnInitializeView() {}
    virtual void OnShowStart() {}
    /// Never for a popup that is closed on its way in. For a screen that is replaced on its way in, after OnHideStart.
    virtual void OnShowEnd() {}
    virtual void OnHideStart() {}
    virtual void OnHideEnd() {}
    /// The bundle assets that must be there before the view is made. See loading/ViewAssets.h.
    virtual ViewAssets GetRequestedAssets();
    virtual void DestroyView() {}

    /// Subscribes to any event until the hiding starts; after that it does nothing.
    ///
    ///     Listen(View()->OnResume, &UIQuitGamePopupController::Resume);
    ///     Listen(View()->OnQuit, [this] { ... });
    template <class... Args, class Handler>
    void Listen(Event<Args...>& event, Handler handler) {
        if (listener)
            event.Add(listener.get(), Bind(std::move(handler)));
    }

    /// Hides the view. Another view that was shown in its layer meanwhile keeps its slot.
    void Close();

    // The steps of UIController.
    Routine WaitForAssets(Ref<UIScreenLoadingContainer> container, Action then);
    Ref<SceneObject> ViewTemplate() const;
    /// Throws when the template had no such component.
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
    void HideStarted();
    void HideEnded();

    Ref<UIView> baseView;
    std::shared_ptr<UIModel> baseModel;
    Ref<UIScreenLoadingContainer> screenLoadingContainer;
    std::unique_ptr<IAssetLoader> assetLoader;
    std::shared_ptr<Vexa::TemplateAssetLoader> templateAssetLoader;
    Progress progress = Progress::Requested;
    // The owners of the subscriptions that end when the hiding starts, and when the view goes back to its pool.
    std::unique_ptr<Listener> listener = std::make_unique<Listener>(), follower;
};

} // namespace Quarrow::Vexa
