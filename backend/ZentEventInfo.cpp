/*
 * Finds the tournament window that matters to the player and works out the times of its lobby.
 * FindWindow collects the event ids of the player's region, lets the given function choose a
 * window through UnlockUtils, and attaches the tournament's record. The lobby times are counted
 * from the start of a Main window and need that record.
 */
#include "backend/ZentEventInfo.h"

#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/UnlockUtils.h"
#include "config/PrizeDraws.h"

namespace Quarrow::Vexa {

namespace {

using std::chrono::seconds;
constexpr std::string_view logGroup = "ZentideManager";

Ticks TimeUntil(Instant moment) {
    // A moment that has passed gives zero, not a negative time.
    return std::max(moment - ServerTimeManager::GetUTC(), Ticks());
}

Instant GameStartDate(const ZentEventInfo& window) {
    // With a lobbyDuration of 600, a window that starts at 12:00 has its game start at 12:10.
    // Without a record, value() throws.
    return window.startTime + seconds(window.zentideEvent.value().lobbyDuration);
}

UnlockUtils::Ids EventIdsOf(const Config::Data& data, const std::string& regionId) {
    UnlockUtils::Ids ids;
    for (const auto& [key, tournament] : data.zentideEvents)
        if (tournament.regionId == regionId)
            ids.push_back(tournament.eventId);
    return ids;
}

UnlockUtils::Ids EventIdsForPlayer(const Config::Data& data) {
    const std::string region = PlayerZentideRegionId();
    // What counts is whether the region has tournaments configured, not whether one is running. A
    // region whose tournaments are all over keeps its own ids and doesn't fall back.
    if (UnlockUtils::Ids ids = EventIdsOf(data, region); !ids.empty())
        return ids;
    const std::string& defaultRegion = data.regionSettings.value().defaultZentideRegionId;
    L::Group(logGroup,
             "No zent Events found in region: " + region + " returning default region " + defaultRegion + " events.");
    return EventIdsOf(data, defaultRegion);
}

std::optional<Config::ZentideEvent> TournamentOn(const Config::Data& data, const std::string& eventId) {
    // If several tournaments share an event, the first one in the configuration is taken.
    for (const auto& [key, tournament] : data.zentideEvents)
        if (tournament.eventId == eventId)
            return tournament;
    return std::nullopt;
}

/// Lets `find` choose among the player's tournaments. Empty when none are configured.
std::optional<ZentEventInfo> FindWindow(const std::function<ZentEventInfo(const UnlockUtils::Ids&)>& find) {
    const Config::Data* data = ConfigManager::Data();
    // This check comes before the search, because the functions of UnlockUtils throw while there
    // is no configuration.
    if (!data || data->zentideEvents.empty()) {
        L::Group(logGroup, "No zentide events defined on Config");
        return std::nullopt;
    }
    ZentEventInfo window = find(EventIdsForPlayer(*data));
    // A NonEvent window belongs to no event, so its record stays empty.
    if (window.phase != EventPhase::NonEvent)
        window.zentideEvent = TournamentOn(*data, window.eventId);
    return window;
}

} // namespace

Instant ZentEventInfo::LobbyCloseDate() const {
    // If the game starts at 12:10 and the margin is 5 seconds, the lobby closes at 12:09:55.
    return GameStartDate(*this) - seconds(ConfigManager::Active().settings.value().zentideLobbySafeCloseSeconds);
}

bool ZentEventInfo::LobbyClosed() const {
    // The phase is fixed when the window is found, but the clock is read on each call. A window
    // that is kept through Main therefore changes from open to closed by itself. At exactly the
    // close date the lobby is still open. The test of the phase also keeps LobbyCloseDate from
    // throwing in a NonEvent window.
    return phase == EventPhase::Recap || (phase == EventPhase::Main && ServerTimeManager::GetUTC() > LobbyCloseDate());
}

Ticks ZentEventInfo::PreviewRemainingTime() const {
    return phase == EventPhase::Preview ? TimeUntil(endTime) : Ticks();
}

Ticks ZentEventInfo::GameStartRemainingTime() const {
    // The phase is tested first, because GameStartDate needs a tournament.
    return phase == EventPhase::Main ? TimeUntil(GameStartDate(*this)) : Ticks();
}

Ticks ZentEventInfo::LobbyCloseRemainingTime() const {
    return phase == EventPhase::Main ? TimeUntil(LobbyCloseDate()) : Ticks();
}

std::int32_t ZentEventInfo::CalculateTotalPrizeDrawsAmount() const {
    const Config::Data& data = ConfigManager::Active();
    return CalculateTotalAmount(data.prizeDrawSets.at(zentideEvent.value().prizeDrawSetId), data);
}

std::string ZentEventInfo::ToString() const {
    // LobbyCloseDate would throw here, so a NonEvent window is described without it.
    if (phase == EventPhase::NonEvent)
        return EventInfo::ToString() + "\nNonEvent";
    return Format("{0}\nLobbyCloseData:{1:yyyy-MM-dd HH':'mm':'ss}", EventInfo::ToString(), LobbyCloseDate());
}

std::string PlayerZentideRegionId() {
    const Profile::Player* player = ProfileManager::Player();
    return player && player->zentideInfo ? player->zentideInfo->regionId : "";
}

std::optional<ZentEventInfo> GetCurrentZentEventInfo() {
    return FindWindow([](const UnlockUtils::Ids& ids) {
        // The window comes back without a record, which FindWindow then fills in.
        return UnlockUtils::GetEventInfo<ZentEventInfo>(ids, EventPhases::PreviewMainRecap, false);
    });
}

std::optional<ZentEventInfo> GetNextZentEventInfo(EventPhase phase) {
    return FindWindow(
        [phase](const UnlockUtils::Ids& ids) { return UnlockUtils::FindForwardEventInfo<ZentEventInfo>(ids, phase); });
}

} // namespace Quarrow::Vexa
