/*
 * Shows the tournament that can be entered, in a look that depends on the time until its lobby
 * opens. ShowZentEvent takes the event from ZentideManager and hides the banner if there is none;
 * Update then compares phases at a fixed rate and redraws on a change. RefreshBannerInfo picks one
 * of two panels, depending on whether the player should be told that reminders are off. While the
 * server time is being reset, the banner is locked.
 */
#include "tournament/banner/UIZentBanner.h"

#include "app/core/AppManager.h"
#include "app/notifications/NotificationsManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "runtime/core/Time.h"
#include "tournament/ZentideManager.h"
#include "ui/screens/first-run/UITurnOnNotificationsPopupController.h"

namespace Quarrow::Vexa {

const Registered<UIZentBanner> registeredUIZentBanner;

namespace {

// Gives just the day of the month, so it can compare only instants that are less than a month
// apart. CurrentPhase therefore tests its time limit first.
std::chrono::day LocalDay(Instant utc) {
    return std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(Time::ToLocal(utc))).day();
}

} // namespace

void UIZentBanner::Fields(FieldList& f) {
    using Self = UIZentBanner;
    f("lockLayer", &Self::lockLayer)("zentButton", &Self::zentButton);
    f("updateRateInSeconds", &Self::updateRateInSeconds);
    f("showNotificationDisabledInfo", &Self::showNotificationDisabledInfo);
    f("defaultBannerInfo", &Self::defaultBannerInfo);
    f("notificationDisabledBannerInfo", &Self::notificationDisabledBannerInfo);
}

void UIZentBanner::InitializeBanner() {
    zentButton->OnClick.Add(this, [this] {
        // The lobby may close between two updates, while the old event is still on show. Such a
        // click does nothing.
        if (eventInfo && !eventInfo->LobbyClosed())
            OnBannerClicked(*eventInfo);
    });
    for (const Ref<UIZentBannerInfo>& panel : {defaultBannerInfo, notificationDisabledBannerInfo})
        if (panel)
            panel->Initialize([this] { OnZtSubscribeClicked(true); }, [this] { OnZtSubscribeClicked(false); });
    App().NotificationsManager()->OnZTNotificationEnableChanged.Add(this, [this](bool) {
        // ShowZentEvent turns the object off when there is no event, and RefreshBannerInfo
        // dereferences the event, so an inactive banner is left alone.
        if (Object().IsActive())
            RefreshBannerInfo();
    });
    Lock(false);
}

void UIZentBanner::ShowZentEvent() {
    eventInfo = App().ZentideManager()->EventToEnter();
    Object().SetActive(eventInfo.has_value());
    if (eventInfo)
        ChangePhase(CurrentPhase());
}

BannerPhase UIZentBanner::CurrentPhase() const {
    if (eventInfo->phase == EventPhase::Main)
        return BannerPhase::MainInLobby;
    const Config::Settings& settings = ConfigManager::Active().settings.value();
    const Instant now = ServerTimeManager::GetUTC();
    const auto opensWithin = [&](std::int32_t seconds) {
        // The end of the preview is when the lobby opens. Once it has passed, the difference is
        // negative and the countdown stays.
        return eventInfo->endTime - now < std::chrono::seconds(seconds);
    };
    // The limits are tested from the nearest to the farthest. If they are an hour, a day and a
    // week, a lobby that opens in five hours but after local midnight gets PreviewWeekDay, not
    // PreviewToday.
    if (opensWithin(settings.zentideBannerCountdownSeconds))
        return BannerPhase::PreviewCountDown;
    if (opensWithin(settings.zentideBannerTodaySeconds) && LocalDay(eventInfo->endTime) == LocalDay(now))
        return BannerPhase::PreviewToday;
    return opensWithin(settings.zentideBannerWeekDaySeconds) ? BannerPhase::PreviewWeekDay : BannerPhase::PreviewDate;
}

void UIZentBanner::ChangePhase(BannerPhase phase) {
    currentBannerPhase = phase;
    RefreshBannerInfo();
}

void UIZentBanner::RefreshBannerInfo() {
    const bool tellsOfReminders = showNotificationDisabledInfo && notificationDisabledBannerInfo
                                  && !App().NotificationsManager()->CanScheduleZentideNotifications()
                                  && NotificationsManager::HasReminders(*eventInfo->zentideEvent);
    Ref<UIZentBannerInfo> shown = defaultBannerInfo, hidden = notificationDisabledBannerInfo;
    // Swapped only if the second panel exists, so shown is never that missing panel, while hidden
    // may be.
    if (tellsOfReminders)
        std::swap(shown, hidden);
    shown->RefreshState(currentBannerPhase, eventInfo);
    shown->ShowRegionBanned(!App().ZentideManager()->IsRegionStateEligibleForPrizes());
    shown->OnShowStart();
    if (!hidden)
        return;
    hidden->Object().SetActive(false);
    hidden->OnShowEnd();
}

void UIZentBanner::Update() {
    updateTimeSeconds += Time::Delta();
    if (!eventInfo || updateTimeSeconds < updateRateInSeconds)
        return;
    updateTimeSeconds = 0;
    // A closed lobby needs another event, not just another phase, so the choice is made anew.
    if (eventInfo->LobbyClosed())
        ShowZentEvent();
    else if (const BannerPhase phase = CurrentPhase(); phase != currentBannerPhase)
        ChangePhase(phase);
}

void UIZentBanner::SwitchReminders(bool subscribe) {
    App().NotificationsManager()->EnableZTNotifications(subscribe);
    if (subscribe)
        remindersPopup = UITurnOnNotificationsPopupController::ShowIfForbidden([self = Ref(this)] {
            // The popup can outlive the banner, so the reference is tested before use.
            if (self)
                self->ShowZentEvent(); // the system may allow notifications by now
        });
}

void UIZentBanner::CloseRemindersPopup() {
    App().UIManager()->Dismiss(remindersPopup);
}

void UIZentBanner::Lock(bool isLocked) {
    if (lockLayer)
        lockLayer->SetActive(isLocked);
}

/// The banner hears of the reset by itself, because its screen may be gone by then, and its view is used again.
void UIZentBanner::LockUntilServerTimeIsReset() {
    // Removing the handler first keeps a repeated call from adding it twice.
    App().OnResetServerTime.Remove(this, &UIZentBanner::ResetServerTimeHandler);
    App().OnResetServerTime.Add(this, &UIZentBanner::ResetServerTimeHandler);
    Lock(true);
}

void UIZentBanner::ResetServerTimeHandler() {
    App().OnResetServerTime.Remove(this, &UIZentBanner::ResetServerTimeHandler);
    // The manager has to search by the new time first, since ShowZentEvent takes its event from
    // there. The lock goes last, when the banner is up to date.
    App().ZentideManager()->UpdateZentideEvent(true);
    ShowZentEvent();
    Lock(false);
}

} // namespace Quarrow::Vexa
