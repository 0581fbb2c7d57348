// The popup that offers to switch on the tournament reminders. If the system forbids notifications, it leads to the
// device's settings instead.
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
    /// Shows the valley as a background, which is needed when there is no screen behind the popup. It replaces the
    /// sunrise, and moves the sheet down.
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

    /// Shows the popup if the system forbids notifications. It closes by itself. Null when it isn't needed.
    static Ref<UITurnOnNotificationsPopupController> ShowIfForbidden(Action onAnswer = {});

    using UIController::Setup;
    /// The callback runs when the player has answered or the game has been resumed. It must close the popup.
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
