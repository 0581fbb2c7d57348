// When a configured event happens: its phases, its repetitions and what comes next.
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
    /// A point in the cycle of an event. As a boundary, each phase stands for its start, After for the end of Recap.
    enum class Phase : std::int32_t { Before, Preview, Main, Recap, After, None };

    /// The phases of a set lie between two boundaries.
    struct Range {
        Phase first;
        Phase last;
        bool Contains(Phase phase) const { return first <= phase && phase < last; }
    };
    /// None for a number that stands for no set.
    static std::optional<Range> RangeOf(EventPhases phases);
    static Range RangeOf(Phase phase);

    struct Occurrence {
        std::int32_t repetition;
        std::chrono::seconds shift; // from the first repetition to this one
        Phase phase;
    };

    explicit EventSchedule(const Event& event);

    /// The repetition and phase at this time, counted in whole seconds from the first start; none between repetitions.
    std::optional<Occurrence> OccurrenceAt(Quarrow::Instant time) const;
    /// In the first repetition.
    Quarrow::Instant Boundary(Phase boundary) const;

    /// When a moment of the first repetition comes next, at or after the server's time. One that never comes again, or
    /// not yet came, stays as it is.
    Quarrow::Instant GetForwardTime(Quarrow::Instant time, Quarrow::Instant serverNow) const;
    Quarrow::Instant NextPreviewStartTime(Quarrow::Instant serverNow) const;
    Quarrow::Instant NextMainStartTime(Quarrow::Instant serverNow) const;
    Quarrow::Instant NextMainEndTime(Quarrow::Instant serverNow) const;
    Quarrow::Instant NextRecapEndTime(Quarrow::Instant serverNow) const;
    /// The last instant for what is no boundary.
    Quarrow::Instant NextPhaseStart(Phase boundary, Quarrow::Instant serverNow) const;
    /// The first boundary of the set whose next occurrence lies after `now`. A union has no boundaries inside.
    Phase FindNextBoundary(Quarrow::Instant now, EventPhases phases, bool unionPhases,
                           Quarrow::Instant serverNow) const;

    /// The same point of the cycle in another repetition, 0 being the first. The cycle also runs backwards from there.
    Quarrow::Instant GetUnrepeatedNow(Quarrow::Instant target, std::int32_t repeat) const;
    /// Negative before the first repetition.
    std::int32_t GetRepeatWindow(Quarrow::Instant now) const;
    static bool Inside(Quarrow::Instant now, Quarrow::Instant start, Quarrow::Instant end) {
        return start <= now && now < end;
    }
    /// A repeating event has phases before its first repetition, too: ask for Before to tell.
    bool InPhase(Phase phase, Quarrow::Instant now) const;
    /// When the set starts in the first repetition. The first instant for a number that stands for no set.
    Quarrow::Instant GetAbsoluteStartTime(EventPhases phases) const;

private:
    std::array<Quarrow::Instant, 4> boundaries; // from Preview to After
    std::int32_t repeatSeconds;
};

/// One repetition as an event of its own that happens once.
Event SampleAtRepetition(const Event& event, std::int32_t repeatInstance);
/// Throws when there is no such event.
Event SampleEventAtRepetition(const Data& data, std::string_view eventId, std::int32_t repeatInstance);

} // namespace VEXA::Config
