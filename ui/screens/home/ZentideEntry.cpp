/*
 * Takes the player from a chosen event to its details screen or, in the main phase, through a
 * match search to the lobby. Start first settles the question about the location, and
 * EnterZentideEvent then chooses the way by phase. Popups can stay open for long, so their
 * callbacks copy the event and test whether this object or the search still exists. The search and
 * stopVideo come from the owner, and the video is stopped before either way leaves the home
 * screen.
 */
#include "ui/screens/home/ZentideEntry.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/location/LocationManager.h"
#include "app/location/UIZentideLocationPopupController.h"
#include "app/profile/LocalizedButtonStrings.h"
#include "app/profile/PlayerPrefsSugar.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/ConfigManager.h"
#include "config/LocalizedText.h"
#include "protocol/analytics_events.h"
#include "runtime/device/Host.h"
#include "tournament/ZentideManager.h"
#include "tournament/ZentideSearch.h"
#include "tournament/details/UIZentideDetailsController.h"
#include "tournament/lobby/UIZentLobbyController.h"

namespace Quarrow::Vexa {

namespace {

constexpr std::string_view askedWithoutServiceKey = "LocationAskedWithoutService";

/// As on a desktop whose time zone names no city.
bool HasNoLocationService() {
    return !Host::Current().Status().location.enabledByUser;
}

/// Where the device can't tell the location, one question is enough, until it can.
bool IsLocationSettled() {
    // One of three things is enough: the player asked not to be shown the popup again, the profile
    // has a GPS location, or the question was already asked on a device without the service.
    return PlayerPrefsSugar::GetInt(UIZentideLocationPopupController::DontShowAgainKey) == 1
           || ProfileManager::Player()->location.value().locationType == Profile::LocationType::GPS
           || (HasNoLocationService() && PlayerPrefsSugar::GetInt(askedWithoutServiceKey) == 1);
}

/// Asks a player who can't win prizes where they are whether to play all the same.
void ShowRegionBannedPopup(Action onAccept, Action onCancel) {
    const Config::RegionSettings& texts = ConfigManager::Active().regionSettings.value();
    // Wraps an action so that the popup is gone before it runs. The action can then open something
    // else without this popup in the way.
    const auto closeAndRun = [](Action action) {
        return [action = std::move(action)](const Ref<UIBasicPopupController>& popup) {
            App().UIManager()->Dismiss(popup);
            action();
        };
    };
    App()
        .UIManager()
        ->ShowPopup<UIBasicPopupController>(ViewModelID::UIBasicPopupView)
        ->Setup(Config::LocalizedValue(texts.regionBannedTitle), Config::LocalizedValue(texts.regionBannedDescription),
                Config::LocalizedValue(texts.regionBannedButtonAction),
                Config::LocalizedValue(LocalizedButtonStrings::CANCEL), closeAndRun(std::move(onAccept)),
                closeAndRun(std::move(onCancel)));
}

// A preview is set up in analytics and also reported. The main phase is only set up, and only
// while the lobby is open. Other phases send nothing.
void SendZentidePhaseAnalytics(const ZentEventInfo& zentEvent) {
    AnalyticsManager& analytics = *App().Analytics();
    if (zentEvent.phase == EventPhase::Main && !zentEvent.LobbyClosed())
        analytics.SetupZentide(zentEvent);
    if (zentEvent.phase != EventPhase::Preview)
        return;
    analytics.SetupZentide(zentEvent);
    VEXA::Analytics::Events::PLAYERZtInfo report;
    // Cut to whole milliseconds, then given in seconds: an end 1500.7 ms after the epoch becomes
    // 1500 and is reported as 1.5. Dividing as a double keeps the fraction.
    const auto end = std::chrono::floor<std::chrono::milliseconds>(zentEvent.endTime.time_since_epoch());
    report.details = Format("{0}", double(end.count()) / 1000);
    analytics.LogEvent(report);
}

} // namespace

void ZentideEntry::Start(const ZentEventInfo& zentEvent) {
    if (IsLocationSettled())
        return EnterZentideEvent(zentEvent);
    const auto enter = [self = Ref(this), zentEvent] {
        // Written after either answer. It stores 0 where the service is on, which replaces an
        // earlier 1, so the question returns if the service is later switched off.
        PlayerPrefsSugar::SetInt(askedWithoutServiceKey, HasNoLocationService());
        if (self)
            self->EnterAfterQuestion(zentEvent);
    };
    const auto enterAndLocate = [enter] {
        enter();
        // Permission is tested after the answer, because it may have changed while the popup was
        // open.
        if (LocationManager& locations = *App().LocationManager(); locations.HasLocationPermission())
            locations.RefreshGpsLocation(false);
    };
    // Both callbacks enter the event. They differ only in whether the location is refreshed, so
    // declining doesn't keep the player out.
    App().LocationManager()->ShowZentLocationConfirmation(enterAndLocate, enter);
}

void ZentideEntry::EnterAfterQuestion(const ZentEventInfo& chosen) {
    // The lobby may have closed while the question was open. The player is told, instead of being
    // sent into another event.
    if (chosen.phase == EventPhase::Main && chosen.LobbyClosed())
        return ShowLobbyClosedPopup();
    // Asks again for the event, since the copy may be out of date. If there is none now, nothing
    // happens.
    if (const auto zentEvent = App().ZentideManager()->EventToEnter())
        EnterZentideEvent(*zentEvent);
}

void ZentideEntry::EnterZentideEvent(const ZentEventInfo& zentEvent) {
    ZentideManager& tournament = *App().ZentideManager();
    // Outside the main phase there is no match to search for, so the player sees the details.
    if (zentEvent.phase != EventPhase::Main) {
        tournament.EnterZentide(zentEvent);
        stopVideo();
        App().UIManager()->ShowScreen<UIZentideDetailsController>(ViewModelID::UIZentideDetailsView);
        return SendZentidePhaseAnalytics(zentEvent);
    }
    // Players who can't win prizes skip the legal agreement and go straight to the search.
    if (!tournament.IsRegionStateEligibleForPrizes())
        return RequestZentideMatch(zentEvent);
    const auto request = [self = Ref(this)](const ZentEventInfo& accepted) {
        if (self)
            self->RequestZentideMatch(accepted);
    };
    // The search starts with the event that the agreement hands back, not with the one captured
    // here.
    tournament.CheckLegalAgreement(zentEvent, request, {}, ShowLobbyClosedPopup);
}

void ZentideEntry::RequestZentideMatch(const ZentEventInfo& zentEvent) {
    stopVideo();
    MatchSearch::Mode mode = ZentideSearch(zentEvent, Protocol::RealTime::ZentideConnectType::Manual);
    // Puts a question in front of the request that the mode already has. The capture copies that
    // request before the assignment replaces it. Without the copy, the new function would have
    // nothing to call.
    if (!ZentideManager::CanHearOfPrizes())
        mode.request = [request = mode.request, running = Ref(search)](auto onSuccess, auto onFail) {
            // Accepting runs the kept request with the search's own callbacks, so the search goes
            // on as if nothing had been asked.
            ShowRegionBannedPopup([=] { request(onSuccess, onFail); },
                                  [=] {
                                      // Declining calls neither onSuccess nor onFail. The search
                                      // is waiting for one of them, so it has to be cancelled
                                      // here.
                                      if (running)
                                          running->Cancel();
                                  });
        };
    // Analytics and the lobby wait for this callback, so a search that is cancelled at the
    // question reaches neither.
    mode.enter = [zentEvent] {
        SendZentidePhaseAnalytics(zentEvent);
        App().UIManager()->ShowScreen<UIZentLobbyController>(ViewModelID::UIZentLobbyView);
    };
    // Comes last, because the mode is moved away and both of its functions must be in place by
    // then.
    search.Start(std::move(mode));
}

} // namespace Quarrow::Vexa
