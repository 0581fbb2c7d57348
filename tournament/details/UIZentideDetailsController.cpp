/*
 * Leads the player from the waiting room into the lobby. The event is read at setup, its assets
 * are requested, and when the screen is shown the view builds the template from it.
 * ChangeLobbyState then handles the event's changes: it refreshes the details, or enters once the
 * lobby is open. Players who are eligible for prizes first have to accept the rules, while a
 * watcher waits for the lobby to close; others go straight to the match search. Both the search
 * and the way back stop that watcher.
 */
#include "tournament/details/UIZentideDetailsController.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "app/errors/ErrorManager.h"
#include "app/location/LocationManager.h"
#include "app/media/AudioManager.h"
#include "app/views/UIManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/loading/ViewAssets.h"
#include "backend/ConfigManager.h"
#include "tournament/ZentideManager.h"
#include "tournament/ZentideSearch.h"
#include "tournament/lobby/UIZentLobbyController.h"
#include "tournament/prizes/TemplatePrizeDrawView.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

namespace {

// The watcher is started and stopped under this one name, so the calls to Play and Stop have to
// share it.
const std::string lobbyCloseWatcher = "ZentideInfoCountdownID";

void LeaveTournament() {
    App().Analytics()->TearDownZentide();
    ShowHomeScreen();
}

} // namespace

// The screen

void UIZentideDetailsController::OnSetupController() {
    // Kept for the whole showing, so that the requested assets and the template built later belong
    // to the same event, even if another one is offered meanwhile.
    shownEvent = App().ZentideManager()->EventToEnter();
}

ViewAssets UIZentideDetailsController::GetRequestedAssets() {
    ViewAssets assets;
    // With no event there is nothing to load. OnShowEnd then finds no template and leads home.
    if (!shownEvent)
        return assets;
    const Config::ZentideEvent& zentideEvent = *shownEvent->zentideEvent;
    assets.AssetIds.push_back(zentideEvent.assetId);
    assets.Prefetches = zentideEvent.templatePrefetch;
    const PrizeDrawBag prizes(ConfigManager::Active().prizeDrawSets.at(zentideEvent.prizeDrawSetId));
    PrizePlace::AddAllAssets(prizes.AllPrizeDraws(), assets);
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
    // Two cases end here. Without an event the player is just led home; with one, the template
    // couldn't be made, and a popup follows on top of that.
    if (!View()->TemplateZtDetailsView()) { // and so no way back, which is a part of it
        LobbyBackHandler();
        if (shownEvent)
            App().ErrorManager()->ShowOtherVersionPopup();
        return;
    }
    // Listening starts before the current state is handled below, so a change of the event can't
    // slip through between the two.
    SubscribeToView();
    View()->TemplateZtDetailsView()->ZentBanner()->ShowZentEvent();
    ChangeLobbyState(App().ZentideManager()->ZentEventInfo()); // the lobby may have opened meanwhile
}

void UIZentideDetailsController::SubscribeToView() {
    using Self = UIZentideDetailsController;
    TemplateZtDetailsView& details = *View()->TemplateZtDetailsView();
    details.SubscribeEvents();
    Listen(details.OnLobbyBack, &Self::LobbyBackHandler);
    Listen(details.ZentBanner()->OnZtSubscribeClicked,
           [this](bool subscribe) { View()->TemplateZtDetailsView()->ZentBanner()->SwitchReminders(subscribe); });
    // Time has passed while the application was paused, so the look chosen before may no longer
    // fit.
    Listen(App().OnResumeApplication, [this] { View()->TemplateZtDetailsView()->ZentBanner()->ShowZentEvent(); });
    Listen(App().ZentideManager()->OnZentEventChange, &Self::ChangeLobbyState);
}

void UIZentideDetailsController::OnHideStart() {
    UIController::OnHideStart();
    App().CoroutineManager()->Stop(lobbyCloseWatcher);
    matchSearch.Stop();
    // Null when FinishSetup made no template, as on the way home from OnShowEnd.
    if (const auto& details = View()->TemplateZtDetailsView())
        details->CleanUp();
}

void UIZentideDetailsController::OnHideEnd() {
    // The template is destroyed only now, not in OnHideStart, so that it stays visible while the
    // screen is being hidden.
    View()->Teardown();
    UIController::OnHideEnd();
}

// The way into the lobby

void UIZentideDetailsController::ChangeLobbyState(const ZentEvent& zentEvent) {
    if (!zentEvent || zentEvent->phase == EventPhase::Recap)
        return;
    // A main phase whose lobby has already closed doesn't enter; like the earlier phases, it only
    // refreshes the details.
    if (zentEvent->phase == EventPhase::Main && !zentEvent->LobbyClosed())
        EnterZentideLobby(*zentEvent);
    else
        View()->TemplateZtDetailsView()->ShowZentEvent();
}

void UIZentideDetailsController::EnterZentideLobby(const ZentEventInfo& zentEvent) {
    // ChangeLobbyState may come here again while the rules are being asked for. The flag is never
    // cleared, so one showing of the screen enters at most once.
    if (std::exchange(enteringLobby, true))
        return;
    View()->TemplateZtDetailsView()->CleanUp(); // its popups would lie under the next ones
    if (!App().ZentideManager()->IsRegionStateEligibleForPrizes())
        return RequestZentideMatch(zentEvent);
    // Started before the question. If the answer came at once, RequestZentideMatch would stop the
    // watcher, and starting it afterwards would leave it running during the search.
    App().CoroutineManager()->Play(lobbyCloseWatcher, WatchLobbyClose(zentEvent));
    App().ZentideManager()->CheckLegalAgreement(
        zentEvent,
        [self = Ref(this)](const ZentEventInfo& accepted) {
            // The answer can arrive when the screen is gone or being hidden, and must not start a
            // search from there.
            if (self && self->Showing() == Progress::Shown)
                self->RequestZentideMatch(accepted);
        },
        [self = Ref(this)] {
            if (self && self->Showing() == Progress::Shown)
                self->LobbyBackHandler();
        });
}

// Takes the event by value, because the coroutine goes on after its caller has returned and a
// reference could dangle.
Routine UIZentideDetailsController::WatchLobbyClose(ZentEventInfo zentEvent) {
    co_await Until([zentEvent] { return zentEvent.LobbyCloseRemainingTime() <= Ticks(); });
    LobbyBackHandler();
    ShowLobbyClosedPopup();
}

void UIZentideDetailsController::RequestZentideMatch(const ZentEventInfo& zentEvent) {
    App().LocationManager()->CloseCurrentPopup();
    // The rules are settled, so the closing of the lobby must no longer lead home from here.
    App().CoroutineManager()->Stop(lobbyCloseWatcher);
    MatchSearch::Mode mode = ZentideSearch(zentEvent, Protocol::RealTime::ZentideConnectType::Automatic);
    // Runs later, when the search has succeeded, and so holds its own copy of the event.
    mode.enter = [zentEvent] {
        // The question for the rules cleared it.
        App().Analytics()->SetZentideId(AnalyticsUtils::CreateZentideId(zentEvent));
        App().UIManager()->ShowScreen<UIZentLobbyController>(ViewModelID::UIZentLobbyView);
    };
    mode.leave = LeaveTournament;
    matchSearch.Start(std::move(mode));
}

void UIZentideDetailsController::LobbyBackHandler() {
    App().LocationManager()->CloseCurrentPopup();
    App().CoroutineManager()->Stop(lobbyCloseWatcher);
    LeaveTournament();
}

} // namespace Quarrow::Vexa
