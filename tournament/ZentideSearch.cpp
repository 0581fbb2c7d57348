#include "tournament/ZentideSearch.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {

MatchSearch::Mode ZentideSearch(const ZentEventInfo& zentEvent, Protocol::RealTime::ZentideConnectType connectType) {
    MatchSearch::Mode mode;
    mode.request = [zentEvent, connectType](auto onSuccess, auto onFail) {
        Protocol::RealTime::PlayerAnalyticsInfo info(App().Analytics()->InstanceId());
        info.zentideConnectType = connectType;
        const auto enter = [zentEvent, onSuccess](const MatchData& match) {
            App().ZentideManager()->EnterZentide(zentEvent);
            onSuccess(match);
        };
        App().MultiplayerManager()->RequestZentideMatch(zentEvent.zentideEvent.value().zentideEventId, info, enter,
                                                        onFail);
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
