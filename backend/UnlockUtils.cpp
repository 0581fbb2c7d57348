/*
 * Supplies the active configuration, and the server's time where it is needed, to the searches in
 * Config, so that callers pass little more than ids and phases. The templates in the header call
 * the private functions here and then copy the plain window into the type that the caller wants.
 */
#include "backend/UnlockUtils.h"

#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"

namespace Quarrow::Vexa {

std::optional<EventInfo> UnlockUtils::GetConfigEventInfo(const Ids& eventIds, EventPhases phases, bool unionPhases) {
    return GetConfigEventInfo(ServerTimeManager::GetUTC(), eventIds, phases, unionPhases);
}

std::optional<EventInfo> UnlockUtils::GetConfigEventInfo(Instant targetDate, const Ids& eventIds, EventPhases phases,
                                                         bool unionPhases) {
    // Unlike WindowUnderPresentParents, this passes no separate present time beside the target
    // date.
    return Config::GetConfigEventInfo(ConfigManager::Active(), targetDate, eventIds, phases, unionPhases);
}

EventInfo UnlockUtils::WindowUnderPresentParents(Instant targetDate, const Ids& eventIds, EventPhases phases,
                                                 bool unionPhases) {
    // The target date selects the window, and the last argument is the present time by which
    // parent events are judged. An empty result becomes a default window, so the templates always
    // have one to copy.
    return Config::GetConfigEventInfo(ConfigManager::Active(), targetDate, eventIds, phases, unionPhases,
                                      ServerTimeManager::GetUTC())
        .value_or(EventInfo());
}

EventInfo UnlockUtils::NextWindow(const Ids& eventIds, EventPhase phase) {
    constexpr std::string_view group = "UnlockUtils";
    // A wrong phase or an empty list is only logged. The search still runs, and its result is
    // returned as usual.
    if (phase == EventPhase::NonEvent)
        L::Group(group, "Error. Tryng to find non event?");
    if (eventIds.empty())
        L::Group(group, " No events Error");

    EventInfo window =
        Config::FindForwardEventInfo(ConfigManager::Active(), ServerTimeManager::GetUTC(), eventIds, phase);
    // Checking that the log is enabled avoids formatting the date for nothing.
    if (window.phase != EventPhase::NonEvent && L::Enabled())
        L::Group(group, Format(" Event Date Found: {0}", window.startTime));
    return window;
}

Instant UnlockUtils::FindForwardEventDate(const Ids& eventIds, EventPhases phases, bool unionPhases) {
    return Config::FindForwardEventDate(ConfigManager::Active(), ServerTimeManager::GetUTC(), eventIds, phases,
                                        unionPhases);
}

EventInfo UnlockUtils::EventInfoWithRanges(const std::optional<Config::DateTimeUTC>& start,
                                           const std::optional<Config::DateTimeUTC>& end) {
    // This depends on the two dates and the clock alone, and doesn't ask for the active
    // configuration.
    return Config::EventInfoWithRanges(start, end, ServerTimeManager::GetUTC());
}

Instant UnlockUtils::GetEarliestStartTime(const Ids& eventIds, EventPhases phases) {
    // No present time is passed, since the earliest start may well lie in the past.
    return Config::GetEarliestStartTime(ConfigManager::Active(), eventIds, phases);
}

} // namespace Quarrow::Vexa
