// The base of the popups on the way through a tournament. They go with it when the application is reset.
#pragma once

#include "app/core/AppManager.h"
#include "app/views/UIController.h"

namespace Quarrow::Vexa {

template <std::derived_from<UIView> TView, std::derived_from<UIModel> TModel>
class CupPopupController : public UIController<TView, TModel> {
    /// The reset may come before the view.
    void OnSetupController() final {
        this->Listen(App().OnResetAppToHome, [this] { this->Close(); });
    }
};

} // namespace Quarrow::Vexa
