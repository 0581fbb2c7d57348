// The windows of the active configuration's events, on the server's clock. Whatever looks at events throws while there
// is no configuration. Ids that it doesn't know are skipped; config/EventWindows.h has the rules.
#pragma once

#include "app/Names.h"
#include "config/EventWindows.h"

#include <concepts>
#include <vector>

namespace Quarrow::Vexa {

using Config::EventInfo;
using Config::EventPhase;
using Config::EventPhases;

class UnlockUtils {
public:
    using Ids = std::vector<std::string>;

    /// The window of the first of the events that is in one of the phases, or none. No ids at all give a NonEvent
    /// window that is always open.
    static std::optional<EventInfo> GetConfigEventInfo(const Ids& eventIds, EventPhases phases, bool unionPhases);
    static std::optional<EventInfo> GetConfigEventInfo(Instant targetDate, const Ids& eventIds, EventPhases phases,
                                                       bool unionPhases);

    /// The same as a T, with a NonEvent window in place of none. Parent events count as they are now, whatever the
    /// date.
    template <std::derived_from<EventInfo> T = EventInfo>
    static T GetEventInfo(const Ids& eventIds, EventPhases phases, bool unionPhases) {
        return As<T>(GetConfigEventInfo(eventIds, phases, unionPhases).value_or(EventInfo()));
    }
    template <std::derived_from<EventInfo> T = EventInfo>
    static T GetEventInfo(Instant targetDate, const Ids& eventIds, EventPhases phases, bool unionPhases) {
        return As<T>(WindowUnderPresentParents(targetDate, eventIds, phases, unionPhases));
    }

    /// The window of this phase that starts soonest after now, or a NonEvent window.
    template <std::derived_from<EventInfo> T = EventInfo>
    static T FindForwardEventInfo(const Ids& eventIds, EventPhase phase, bool /*unionPhases*/ = false) {
        return As<T>(NextWindow(eventIds, phase));
    }
    /// When one of the events next enters or leaves one of the phases. MinInstant for never, MaxInstant for no ids.
    static Instant FindForwardEventDate(const Ids& eventIds, EventPhases phases, bool unionPhases);

    /// Preview up to the start, Recap after the end; NonEvent when a date is missing.
    static EventInfo EventInfoWithRanges(const std::optional<Config::DateTimeUTC>& start,
                                         const std::optional<Config::DateTimeUTC>& end);
    /// When the phases first began in any of the events, or MaxInstant.
    static Instant GetEarliestStartTime(const Ids& eventIds, EventPhases phases);

private:
    template <class T>
    static T As(EventInfo window) {
        T result{};
        static_cast<EventInfo&>(result) = std::move(window);
        return result;
    }
    static EventInfo WindowUnderPresentParents(Instant targetDate, const Ids& eventIds, EventPhases phases,
                                               bool unionPhases);
    static EventInfo NextWindow(const Ids& eventIds, EventPhase phase);
};

} // namespace Quarrow::Vexa
