/*
 * Builds the tournament's variant of the match search as two callbacks, one that requests a seat
 * and one that reports a failure, and shows the popup for a closed lobby. Both callbacks run after
 * ZentideSearch has returned, so they hold copies of the event. A search that succeeds enters the
 * tournament before the caller hears of it.
 */
#include "tournament/ZentideSearch.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIGenericPopupController.h"
#include "backend/ConfigManager.h"
#include "config/Labels.h"
#include "config/LocalizedText.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {

namespace {

const Config::LocalizedString lobbyClosedTitle = Config::Create("LOBBY_CLOSED_TITLE", "This lobby has closed");
const Config::LocalizedString lobbyClosedText =
    Config::Create("LOBBY_CLOSED_BODY", "The cup begins without you. Join the next one.");

} // namespace

MatchSearch::Mode ZentideSearch(const ZentEventInfo& zentEvent, Protocol::RealTime::ZentideConnectType connectType) {
    MatchSearch::Mode mode;
    mode.request = [zentEvent, connectType](auto onSuccess, auto onFail) {
        Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
        info.zentideConnectType = connectType;
        const auto enter = [zentEvent, onSuccess](const MatchData& match) {
            // This has to come before onSuccess, so that the screens opened there find the entered
            // event and its bag of prizes.
            App().ZentideManager()->EnterZentide(zentEvent);
            onSuccess(match);
        };
        // An event without a record has no id to search with, so the caller must pass one that has
        // it.
        App().MultiplayerManager()->RequestZentideMatch(zentEvent.zentideEvent.value().zentideEventId, info, enter,
                                                        onFail);
    };
    mode.reportError = [zentEvent](const std::string& error) {
        AnalyticsManager& analytics = *App().Analytics();
        // The player isn't in the tournament yet, so analytics is given the event just for this
        // one report.
        analytics.SetupZentide(zentEvent);
        analytics.SendZtPreLobbyPopupError(error);
        analytics.TearDownZentide(); // what follows is no part of the tournament
    };
    return mode;
}

void ShowLobbyClosedPopup() {
    App().UIManager()->ShowPopup<UIGenericPopupController>(
        ViewModelID::UIGenericPopupView, Config::LocalizedValue(lobbyClosedTitle),
        Config::LocalizedValue(lobbyClosedText), Config::GetLabel(ConfigManager::Active(), "BUTTON_OK"));
}

} // namespace Quarrow::Vexa
