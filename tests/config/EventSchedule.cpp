/*
 * Pins the time arithmetic of EventSchedule on an event that happens once and on the same event
 * repeated every 5000 seconds. Repetition n of the latter starts at 1000 + 5000 n and fills 3000
 * seconds, which leaves a gap of 2000 before the next. The tests go from finding a repetition,
 * through the phases and boundaries within it, to cutting a single repetition out as an Event.
 */
#include "config/EventSchedule.h"

#include "base/Exception.h"
#include "config/DateTimes.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

using Quarrow::Instant;
using Phase = EventSchedule::Phase;
using std::chrono::seconds;

// Rounds to the nearest tick, since a number such as 4000.001 has no exact double and cutting it
// off could land one tick short.
Instant At(double time) {
    return Instant(std::chrono::round<Quarrow::Ticks>(std::chrono::duration<double>(time)));
}

/// Preview from 1000, Main from 2000, Recap from 3000 to 4000.
Event MakeEvent(std::int32_t repeatSeconds) {
    return Event("event", DateTimeUTC(1000), DateTimeUTC(2000), DateTimeUTC(3000), DateTimeUTC(4000), repeatSeconds,
                 "");
}

const EventSchedule once(MakeEvent(0));
const EventSchedule repeating(MakeEvent(5000));

TEST(EventSchedule, FindsTheNextOccurrenceAtOrAfterTheServersTime) {
    EXPECT_EQ(once.GetForwardTime(At(1000), At(99999)), At(1000));
    EXPECT_EQ(repeating.GetForwardTime(At(1000), At(500)), At(1000));
    // 1000 + 3 * 5000 = 16000 still counts as next at that very moment; one tick later the answer
    // moves on to 21000.
    EXPECT_EQ(repeating.GetForwardTime(At(1000), At(16000)), At(16000));
    EXPECT_EQ(repeating.GetForwardTime(At(1000), At(16000) + Quarrow::Ticks(1)), At(21000));

    // 12500 lies in the Main of repetition 2, from 12000 to 13000, so the next start belongs to
    // repetition 3 but the next end to the present one.
    const Instant now = At(12500);
    EXPECT_EQ(repeating.NextPreviewStartTime(now), At(16000));
    EXPECT_EQ(repeating.NextMainStartTime(now), At(17000));
    EXPECT_EQ(repeating.NextMainEndTime(now), At(13000));
    EXPECT_EQ(repeating.NextRecapEndTime(now), At(14000));
    for (const Phase none : {Phase::Before, Phase::None, Phase(9)})
        EXPECT_EQ(repeating.NextPhaseStart(none, now), Quarrow::MaxInstant);
}

TEST(EventSchedule, KnowsTheRepetitionOfAMoment) {
    EXPECT_EQ(once.GetRepeatWindow(At(99999)), 0);
    // Repetitions are counted by rounding down, so a moment before the first start gives -1 and
    // not 0.
    EXPECT_EQ(repeating.GetRepeatWindow(At(999)), -1);
    EXPECT_EQ(repeating.GetRepeatWindow(At(5999)), 0);
    EXPECT_EQ(repeating.GetRepeatWindow(At(6000)), 1);

    EXPECT_EQ(once.GetUnrepeatedNow(At(99999), 3), At(99999));
    EXPECT_EQ(repeating.GetUnrepeatedNow(At(12500), 0), At(2500));
    EXPECT_EQ(repeating.GetUnrepeatedNow(At(12500), 3), At(17500));
    // -5250 lies in repetition -2, so two periods are added: -5250 + 10000 = 4750.
    EXPECT_EQ(repeating.GetUnrepeatedNow(At(1000 - 1.25 * 5000), 0), At(1000 + 0.75 * 5000));
    EXPECT_EQ(repeating.GetUnrepeatedNow(At(2000.0006), 0), At(2000.001)) << "whole milliseconds";
    // The product of both numbers is far beyond what an Instant holds, and the result stops at the
    // maximum instead of wrapping.
    EXPECT_EQ(EventSchedule(MakeEvent(INT32_MAX)).GetUnrepeatedNow(At(0), INT32_MAX), Quarrow::MaxInstant);
}

TEST(EventSchedule, TellsThePhases) {
    struct Case {
        const EventSchedule& schedule;
        double now;
        std::vector<Phase> phases;
    };
    // At 4000 the single event is in no phase at all, while the repeating one is in After at
    // 14000. Before and After can hold together: 999 precedes the first start, yet taken into the
    // first period it is 5999, past the end at 4000. In the same way -3000 becomes 2000, which is
    // Main.
    const Case cases[] = {
        {once, 999, {Phase::Before}},
        {once, 1000, {Phase::Preview}},
        {once, 2000, {Phase::Main}},
        {once, 3000, {Phase::Recap}},
        {once, 4000, {}},
        {once, 4000.001, {Phase::After}},
        {repeating, 999, {Phase::Before, Phase::After}},
        {repeating, -3000, {Phase::Before, Phase::Main}},
        {repeating, 12500, {Phase::Main}},
        {repeating, 14000, {Phase::After}},
        {repeating, 16000, {Phase::Preview}},
    };
    for (const Case& test : cases) {
        std::vector<Phase> phases;
        for (const Phase phase : {Phase::Before, Phase::Preview, Phase::Main, Phase::Recap, Phase::After, Phase::None})
            if (test.schedule.InPhase(phase, At(test.now)))
                phases.push_back(phase);
        EXPECT_EQ(phases, test.phases) << test.now;
    }
}

TEST(EventSchedule, FindsTheNextBoundaryOfASet) {
    struct Case {
        EventPhases phases;
        bool unionPhases;
        std::vector<Phase> next; // at 500, 1500, 2500, 3500 and 4500
    };
    const Phase none = Phase::None;
    // With unionPhases the set is one stretch and just its outer edges count: PreviewMain at 1500
    // goes straight to Recap, where Main ends, rather than to Main. An end is named by the phase
    // that follows it, so Recap ends with After.
    const Case cases[] = {
        {EventPhases::PreviewMainRecap, false, {Phase::Preview, Phase::Main, Phase::Recap, Phase::After, none}},
        {EventPhases::PreviewMainRecap, true, {Phase::Preview, Phase::After, Phase::After, Phase::After, none}},
        {EventPhases::Main, false, {Phase::Main, Phase::Main, Phase::Recap, none, none}},
        {EventPhases::Preview, true, {Phase::Preview, Phase::Main, none, none, none}},
        {EventPhases::PreviewMain, false, {Phase::Preview, Phase::Main, Phase::Recap, none, none}},
        {EventPhases::PreviewMain, true, {Phase::Preview, Phase::Recap, Phase::Recap, none, none}},
        {EventPhases::Recap, true, {Phase::Recap, Phase::Recap, Phase::Recap, Phase::After, none}},
        {EventPhases::MainRecap, false, {Phase::Main, Phase::Main, Phase::Recap, Phase::After, none}},
        {EventPhases::MainRecap, true, {Phase::Main, Phase::Main, Phase::After, Phase::After, none}},
        {EventPhases(6), false, {none, none, none, none, none}},
    };
    for (const Case& test : cases)
        for (std::size_t i = 0; i < test.next.size(); ++i) {
            const Instant now = At(500 + 1000.0 * i);
            EXPECT_EQ(once.FindNextBoundary(now, test.phases, test.unionPhases, now), test.next[i])
                << NameOf(test.phases) << ' ' << test.unionPhases << ' ' << i;
        }

    EXPECT_EQ(repeating.FindNextBoundary(At(12500), EventPhases::Preview, false, At(12500)), Phase::Preview);
    // Exactly at a start that start no longer counts, so the next boundary is the end of Preview
    // at 17000.
    EXPECT_EQ(repeating.FindNextBoundary(At(16000), EventPhases::Preview, false, At(16000)), Phase::Main);
}

TEST(EventSchedule, KnowsWhenASetFirstStarts) {
    EXPECT_EQ(repeating.GetAbsoluteStartTime(EventPhases::PreviewMain), At(1000));
    EXPECT_EQ(repeating.GetAbsoluteStartTime(EventPhases::MainRecap), At(2000));
    EXPECT_EQ(repeating.GetAbsoluteStartTime(EventPhases::Recap), At(3000));
    EXPECT_EQ(repeating.GetAbsoluteStartTime(EventPhases(-1)), Quarrow::MinInstant);
}

TEST(EventSchedule, MakesAnEventOfOneRepetition) {
    Data data;
    data.events["weekly"] = MakeEvent(604800);
    data.events["weekly"].parentEventId = "parent";
    // 2 * 604800 = 1209600 is added to each date. The name comes from the eventId, not from the
    // key weekly, and the repetition and the parent are dropped.
    const Event sample = SampleEventAtRepetition(data, "weekly", 2);
    EXPECT_EQ(sample.ToString(), Event("event(sample)", DateTimeUTC(1210600), DateTimeUTC(1211600),
                                       DateTimeUTC(1212600), DateTimeUTC(1213600), 0, "")
                                     .ToString());
    // 4 * 2^30 is 2^32, which is 0 in 32 bits, so the dates don't move.
    EXPECT_EQ(SampleAtRepetition(MakeEvent(1 << 30), 4).mainStartTime->epochSeconds, 2000) << "a product of 32 bits";
    EXPECT_THROW(SampleEventAtRepetition(data, "daily", 2), Quarrow::Exception);
}

} // namespace
} // namespace VEXA::Config
