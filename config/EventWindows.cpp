/*
 * Turns the arithmetic of EventSchedule into windows with real dates, for events looked up by id.
 * A lookup at a given time finds the occurrence, checks its phase against the asked set and then
 * the chain of parents, and moves the boundaries by the occurrence's shift. The forward searches
 * instead compare upcoming boundaries of the events and keep the earliest, without looking at
 * parents. Searches pass over ids that the configuration lacks, but SwitchPhase throws for them.
 * MinInstant and MaxInstant serve both as open ends and as marks for no result.
 */
#include "config/EventWindows.h"

#include "config/DateTimes.h"
#include "config/EventSchedule.h"

#include <algorithm>
#include <cstdio>

namespace VEXA::Config {

using Quarrow::Instant;
using Quarrow::MaxInstant;
using Quarrow::MinInstant;
using Phase = EventSchedule::Phase;
using std::chrono::seconds;

namespace {

// The two enumerations number their phases differently, so a cast wouldn't do. Before, After and
// None all become NonEvent.
EventPhase ToEventPhase(Phase phase) {
    switch (phase) {
    case Phase::Preview:
        return EventPhase::Preview;
    case Phase::Main:
        return EventPhase::Main;
    case Phase::Recap:
        return EventPhase::Recap;
    default:
        return EventPhase::NonEvent;
    }
}

// NonEvent and unlisted numbers become None, for which NextPhaseStart returns MaxInstant and
// SwitchPhase does nothing.
Phase ToPhase(EventPhase phase) {
    switch (phase) {
    case EventPhase::Preview:
        return Phase::Preview;
    case EventPhase::Main:
        return Phase::Main;
    case EventPhase::Recap:
        return Phase::Recap;
    default:
        return Phase::None;
    }
}

/// Whether all events above this one are under way. In a circle of events, none ever is.
bool AreParentsUnderWay(const Data& data, const Event& event, Instant time) {
    // The event itself isn't tested. Any phase of a parent counts, even Preview or Recap, and a
    // parent that the configuration lacks counts as not under way.
    const Event* current = &event;
    for (std::size_t height = 0; !current->parentEventId.empty(); ++height) {
        current = data.events.Find(current->parentEventId);
        // Among n events, a chain without a circle has at most n - 1 parents, so the height
        // reaches n only by going around.
        const bool isCircle = height == data.events.size();
        if (!current || isCircle || !EventSchedule(*current).OccurrenceAt(time))
            return false;
    }
    return true;
}

std::string DateText(Instant time) {
    // Rounding down keeps the clock from being negative before 1970: half a second before it gives
    // 1969-12-31 23:59:59.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(std::chrono::floor<seconds>(time - day));
    char text[32];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u %02d:%02d:%02d", int(date.year()), unsigned(date.month()),
                  unsigned(date.day()), int(clock.hours().count()), int(clock.minutes().count()),
                  int(clock.seconds().count()));
    return text;
}

} // namespace

bool EventInfo::MatchesOtherEvent(const EventInfo& other) const {
    return startTime == other.startTime && endTime == other.endTime && phase == other.phase
           && repeatCount == other.repeatCount;
}

void EventInfo::SwitchPhase(const Data& data, EventPhase other) {
    // These tests come before the lookup, so a window of no event returns here instead of
    // throwing. A window already in the phase is left as it is, even if it spans several phases.
    if (phase == EventPhase::NonEvent || other == phase || ToPhase(other) == Phase::None)
        return;
    // The sample's times already include the shift of the repetition, so its boundaries are used
    // directly.
    const EventSchedule repetition(SampleEventAtRepetition(data, eventId, repeatCount));
    const auto [start, end] = EventSchedule::RangeOf(ToPhase(other));
    phase = other;
    startTime = repetition.Boundary(start);
    endTime = repetition.Boundary(end);
}

std::string EventInfo::ToString() const {
    return "eventId:" + eventId + "\nstartTime:" + DateText(startTime) + "\nendTime:" + DateText(endTime)
           + "\neventId:" + eventId + "\nrepeatCount:" + std::to_string(repeatCount);
}

std::optional<EventInfo> GetConfigEventInfo(const Data& data, Instant time, std::span<const std::string> eventIds,
                                            EventPhases phases, bool unionPhases, std::optional<Instant> parentsTime) {
    if (eventIds.empty())
        return EventInfo();
    // The order of the ids decides, not the dates: the first event with a window wins.
    for (const std::string& eventId : eventIds)
        if (auto window = GetConfigEventInfo(data, time, eventId, phases, unionPhases, parentsTime))
            return window;
    return std::nullopt;
}

std::optional<EventInfo> GetConfigEventInfo(const Data& data, Instant time, std::string_view eventId,
                                            EventPhases phases, bool unionPhases, std::optional<Instant> parentsTime) {
    const Event* event = data.events.Find(eventId);
    if (!event)
        return std::nullopt;
    const EventSchedule schedule(*event);
    const auto asked = EventSchedule::RangeOf(phases);
    const auto occurrence = schedule.OccurrenceAt(time);
    if (!asked || !occurrence || !asked->Contains(occurrence->phase)
        || !AreParentsUnderWay(data, *event, parentsTime.value_or(time)))
        return std::nullopt;

    // Take PreviewMain during Main in the third repetition of a daily event. The joint window runs
    // from the start of Preview to the end of Main, both moved by two days, while the phase is
    // still Main and the repeatCount 2.
    const auto [start, end] = unionPhases ? *asked : EventSchedule::RangeOf(occurrence->phase);
    return EventInfo{ToEventPhase(occurrence->phase), schedule.Boundary(start) + occurrence->shift,
                     schedule.Boundary(end) + occurrence->shift, event->eventId, occurrence->repetition};
}

EventInfo FindForwardEventInfo(const Data& data, Instant serverNow, std::span<const std::string> eventIds,
                               EventPhase phase) {
    const Event* next = nullptr;
    Instant nextStart = MaxInstant;
    for (const std::string& eventId : eventIds) {
        const Event* event = data.events.Find(eventId);
        if (!event)
            continue;
        const Instant start = EventSchedule(*event).NextPhaseStart(ToPhase(phase), serverNow);
        // NextPhaseStart may also return the server's time or a past one, and neither counts as
        // next. On a tie the earlier id wins, and MaxInstant is never taken.
        if (start > serverNow && start < nextStart) {
            next = event;
            nextStart = start;
        }
    }
    if (!next)
        return {};

    const EventSchedule schedule(*next);
    // Turns the date back into a repetition. With a period of 100 seconds and Main 20 seconds
    // after Preview, a start at 320 is in repetition 3, and the shift of 300 leads from 20 to 320
    // again.
    const std::int32_t repetition = schedule.GetRepeatWindow(nextStart);
    const seconds shift(std::int64_t(repetition) * next->repeatSeconds);
    const auto [start, end] = EventSchedule::RangeOf(ToPhase(phase));
    return {phase, schedule.Boundary(start) + shift, schedule.Boundary(end) + shift, next->eventId, repetition};
}

Instant FindForwardEventDate(const Data& data, Instant serverNow, std::span<const std::string> eventIds,
                             EventPhases phases, bool unionPhases) {
    if (eventIds.empty())
        return MaxInstant;
    Instant next = MaxInstant;
    for (const std::string& eventId : eventIds) {
        const Event* event = data.events.Find(eventId);
        if (!event)
            continue;
        const EventSchedule schedule(*event);
        const Phase boundary = schedule.FindNextBoundary(serverNow, phases, unionPhases, serverNow);
        // When no boundary was found, this is MaxInstant and leaves the minimum unchanged.
        const Instant date = schedule.NextPhaseStart(boundary, serverNow);
        if (date > serverNow)
            next = std::min(next, date);
    }
    return next == MaxInstant ? MinInstant : next;
}

EventInfo EventInfoWithRanges(const std::optional<DateTimeUTC>& start, const std::optional<DateTimeUTC>& end,
                              Instant serverNow) {
    EventInfo window;
    if (!start || !end) {
        // The start is MinInstant by default, so the window contains no later time. With the
        // default end it would always be open.
        window.endTime = MinInstant;
        return window;
    }
    window.startTime = ToDateTime(*start);
    window.endTime = ToDateTime(*end);
    // The start itself is still Preview and the end still Main, unlike in EventSchedule, where a
    // phase includes its start but not its end.
    if (serverNow <= window.startTime)
        window.phase = EventPhase::Preview;
    else
        window.phase = serverNow <= window.endTime ? EventPhase::Main : EventPhase::Recap;
    return window;
}

Instant GetEarliestStartTime(const Data& data, std::span<const std::string> eventIds, EventPhases phases) {
    Instant earliest = MaxInstant;
    // For an invalid set of phases, any event that is found gives MinInstant, which then is the
    // result.
    for (const std::string& eventId : eventIds)
        if (const Event* event = data.events.Find(eventId))
            earliest = std::min(earliest, EventSchedule(*event).GetAbsoluteStartTime(phases));
    return earliest;
}

} // namespace VEXA::Config
