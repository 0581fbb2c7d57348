/*
 * Remembers the last season and compares its analytics id with the current one at each update; a
 * difference goes to analytics through Report, which also replaces the remembered season.
 */
#include "app/polling/EventChangePoll.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "config/VantorSeasons.h"

namespace Quarrow::Vexa {

namespace {

VantorSeasonAnalyticsInfo CurrentSeason() {
    const Config::Data* config = ConfigManager::Data();
    return VantorSeasonAnalyticsInfo(config ? Config::GetFirstActiveVantorSeason(*config, ServerTimeManager::GetUTC())
                                            : nullptr);
}

} // namespace

void EventChangePoll::Initialize() {
    // Taken over silently: the season found at the start is no change.
    activeVantorSeason = CurrentSeason();
    isInitialized = true;
}

void EventChangePoll::Update(Component&, std::string_view) {
    if (!isInitialized)
        return;
    if (auto season = CurrentSeason(); season.AnalyticsId() != activeVantorSeason.AnalyticsId())
        Report(std::move(season));
}

void EventChangePoll::Reset(Component&) {
    // Also silent, so the next Update compares with the season of this moment.
    activeVantorSeason = CurrentSeason();
}

void EventChangePoll::ConfigChanged() {
    // Reports without comparing, even if the id is the same.
    Report(CurrentSeason());
}

void EventChangePoll::Report(VantorSeasonAnalyticsInfo season) {
    activeVantorSeason = std::move(season);
    App().Analytics()->SendVantorSeasonChange(activeVantorSeason);
}

} // namespace Quarrow::Vexa
