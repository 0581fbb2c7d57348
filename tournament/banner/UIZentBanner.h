// Advertises the tournament of the player's region. A tap on it opens the tournament, and its button switches the
// reminders on.
#pragma once

#include "runtime/controls/Button.h"
#include "tournament/banner/UIZentBannerInfo.h"

namespace Quarrow::Vexa {

class UITurnOnNotificationsPopupController;

/// It has one look for each BannerPhase, and may have a panel of its own for players without reminders.
class UIZentBanner : public Component {
public:
    /// Raised while the event's lobby isn't closed.
    Event<const ZentEventInfo&> OnBannerClicked;
    /// Tells whether the player wants reminders from now on.
    Event<bool> OnZtSubscribeClicked;

    static void Fields(FieldList& f);

    /// Must be called once, by the screen that holds the banner.
    void InitializeBanner();
    /// Shows the event that is offered now. Hides the banner when there is none.
    void ShowZentEvent();
    /// Does what OnZtSubscribeClicked asks for. A player whose system forbids notifications is asked to change that.
    void SwitchReminders(bool subscribe);
    void CloseRemindersPopup();
    /// A locked banner takes no taps.
    void Lock(bool isLocked);
    /// Locks the banner until the server has told its time again, and then shows the event that is offered by that
    /// time.
    void LockUntilServerTimeIsReset();

private:
    void Update() override;
    void ResetServerTimeHandler();

    /// The look for the event at this moment.
    BannerPhase CurrentPhase() const;
    void ChangePhase(BannerPhase phase);
    void RefreshBannerInfo();

    Ref<SceneObject> lockLayer;
    Ref<Button> zentButton;
    float updateRateInSeconds = 1, updateTimeSeconds = 0;
    bool showNotificationDisabledInfo = false;
    Ref<UIZentBannerInfo> defaultBannerInfo, notificationDisabledBannerInfo; // the second one is optional
    std::optional<ZentEventInfo> eventInfo;
    BannerPhase currentBannerPhase = BannerPhase::PreviewDate;
    Ref<UITurnOnNotificationsPopupController> remindersPopup;
};

} // namespace Quarrow::Vexa
