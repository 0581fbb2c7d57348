// The base of the controllers of the playing screens. Its operations are those of GameplayGlue.
#pragma once

#include "app/core/AppManager.h"
#include "app/views/UIController.h"
#include "runtime/device/Lifecycle.h"
#include "ui/playing/GameplayGlue.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

/// An override of a hook must call the one of this class.
template <std::derived_from<UIGameplayView> TView, std::derived_from<UIGameplayModel> TModel>
class UIGameplayController : public UIController<TView, TModel>, public GameplayGlue {
protected:
    void OnShowStart() override {
        this->Listen(Lifecycle::Current().OnFocus, [this](bool focused) { FocusHandler(focused); });
        BeginShow();
    }
    void OnShowEnd() override {
        if (this->Showing() != UIBaseController::Progress::Shown)
            return;
        if (!HasGame())
            return ShowHomeScreen();
        this->Listen(this->View()->OnClickSettings, [this] { ClickPauseHandler(); });
        SubscribeToView();
    }
    void OnHideStart() override {
        UIController<TView, TModel>::OnHideStart();
        BeginHide();
    }
    void OnHideEnd() override {
        UIController<TView, TModel>::OnHideEnd();
        this->View()->Dispose();
    }

private:
    Ref<UIGameplayView> GameplayView() const final { return this->View(); }
    const UIGameplayModel& GameplayModel() const final { return *this->Model(); }
    const Trackable* Controller() const final { return this; }
};

} // namespace Quarrow::Vexa
