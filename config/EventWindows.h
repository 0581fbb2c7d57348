// Which of the configured events are under way, and which come next.
#pragma once

#include "base/Instant.h"
#include "protocol/config.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace VEXA::Config {

enum class EventPhase : std::int32_t { NonEvent = 0, Main = 1, Preview = 2, Recap = 4 };

/// The time that a phase of an event takes, or that several together take. As made: no event, at all times.
struct EventInfo {
    EventPhase phase = EventPhase::NonEvent;
    Quarrow::Instant startTime = Quarrow::MinInstant;
    Quarrow::Instant endTime = Quarrow::MaxInstant;
    std::string eventId;
    std::int32_t repeatCount = 0; // 0 for the first repetition

    /// Both ends count.
    bool InTimeBoundary(Quarrow::Instant time) const { return startTime <= time && time <= endTime; }
    /// Whether the times are the same; the events may differ.
    bool MatchesOtherEvent(const EventInfo& other) const;
    /// Becomes the window of another phase of the same repetition. Nothing happens from or to NonEvent. Throws when
    /// the configuration lacks the event.
    void SwitchPhase(const Data& data, EventPhase other);
    std::string ToString() const;
};

/// The window of the first of the events that is in one of the phases at this time, or none. With `unionPhases` it
/// reaches over all the phases asked for, otherwise over the present one. No ids at all give the window of no event.
/// An event counts only while its parents are under way: at the same time, unless `parentsTime` names another.
std::optional<EventInfo> GetConfigEventInfo(const Data& data, Quarrow::Instant time,
                                            std::span<const std::string> eventIds, EventPhases phases, bool unionPhases,
                                            std::optional<Quarrow::Instant> parentsTime = {});
/// The same for a single event.
std::optional<EventInfo> GetConfigEventInfo(const Data& data, Quarrow::Instant time, std::string_view eventId,
                                            EventPhases phases, bool unionPhases,
                                            std::optional<Quarrow::Instant> parentsTime = {});

/// The next start of this phase after now among the events; the window of no event when none comes.
EventInfo FindForwardEventInfo(const Data& data, Quarrow::Instant serverNow, std::span<const std::string> eventIds,
                               EventPhase phase);
/// The next time after now at which one of the events enters or leaves one of the phases. The first instant when none
/// comes, the last one when there are no ids.
Quarrow::Instant FindForwardEventDate(const Data& data, Quarrow::Instant serverNow,
                                      std::span<const std::string> eventIds, EventPhases phases, bool unionPhases);

/// A window between two dates of any origin: Preview up to its start, Recap after its end.
EventInfo EventInfoWithRanges(const std::optional<DateTimeUTC>& start, const std::optional<DateTimeUTC>& end,
                              Quarrow::Instant serverNow);
/// When the phases first began in any of the events; the last instant when there is none.
Quarrow::Instant GetEarliestStartTime(const Data& data, std::span<const std::string> eventIds, EventPhases phases);

} // namespace VEXA::Config
