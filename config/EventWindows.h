// Finds the configured events that are under way, and those that come next.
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

/// The time that a phase of an event takes, or that several phases take together. By default it is always open and
/// belongs to no event.
struct EventInfo {
    EventPhase phase = EventPhase::NonEvent;
    Quarrow::Instant startTime = Quarrow::MinInstant;
    Quarrow::Instant endTime = Quarrow::MaxInstant;
    std::string eventId;
    std::int32_t repeatCount = 0; // 0 for the first repetition

    /// Both ends are included.
    bool InTimeBoundary(Quarrow::Instant time) const { return startTime <= time && time <= endTime; }
    /// Whether the phase, times and repetition are the same. The events may differ.
    bool MatchesOtherEvent(const EventInfo& other) const;
    /// Changes this into the window of another phase of the same repetition. Does nothing if either phase is NonEvent.
    /// Throws when the configuration lacks the event.
    void SwitchPhase(const Data& data, EventPhase other);
    std::string ToString() const;
};

/// The window of the first event that is in one of the phases at this time, or empty when none is. With `unionPhases`
/// it covers all the given phases, otherwise only the present one. Without any ids it is a window of no event. An event
/// counts only while its parents are under way, at the same time or at `parentsTime`.
std::optional<EventInfo> GetConfigEventInfo(const Data& data, Quarrow::Instant time,
                                            std::span<const std::string> eventIds, EventPhases phases, bool unionPhases,
                                            std::optional<Quarrow::Instant> parentsTime = {});
/// The same for a single event.
std::optional<EventInfo> GetConfigEventInfo(const Data& data, Quarrow::Instant time, std::string_view eventId,
                                            EventPhases phases, bool unionPhases,
                                            std::optional<Quarrow::Instant> parentsTime = {});

/// The window of this phase that starts next among the events, or a window of no event.
EventInfo FindForwardEventInfo(const Data& data, Quarrow::Instant serverNow, std::span<const std::string> eventIds,
                               EventPhase phase);
/// The next time at which one of the events enters or leaves one of the phases. MinInstant when there is none, and
/// MaxInstant without any ids.
Quarrow::Instant FindForwardEventDate(const Data& data, Quarrow::Instant serverNow,
                                      std::span<const std::string> eventIds, EventPhases phases, bool unionPhases);

/// Makes a window from any two dates. Its phase is Preview up to the start, Main up to the end, and then Recap.
EventInfo EventInfoWithRanges(const std::optional<DateTimeUTC>& start, const std::optional<DateTimeUTC>& end,
                              Quarrow::Instant serverNow);
/// The time when the phases first began in any of the events, or MaxInstant.
Quarrow::Instant GetEarliestStartTime(const Data& data, std::span<const std::string> eventIds, EventPhases phases);

} // namespace VEXA::Config
