/*
 * Shows the link to the rules, the prize money and the time left, and passes on the player's
 * answer. The view updates its countdown in Update and raises events; the controller answers with
 * one of the model's callbacks and closes the popup. It listens only from OnShowEnd on, and a
 * lobby that closed earlier isn't missed, because the view keeps raising that event.
 */
#include "tournament/details/UIZentideLegalPopupController.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "tournament/TimeLeft.h"
#include "tournament/prizes/PrizeMoney.h"

namespace Quarrow::Vexa {

const Registered<UIZentideLegalPopupView> registeredUIZentideLegalPopupView;

void UIZentideLegalPopupView::Fields(FieldList& f) {
    using View = UIZentideLegalPopupView;
    f("contentText", &View::contentText)("cashPrizeAmountText", &View::cashPrizeAmountText);
    f("zentideCountdownText", &View::zentideCountdownText)("lobbyTimerTextFormat", &View::lobbyTimerTextFormat);
    f("acceptButton", &View::acceptButton)("cancelButton", &View::cancelButton);
}

void UIZentideLegalPopupView::Initialize() {
    Relay(acceptButton, OnClickAccept);
    Relay(cancelButton, OnClickCancel);
    content = FormattedTMPText(contentText);
    cashPrizeAmount = FormattedTMPText(cashPrizeAmountText);
    zentideCountdown = FormattedTMPText(zentideCountdownText);
}

void UIZentideLegalPopupView::Setup(const std::string& legalURL, const ZentEventInfo& zentEvent) {
    zentEventInfo = zentEvent;
    content.SetText(legalURL);
    ShowTotalPrizeMoney(zentEvent.zentideEvent.value().prizeDrawSetId, cashPrizeAmount);
    UpdateCountdown();
}

void UIZentideLegalPopupView::Update() {
    UIView::Update();
    // Update may run before Setup has provided an event, and UpdateCountdown dereferences it.
    if (zentEventInfo)
        UpdateCountdown();
}

void UIZentideLegalPopupView::UpdateCountdown() {
    const Ticks left = zentEventInfo->LobbyCloseRemainingTime();
    // The format gets minutes and seconds: with the default one, 65 seconds read 01:05.
    zentideCountdown.SetText(MinutesAndSeconds(left, lobbyTimerTextFormat));
    if (left <= Ticks())
        OnLobbyClose();
}

void UIZentideLegalPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(Model()->LegalURL, Model()->ZentEventInfo);
}

void UIZentideLegalPopupController::OnShowEnd() {
    Listen(View()->OnClickAccept,
           [this] { Answer(Model()->OnClickAccept, &AnalyticsManager::SendZentideLegalAccept); });
    Listen(View()->OnClickCancel,
           [this] { Answer(Model()->OnClickCancel, &AnalyticsManager::SendZentideLegalDecline); });
    // The action is moved out of the model, so when the view raises the event again, an empty one
    // is left.
    Listen(View()->OnLobbyClose, [this] { RunAndClose(std::exchange(Model()->OnLobbyClose, {})); });
}

void UIZentideLegalPopupController::Answer(const Action& callback, void (AnalyticsManager::*report)()) {
    AnalyticsManager& analytics = *App().Analytics();
    // The id is set for this one report and cleared before the callback runs. Whoever needs it
    // afterwards has to set it again.
    analytics.SetZentideId(AnalyticsUtils::CreateZentideId(Model()->ZentEventInfo));
    (analytics.*report)();
    analytics.ClearZentideId();
    RunAndClose(callback);
}

} // namespace Quarrow::Vexa
