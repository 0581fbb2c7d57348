/*
 * Builds ids from GUIDs, event data and player ids, and view names from class names or asset ids.
 * The functions for view names all end in the overload for a string_view, so the trimming rule has
 * a single place.
 */
#include "analytics/AnalyticsUtils.h"

#include "app/views/IView.h"
#include "app/views/UIModel.h"
#include "backend/ConfigManager.h"
#include "backend/ZentEventInfo.h"
#include "config/DateTimes.h"
#include "config/EventSchedule.h"
#include "runtime/device/Codes.h"

#include <cmath>

namespace Quarrow::Vexa::AnalyticsUtils {

std::string CreateGenericInstanceId() {
    return NewGuid();
}

std::string CreateZentideInstanceId(const std::string& zentideId, const std::string& playerId) {
    return zentideId + ":" + playerId;
}

// For example, 0.125 becomes 12.5, then 12, and returns 0.12, while 0.375 returns 0.38.
double ToHundredths(double seconds) {
    return std::nearbyint(seconds * 100) / 100;
}

// The event info must contain a tournament. The repeat count selects the start of this repetition,
// which gives each run its own id: "cup" with a lobby that opens at 1000 and lasts 300 seconds
// yields "cup:1300".
std::string CreateZentideId(const ZentEventInfo& eventInfo) {
    const Config::ZentideEvent& tournament = eventInfo.zentideEvent.value();
    const Config::Event* event = ConfigManager::Active().events.Find(eventInfo.eventId);
    const Config::DateTimeUTC lobbyOpens =
        event ? Config::SampleAtRepetition(*event, eventInfo.repeatCount).mainStartTime.value()
              : Config::FromDateTime(eventInfo.startTime); // the event has left the configuration meanwhile
    return tournament.zentideEventId + ":" + std::to_string(lobbyOpens.epochSeconds + tournament.lobbyDuration);
}

std::string GetViewNameFromType(const std::type_info& type) {
    return GetViewNameFromType(NameOfType(type));
}

// Either part may be missing, and the suffix is looked for in what the prefix leaves: "UIView"
// becomes empty, "Shop" stays as it is.
std::string GetViewNameFromType(std::string_view typeName) {
    constexpr std::string_view prefix = "UI", suffix = "View";
    if (typeName.starts_with(prefix))
        typeName.remove_prefix(prefix.size());
    if (typeName.ends_with(suffix))
        typeName.remove_suffix(suffix.size());
    return std::string(typeName);
}

std::string GetViewNameFromModel(const UIModel& model) {
    return GetViewNameFromType(model.AssetId);
}

std::string GetViewName(const IView* view) {
    return view ? GetViewNameFromType(typeid(*view)) : "<NullView>";
}

} // namespace Quarrow::Vexa::AnalyticsUtils
