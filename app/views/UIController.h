// The base of every controller: it loads its view, follows the view's phases with its hooks, and gives it back.
//
//     class UIQuitGamePopupController : public UIController<UIQuitGamePopupView, UIQuitGameModel> {
//         void OnShowEnd() override {
//             Listen(View()->OnClickAccept, [this] { RunAndClose(Model()->onClickAccept); });
//         }
//     };
#pragma once

#include "app/views/UIBaseController.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

/// Marks the controllers of screens.
class IScreenController {};

/// An override of OnHideStart or OnHideEnd must call the base's. When a hook throws, the error is logged and the
/// showing goes on.
template <std::derived_from<UIView> TView, std::derived_from<UIModel> TModel = UIModel>
class UIController : public UIBaseController {
public:
    using ModelType = TModel;

    /// Runs when the view exists and is about to be shown, which is never within the call that asks for the view.
    Action OnViewLoaded;
    /// These don't run for a view that is closed before it is shown.
    Action OnViewHideStart, OnViewHideEnd;

    // Null when the view or the model is of another type.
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

    /// Runs a callback that may be empty. An exception is logged, so that a popup still gets to close. The callback is
    /// copied, because it may replace itself.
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
