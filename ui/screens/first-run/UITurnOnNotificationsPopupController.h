// Offers to switch the tournament reminders on, or leads to the settings of a system that forbids notifications.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UITurnOnNotificationsPopupView : public UIView {
public:
    Event<> OnClickEnable, OnClickGoToSettings, OnClickClose;

    static void Fields(FieldList& f);

    void ShowEnableState() { Offer(enableButton); }
    void ShowGoToSettingsState() { Offer(gotoSettingsButton); }
    /// With no screen behind it, the sheet stands below the full valley and needs no sunrise of its own.
    void ShowValley(bool show);

private:
    void Initialize() override;
    void Offer(const Ref<Button>& offered);

    Ref<Button> enableButton, gotoSettingsButton, closeButton;
    Ref<SceneObject> valley, sunrise, sheet;
    Vector2 placeBelowValley;
};

class UITurnOnNotificationsPopupController : public UIController<UITurnOnNotificationsPopupView> {
public:
    using Callback = std::function<void(Ref<UITurnOnNotificationsPopupController>)>;

    using UIController::Setup;
    /// The callback comes when the player has answered, or the game has been resumed. It is to close the popup.
    void Setup(Callback onFinish) { onFlowFinish = std::move(onFinish); }

private:
    void OnShowStart() override;
    void OnShowEnd() override;
    void ClickEnableHandler();
    void ClickGoToSettingsHandler();
    void ClickCloseHandler();
    void OnResumeApplication();
    void FinishPopupFlow();

    Callback onFlowFinish;
};

} // namespace Quarrow::Vexa
