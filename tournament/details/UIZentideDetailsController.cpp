#include "tournament/details/UIZentideDetailsController.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "app/location/LocationManager.h"
#include "app/media/AudioManager.h"
#include "app/notifications/NotificationsManager.h"
#include "app/views/UIManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/ConfigManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Words.h"
#include "tournament/ZentideManager.h"
#include "tournament/lobby/UIZentLobbyController.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/first-run/UITurnOnNotificationsPopupController.h"

namespace Quarrow::Vexa {

namespace {

const std::string lobbyCloseWatcher = "ZentideInfoCountdownID";

void LeaveTournament() {
    App().Analytics()->TearDownZentide();
    ShowHomeScreen();
}

} // namespace

// The screen

void UIZentideDetailsController::OnSetupController() {
    shownEvent = App().ZentideManager()->EventToEnter();
}

ViewAssets UIZentideDetailsController::GetRequestedAssets() {
    ViewAssets assets;
    if (!shownEvent)
        return assets;
    const Config::ZentideEvent& zentideEvent = *shownEvent->zentideEvent;
    assets.AssetIds.push_back(zentideEvent.assetId);
    assets.Prefetches = zentideEvent.templatePrefetch;
    const PrizeDrawBag prizes(ConfigManager::Active().prizeDrawSets.at(zentideEvent.prizeDrawSetId));
    for (const PrizePlace& place : {PrizePlace::summary, PrizePlace::toast, PrizePlace::list})
        place.AddAssets(prizes.AllPrizeDraws(), assets);
    return assets;
}

void UIZentideDetailsController::OnShowStart() {
    UIController::OnShowStart();
    App().Audio()->StopMusic();
}

void UIZentideDetailsController::OnShowEnd() {
    if (Showing() != Progress::Shown)
        return;
    if (shownEvent)
        Guarded("a tournament's details",
                [this] { View()->FinishSetup(*shownEvent->zentideEvent, TemplateAssetLoader().get()); });
    if (!View()->TemplateZtDetailsView())
        return LobbyBackHandler(); // the way back is a part of the template
    SubscribeToView();
    View()->TemplateZtDetailsView()->ZentBanner()->ShowZentEvent();
    ChangeLobbyState(App().ZentideManager()->ZentEventInfo()); // the lobby may have opened meanwhile
}

void UIZentideDetailsController::SubscribeToView() {
    using Self = UIZentideDetailsController;
    TemplateZtDetailsView& details = *View()->TemplateZtDetailsView();
    details.SubscribeEvents();
    Listen(details.OnLobbyBack, &Self::LobbyBackHandler);
    Listen(details.ZentBanner()->OnZtSubscribeClicked, &Self::ZTSubscribeClickedHandler);
    Listen(App().OnResumeApplication, [this] { View()->TemplateZtDetailsView()->ZentBanner()->ShowZentEvent(); });
    Listen(App().ZentideManager()->OnZentEventChange, &Self::ChangeLobbyState);
}

void UIZentideDetailsController::OnHideStart() {
    UIController::OnHideStart();
    App().CoroutineManager()->Stop(lobbyCloseWatcher);
    App().MultiplayerManager()->CancelRequest(); // does nothing once the player has a seat
    App().UIManager()->Dismiss(matchLoadingPopup);
    App().UIManager()->Dismiss(notificationsPopup);
    if (const auto& details = View()->TemplateZtDetailsView())
        details->CleanUp();
}

void UIZentideDetailsController::OnHideEnd() {
    View()->Teardown();
    UIController::OnHideEnd();
}

void UIZentideDetailsController::ZTSubscribeClickedHandler(bool subscribe) {
    App().NotificationsManager()->EnableZTNotifications(subscribe);
    if (!subscribe || App().NotificationsManager()->SystemNotificationsEnabled())
        return;
    notificationsPopup =
        App().UIManager()->ShowPopup<UITurnOnNotificationsPopupController>(ViewModelID::UITurnOnNotificationsPopupView);
    notificationsPopup->Setup([banner = View()->TemplateZtDetailsView()->ZentBanner()](auto popup) {
        App().UIManager()->Dismiss(popup);
        if (banner)
            banner->ShowZentEvent(); // the system may allow notifications by now
    });
}

// The way into the lobby

void UIZentideDetailsController::ChangeLobbyState(const ZentEvent& zentEvent) {
    if (!zentEvent || zentEvent->phase == EventPhase::Recap)
        return;
    if (zentEvent->phase == EventPhase::Main && !zentEvent->LobbyClosed())
        EnterZentideLobby(*zentEvent);
    else
        View()->TemplateZtDetailsView()->ZentBanner()->ShowZentEvent();
}

void UIZentideDetailsController::EnterZentideLobby(const ZentEventInfo& zentEvent) {
    if (std::exchange(enteringLobby, true))
        return;
    View()->TemplateZtDetailsView()->CleanUp(); // the list of prizes would lie under the next popups
    if (!App().ZentideManager()->IsRegionStateEligibleForPrizes())
        return RequestZentideMatch(zentEvent);
    App().CoroutineManager()->Play(lobbyCloseWatcher, WatchLobbyClose(zentEvent));
    App().ZentideManager()->CheckLegalAgreement(
        zentEvent,
        [self = Ref(this)](const ZentEventInfo& accepted) {
            if (self && self->Showing() == Progress::Shown)
                self->RequestZentideMatch(accepted);
        },
        [self = Ref(this)] {
            if (self && self->Showing() == Progress::Shown)
                self->LobbyBackHandler();
        });
}

Routine UIZentideDetailsController::WatchLobbyClose(ZentEventInfo zentEvent) {
    co_await Until([zentEvent] { return zentEvent.LobbyCloseRemainingTime() <= Ticks(); });
    LobbyBackHandler();
}

void UIZentideDetailsController::RequestZentideMatch(const ZentEventInfo& zentEvent) {
    App().LocationManager()->CloseCurrentPopup();
    App().CoroutineManager()->Stop(lobbyCloseWatcher);
    matchLoadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UIMatchLoadingPopupView);
    matchLoadingPopup->Setup({}, {}, {}, {}, {}, [self = Ref(this)](auto&&) {
        App().MultiplayerManager()->CancelRequest();
        self->LobbyBackHandler();
    });
    Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
    info.zentideConnectType = Protocol::RealTime::ZentideConnectType::Automatic;
    App().MultiplayerManager()->RequestZentideMatch(
        zentEvent.zentideEvent->zentideEventId, info,
        [self = Ref(this), zentEvent](auto&&) {
            if (self)
                self->MatchSuccess(zentEvent);
        },
        [self = Ref(this), zentEvent](Server::MatchMakingError error) {
            if (self)
                self->MatchFailed(zentEvent, error);
        });
}

void UIZentideDetailsController::MatchSuccess(const ZentEventInfo& zentEvent) {
    App().Analytics()->SetZentideId(
        AnalyticsUtils::CreateZentideId(zentEvent)); // the question for the rules cleared it
    App().UIManager()->Dismiss(matchLoadingPopup);
    App().UIManager()->ShowScreen<UIZentLobbyController>(ViewModelID::UIZentLobbyView);
}

void UIZentideDetailsController::MatchFailed(const ZentEventInfo& zentEvent, Server::MatchMakingError error) {
    App().Analytics()->SetupZentide(zentEvent);
    App().Analytics()->SendZtPreLobbyPopupError(WordOf(error));
    App().UIManager()->Dismiss(matchLoadingPopup);
    App().MultiplayerManager()->ShowMatchErrorPopup(error, LeaveTournament);
}

void UIZentideDetailsController::LobbyBackHandler() {
    App().LocationManager()->CloseCurrentPopup();
    App().CoroutineManager()->Stop(lobbyCloseWatcher);
    LeaveTournament();
}

} // namespace Quarrow::Vexa
