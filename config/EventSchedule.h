// Computes when a configured event happens: its phases, its repetitions and what comes next.
#pragma once

#include "base/Instant.h"
#include "protocol/config.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

namespace VEXA::Config {

/// The times of one event. A phase includes its start, but not its end.
class EventSchedule {
public:
    /// A point in the cycle of an event. Where a boundary is meant, each phase stands for its start, and After for the
    /// end of Recap.
    enum class Phase : std::int32_t { Before, Preview, Main, Recap, After, None };

    /// A set of phases, as the time between two boundaries.
    struct Range {
        Phase first;
        Phase last;
        bool Contains(Phase phase) const { return first <= phase && phase < last; }
    };
    /// Empty for an invalid number.
    static std::optional<Range> RangeOf(EventPhases phases);
    static Range RangeOf(Phase phase);

    struct Occurrence {
        std::int32_t repetition;
        std::chrono::seconds shift; // from the first repetition to this one
        Phase phase;
    };

    explicit EventSchedule(const Event& event);

    /// The repetition and phase at this time, or empty between repetitions. The time since the first start is counted
    /// in whole seconds.
    std::optional<Occurrence> OccurrenceAt(Quarrow::Instant time) const;
    /// The time of the boundary in the first repetition.
    Quarrow::Instant Boundary(Phase boundary) const;

    /// Takes a time in the first repetition and returns when it comes next, at or after the server's time. The time is
    /// returned unchanged if it is still to come, or if the event doesn't repeat.
    Quarrow::Instant GetForwardTime(Quarrow::Instant time, Quarrow::Instant serverNow) const;
    Quarrow::Instant NextPreviewStartTime(Quarrow::Instant serverNow) const;
    Quarrow::Instant NextMainStartTime(Quarrow::Instant serverNow) const;
    Quarrow::Instant NextMainEndTime(Quarrow::Instant serverNow) const;
    Quarrow::Instant NextRecapEndTime(Quarrow::Instant serverNow) const;
    /// The next start of the phase, or MaxInstant for a phase that is no boundary.
    Quarrow::Instant NextPhaseStart(Phase boundary, Quarrow::Instant serverNow) const;
    /// The first boundary of the set whose next occurrence is after `now`. With `unionPhases`, only the outer
    /// boundaries count.
    Phase FindNextBoundary(Quarrow::Instant now, EventPhases phases, bool unionPhases,
                           Quarrow::Instant serverNow) const;

    /// Moves a time to the same point of the cycle in another repetition. 0 is the first, and the cycle also exists
    /// before it.
    Quarrow::Instant GetUnrepeatedNow(Quarrow::Instant target, std::int32_t repeat) const;
    /// The number of the repetition at this time. It is negative before the first.
    std::int32_t GetRepeatWindow(Quarrow::Instant now) const;
    static bool Inside(Quarrow::Instant now, Quarrow::Instant start, Quarrow::Instant end) {
        return start <= now && now < end;
    }
    /// Whether the event is in this phase. A repeating event has phases even before its first repetition; ask for
    /// Before to rule that out.
    bool InPhase(Phase phase, Quarrow::Instant now) const;
    /// The start of the set in the first repetition, or MinInstant for an invalid number.
    Quarrow::Instant GetAbsoluteStartTime(EventPhases phases) const;

private:
    std::array<Quarrow::Instant, 4> boundaries; // from Preview to After
    std::int32_t repeatSeconds;
};

/// Makes an event that happens once, at the time of this repetition.
Event SampleAtRepetition(const Event& event, std::int32_t repeatInstance);
/// Throws when there is no such event.
Event SampleEventAtRepetition(const Data& data, std::string_view eventId, std::int32_t repeatInstance);

} // namespace VEXA::Config
