/*
 * Keeps the four boundaries of an event's first repetition and derives later times by arithmetic
 * with repeatSeconds, so no list of repetitions exists. OccurrenceAt goes from a time to its
 * repetition and phase, while GetForwardTime goes from a time in the first repetition to its next
 * occurrence. Adding an Occurrence's shift to a Boundary gives the real date. GetUnrepeatedNow
 * folds a time into the first cycle, which InPhase needs for its comparisons. A repeatSeconds
 * below 1 means that the event happens once, and the divisions are guarded by that test.
 */
#include "config/EventSchedule.h"

#include "base/Exception.h"
#include "config/DateTimes.h"

#include <algorithm>
#include <cmath>

namespace VEXA::Config {

using Quarrow::Instant;
using Quarrow::MaxInstant;
using Quarrow::MinInstant;
using Quarrow::Ticks;
using Phase = EventSchedule::Phase;
using std::chrono::seconds;

namespace {

using Seconds = std::chrono::duration<double>;
using Milliseconds = std::chrono::duration<double, std::milli>;

// Relies on the order of the enumerators. After is followed by None, which lets a loop step past
// the last boundary and end.
Phase Next(Phase phase) {
    return static_cast<Phase>(static_cast<std::int32_t>(phase) + 1);
}

/// In whole milliseconds, and not beyond the calendar.
Instant Add(Instant time, Seconds span) {
    const Milliseconds rounded(std::round(Milliseconds(span).count()));
    // Both limits are tested before the cast and the addition, so a span beyond the calendar isn't
    // converted to Ticks.
    if (rounded >= MaxInstant - time)
        return MaxInstant;
    if (rounded <= MinInstant - time)
        return MinInstant;
    return time + std::chrono::duration_cast<Ticks>(rounded);
}

/// Wraps around at 32 bits.
std::int32_t Product(std::int32_t a, std::int32_t b) {
    // The factors are unsigned because overflow of signed integers is undefined.
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) * static_cast<std::uint32_t>(b));
}

} // namespace

std::optional<EventSchedule::Range> EventSchedule::RangeOf(EventPhases phases) {
    // The second phase of a range is where it ends: Main alone runs from Main to Recap, and a set
    // that includes Recap ends at After.
    switch (phases) {
    case EventPhases::PreviewMainRecap:
        return Range{Phase::Preview, Phase::After};
    case EventPhases::Main:
        return Range{Phase::Main, Phase::Recap};
    case EventPhases::Preview:
        return Range{Phase::Preview, Phase::Main};
    case EventPhases::PreviewMain:
        return Range{Phase::Preview, Phase::Recap};
    case EventPhases::Recap:
        return Range{Phase::Recap, Phase::After};
    case EventPhases::MainRecap:
        return Range{Phase::Main, Phase::After};
    }
    return std::nullopt;
}

EventSchedule::Range EventSchedule::RangeOf(Phase phase) {
    return {phase, Next(phase)};
}

// The times are listed in the order of Phase from Preview to After, because Boundary uses the
// phase as an index.
EventSchedule::EventSchedule(const Event& event)
    : boundaries{ToDateTime(event.previewStartTime.value()), ToDateTime(event.mainStartTime.value()),
                 ToDateTime(event.mainEndTime.value()), ToDateTime(event.recapEndTime.value())},
      repeatSeconds(event.repeatSeconds) {}

Instant EventSchedule::Boundary(Phase boundary) const {
    // Preview has index 0 and After 3. For Before the subtraction wraps to a huge index, and None
    // gives 4, so at() throws std::out_of_range for both.
    return boundaries.at(static_cast<std::size_t>(boundary) - static_cast<std::size_t>(Phase::Preview));
}

std::optional<EventSchedule::Occurrence> EventSchedule::OccurrenceAt(Instant time) const {
    const Instant start = Boundary(Phase::Preview);
    const seconds elapsed = std::chrono::duration_cast<seconds>(time - start);
    if (elapsed < seconds(0))
        return std::nullopt;

    // With a period of 100 seconds, 250 elapsed seconds are repetition 2 with a shift of 200, and
    // the position is 50 seconds after the first start. Without a period the repetition stays 0,
    // which also avoids a division by zero.
    const std::int64_t repetition = repeatSeconds < 1 ? 0 : elapsed.count() / repeatSeconds;
    const seconds shift(repetition * repeatSeconds);
    const Instant position = start + elapsed - shift;
    // The rest of the cycle, from the end of Recap to the next Preview, belongs to no occurrence.
    if (position >= Boundary(Phase::After))
        return std::nullopt;
    Phase phase = Phase::Recap;
    if (position < Boundary(Phase::Main))
        phase = Phase::Preview;
    else if (position < Boundary(Phase::Recap))
        phase = Phase::Main;
    return Occurrence{static_cast<std::int32_t>(repetition), shift, phase};
}

Instant EventSchedule::GetForwardTime(Instant time, Instant serverNow) const {
    if (repeatSeconds < 1 || serverNow < time)
        return time;
    const Ticks period = seconds(repeatSeconds);
    // Divides rounding up, by first adding one tick less than a period. With a period of 100
    // seconds and a server time 250 seconds after `time`, 3 periods are added. At exactly 200
    // seconds it is 2, which gives the server's time itself.
    const auto repetitions = (serverNow - time + period - Ticks(1)) / period;
    return time + repetitions * period;
}

Instant EventSchedule::NextPreviewStartTime(Instant serverNow) const {
    return NextPhaseStart(Phase::Preview, serverNow);
}

Instant EventSchedule::NextMainStartTime(Instant serverNow) const {
    return NextPhaseStart(Phase::Main, serverNow);
}

Instant EventSchedule::NextMainEndTime(Instant serverNow) const {
    return NextPhaseStart(Phase::Recap, serverNow);
}

Instant EventSchedule::NextRecapEndTime(Instant serverNow) const {
    return NextPhaseStart(Phase::After, serverNow);
}

Instant EventSchedule::NextPhaseStart(Phase boundary, Instant serverNow) const {
    // Boundary would throw for these phases.
    if (boundary < Phase::Preview || boundary > Phase::After)
        return MaxInstant;
    return GetForwardTime(Boundary(boundary), serverNow);
}

Phase EventSchedule::FindNextBoundary(Instant now, EventPhases phases, bool unionPhases, Instant serverNow) const {
    const auto range = RangeOf(phases);
    if (!range)
        return Phase::None;
    // The last boundary is included because it is the end of the set. Boundaries are tried in the
    // order of the cycle, not of their dates.
    for (Phase boundary = range->first; boundary <= range->last; boundary = Next(boundary)) {
        const bool isInner = boundary != range->first && boundary != range->last;
        if (!(isInner && unionPhases) && now < NextPhaseStart(boundary, serverNow))
            return boundary;
    }
    return Phase::None;
}

Instant EventSchedule::GetUnrepeatedNow(Instant target, std::int32_t repeat) const {
    if (repeatSeconds < 1)
        return target;
    // Keeps the fraction of the cycle and replaces the whole cycles by `repeat`. With a period of
    // 100 seconds, a target 250 seconds after the start moves to 50 for repeat 0 and to 150 for
    // repeat 1. A target 30 seconds before the start moves to 70, as the floor of -0.3 is -1.
    const double cycles = Seconds(target - Boundary(Phase::Preview)).count() / repeatSeconds;
    return Add(Boundary(Phase::Preview), Seconds((cycles - std::floor(cycles) + repeat) * repeatSeconds));
}

std::int32_t EventSchedule::GetRepeatWindow(Instant now) const {
    if (repeatSeconds < 1)
        return 0;
    // Rounding down, not toward zero, gives the cycle just before the first start the number -1
    // instead of 0.
    const double cycles = Seconds(now - Boundary(Phase::Preview)).count() / repeatSeconds;
    return static_cast<std::int32_t>(std::llround(std::floor(cycles)));
}

bool EventSchedule::InPhase(Phase phase, Instant now) const {
    // For a repeating event this lies in the first cycle, so the stored boundaries serve for any
    // repetition. For a single event it is `now` itself.
    const Instant unrepeatedNow = GetUnrepeatedNow(now, 0);
    switch (phase) {
    case Phase::Before:
        return now < Boundary(Phase::Preview);
    case Phase::Preview:
    case Phase::Main:
    case Phase::Recap:
        return Inside(unrepeatedNow, Boundary(phase), Boundary(Next(phase)));
    case Phase::After:
        if (repeatSeconds < 1)
            return now > Boundary(Phase::After);
        // In a repeating event, After is the gap until the next Preview.
        return Inside(unrepeatedNow, Boundary(Phase::After), Boundary(Phase::Preview) + seconds(repeatSeconds));
    case Phase::None:
        break;
    }
    return false;
}

Instant EventSchedule::GetAbsoluteStartTime(EventPhases phases) const {
    const auto range = RangeOf(phases);
    return range ? Boundary(range->first) : MinInstant;
}

Event SampleAtRepetition(const Event& event, std::int32_t repeatInstance) {
    const seconds shift(Product(repeatInstance, event.repeatSeconds));
    Event sample = event;
    sample.eventId = event.eventId + "(sample)";
    for (auto* time : {&sample.previewStartTime, &sample.mainStartTime, &sample.mainEndTime, &sample.recapEndTime})
        *time = FromDateTime(ToDateTime(time->value()) + shift);
    // The shift is now part of the times, so the period must go, or the copy would repeat from
    // there. Without a parent, no other event limits when the copy is under way.
    sample.repeatSeconds = 0;
    sample.parentEventId = "";
    return sample;
}

Event SampleEventAtRepetition(const Data& data, std::string_view eventId, std::int32_t repeatInstance) {
    if (const Event* event = data.events.Find(eventId))
        return SampleAtRepetition(*event, repeatInstance);
    throw Quarrow::Exception("no event " + std::string(eventId));
}

} // namespace VEXA::Config
