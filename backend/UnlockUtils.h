// Finds the windows of the configured events on the server's clock; a window is the time that a phase of an event
// takes. Functions that look at events throw while there is no configuration, and skip unknown ids.
// config/EventWindows.h has the rules.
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

    /// The window of the first event that is in one of the phases now, or empty when none is. Without any ids, this is
    /// a NonEvent window that is always open.
    static std::optional<EventInfo> GetConfigEventInfo(const Ids& eventIds, EventPhases phases, bool unionPhases);
    static std::optional<EventInfo> GetConfigEventInfo(Instant targetDate, const Ids& eventIds, EventPhases phases,
                                                       bool unionPhases);

    /// The same as a T, and a NonEvent window when no event is in the phases. Whatever the target date is, parent
    /// events must be under way now.
    template <std::derived_from<EventInfo> T = EventInfo>
    static T GetEventInfo(const Ids& eventIds, EventPhases phases, bool unionPhases) {
        return As<T>(GetConfigEventInfo(eventIds, phases, unionPhases).value_or(EventInfo()));
    }
    template <std::derived_from<EventInfo> T = EventInfo>
    static T GetEventInfo(Instant targetDate, const Ids& eventIds, EventPhases phases, bool unionPhases) {
        return As<T>(WindowUnderPresentParents(targetDate, eventIds, phases, unionPhases));
    }

    /// The next window of this phase that starts after now, or a NonEvent window.
    template <std::derived_from<EventInfo> T = EventInfo>
    static T FindForwardEventInfo(const Ids& eventIds, EventPhase phase, bool /*unionPhases*/ = false) {
        return As<T>(NextWindow(eventIds, phase));
    }
    /// The next time at which one of the events enters or leaves one of the phases. MinInstant when there is none, and
    /// MaxInstant without any ids.
    static Instant FindForwardEventDate(const Ids& eventIds, EventPhases phases, bool unionPhases);

    /// The window between two dates: its phase is Preview up to the start and Recap after the end. It is NonEvent when
    /// a date is missing.
    static EventInfo EventInfoWithRanges(const std::optional<Config::DateTimeUTC>& start,
                                         const std::optional<Config::DateTimeUTC>& end);
    /// The time when the phases first began in any of the events, or MaxInstant.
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
