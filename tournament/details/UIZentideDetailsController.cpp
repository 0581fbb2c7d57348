#include "tournament/details/UIZentideDetailsController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/location/LocationManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/core/Words.h"
#include "tournament/ZentideManager.h"
#include "tournament/lobby/UIZentLobbyController.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UIZentideDetailsView> registeredUIZentideDetailsView;

void UIZentideDetailsView::Fields(FieldList& f) {
    f("cancelButton", &UIZentideDetailsView::cancelButton);
}

void UIZentideDetailsController::OnShowEnd() {
    Listen(View()->OnLobbyBack, &UIZentideDetailsController::LobbyBackHandler);
    Listen(App().ZentideManager()->OnZentEventChange, &UIZentideDetailsController::ChangeLobbyState);
    ChangeLobbyState(App().ZentideManager()->ZentEventInfo());
}

void UIZentideDetailsController::ChangeLobbyState(const std::optional<ZentEventInfo>& zentEvent) {
    if (zentEvent && zentEvent->phase == EventPhase::Main && !zentEvent->LobbyClosed())
        EnterZentideLobby(*zentEvent);
}

void UIZentideDetailsController::EnterZentideLobby(const ZentEventInfo& zentEvent) {
    if (std::exchange(enteringLobby, true))
        return;
    if (!App().ZentideManager()->IsRegionStateEligibleForPrizes())
        return RequestZentideMatch(zentEvent);
    App().ZentideManager()->CheckLegalAgreement(
        zentEvent,
        [self = Ref(this)](const ZentEventInfo& accepted) {
            if (self)
                self->RequestZentideMatch(accepted);
        },
        [self = Ref(this)] {
            if (self)
                self->LobbyBackHandler();
        });
}

void UIZentideDetailsController::RequestZentideMatch(const ZentEventInfo& zentEvent) {
    App().LocationManager()->CloseCurrentPopup();
    matchLoadingPopup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UIMatchLoadingPopupView);
    Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
    info.zentideConnectType = Protocol::RealTime::ZentideConnectType::Automatic;
    App().MultiplayerManager()->RequestZentideMatch(
        zentEvent.zentideEvent->zentideEventId, info,
        [popup = matchLoadingPopup](auto&&) {
            App().UIManager()->Dismiss(popup);
            App().UIManager()->ShowScreen<UIZentLobbyController>(ViewModelID::UIZentLobbyView);
        },
        [popup = matchLoadingPopup, zentEvent](Server::MatchMakingError error) {
            App().Analytics()->SetupZentide(zentEvent);
            App().Analytics()->SendZtPreLobbyPopupError(WordOf(error));
            App().UIManager()->Dismiss(popup);
            App().MultiplayerManager()->ShowMatchErrorPopup(error, ShowHomeScreen);
        });
}

void UIZentideDetailsController::LobbyBackHandler() {
    App().LocationManager()->CloseCurrentPopup();
    ShowHomeScreen();
}

} // namespace Quarrow::Vexa
