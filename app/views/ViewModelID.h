// The views of the game. The name of a member is the view's asset id, and its template is "UI/" and that name.
#pragma once

#include <string>

namespace Quarrow::Vexa {

enum class ViewModelID {
    UIGameSelectionView,
    UIGameplayView,
    UIMultiplayerGameView,
    UIAskForNameScreenView,
    UILobbyView,
    UIZentLobbyView,
    UIZentideDetailsView,
    UILeaderboardView,
    UIThemeSelectionView,
    UISettingsView,
    UIHowToPlayView,
    UIZentideView,
    UINotificationAskForPermission,
    UIProfileView,
    UIOnboardingScreenView,
    UITemplateView,
    UIInboxView,
    UIInboxMessageDetailsView,
    UILoadingView,
    UIBasicPopupView,
    UILoadingPopupView,
    UIMatchLoadingPopupView,
    UIGenericTwoButtonsPopupView,
    UIGenericPopupView,
    UIThemeConfirmPopupView,
    UIQuitGamePopupView,
    UIVantorVictoryPopupView,
    UIVantorBlockoutPopupView,
    UIMarathonBlockoutPopupView,
    UIRateUsPopupView,
    UIZentideWinnerPopupView,
    UIZentideEndGameVideoPopupView,
    UIBlockoutZentPopupView,
    UIWinnersLoadingPopupView,
    UITurnOnNotificationsPopupView,
    UIPrizeDrawsListPopupView,
    UIPrizeDrawsSummaryPopupView,
    UILocationPermissionsPopupView,
    UILocationServicesPopupView,
    UIZentideLocationPopupView,
    UIZentideLegalPopupView,
    UIDLCConsentPopupView,
};

std::string AssetIdOf(ViewModelID id);

} // namespace Quarrow::Vexa
