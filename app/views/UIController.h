// The base of every controller: it loads its view, follows the view's phases with its hooks, and gives it back.
//
//     class UIQuitGamePopupController : public UIController<UIQuitGamePopupView, UIQuitGameModel> {
//         void OnShowEnd() override {
//             Listen(View()->OnResume, [this] { RunAndClose(Model()->OnResume); });
//         }
//     };
#pragma once

#include "app/views/UIBaseController.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

/// Marks the controller of a screen.
class IScreenController {};

/// An override of OnHideStart or OnHideEnd calls this class's. A hook that throws is logged, and the showing goes on.
template <std::derived_from<UIView> TView, std::derived_from<UIModel> TModel = UIModel>
class UIController : public UIBaseController {
public:
    using ModelType = TModel;

    /// The view exists and is about to be shown. Never inside the call that asks for it.
    Action OnViewLoaded;
    /// Neither runs for a view that is closed before it is shown.
    Action OnViewHideStart, OnViewHideEnd;

    // None when it is of another type.
    Ref<TView> View() const { return BaseView().template As<TView>(); }
    std::shared_ptr<TModel> Model() const { return std::dynamic_pointer_cast<TModel>(BaseModel()); }

    void Setup(std::shared_ptr<UIModel> model) override {
        UIBaseController::Setup(std::move(model));
        if (!Model())
            ReportWrongModel(typeid(TModel));
        OnSetupController();
    }

    Routine LoadView(Ref<UIScreenLoadingContainer> container) override {
        return WaitForAssets(container, [this] { OnAssetsLoaded(); });
    }

protected:
    void OnHideStart() override { Run(OnViewHideStart); }
    void OnHideEnd() override {
        DestroyView();
        Run(OnViewHideEnd);
    }
    void DestroyView() override { ReturnView(); }

    /// For a callback that may be empty. One that throws is logged, so that a popup still gets to close. Takes a copy,
    /// as the callback may set another.
    static void Run(Action callback) {
        if (callback)
            Guarded("a controller's callback", callback);
    }
    void RunAndClose(const Action& callback) {
        Run(callback);
        Close();
    }

private:
    void OnAssetsLoaded() {
        const Ref<SceneObject> root = ViewTemplate();
        CreateView(root ? root->GetComponent<TView>() : nullptr, typeid(TView));
        if (Showing() != Progress::Over)
            Run(OnViewLoaded);
    }
};

} // namespace Quarrow::Vexa
