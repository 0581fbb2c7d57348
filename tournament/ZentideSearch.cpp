#include "tournament/ZentideSearch.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"

namespace Quarrow::Vexa {

MatchSearch::Mode ZentideSearch(const ZentEventInfo& zentEvent, Protocol::RealTime::ZentideConnectType connectType) {
    MatchSearch::Mode mode;
    mode.request = [id = zentEvent.zentideEvent.value().zentideEventId, connectType](auto onSuccess, auto onFail) {
        Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
        info.zentideConnectType = connectType;
        App().MultiplayerManager()->RequestZentideMatch(id, info, onSuccess, onFail);
    };
    mode.reportError = [zentEvent](const std::string& error) {
        AnalyticsManager& analytics = *App().Analytics();
        analytics.SetupZentide(zentEvent);
        analytics.SendZtPreLobbyPopupError(error);
        analytics.TearDownZentide(); // what follows is no part of the tournament
    };
    return mode;
}

} // namespace Quarrow::Vexa
