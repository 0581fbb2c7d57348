/*
 * Checks how a moment and the names of events become a window: the one that is open, the next to
 * start, or the earliest start of all. The fixture gives each test a fresh Data with three events,
 * and a test may Add more, such as chains of parents. Names that the Data lacks are passed over.
 * When nothing fits, the answer is an empty optional, a default EventInfo or an extreme Instant,
 * depending on the function asked.
 */
#include "config/EventWindows.h"

#include "config/DateTimes.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

using Quarrow::Instant;
using Ids = std::vector<std::string>;

Instant AtMs(std::int64_t milliseconds) {
    return Instant(std::chrono::milliseconds(milliseconds));
}

Instant Day(double day) {
    return Instant(std::chrono::seconds(std::int64_t(day * 86400)));
}

// Preview, Main and Recap each last length seconds, so weekly has its Main on day 1, its Recap on
// day 2 and is over at day 3.
Event MakeEvent(std::string id, std::int64_t start, std::int64_t length, std::int32_t repeatSeconds,
                std::string parent = "") {
    return Event(id, DateTimeUTC(start), DateTimeUTC(start + length), DateTimeUTC(start + 2 * length),
                 DateTimeUTC(start + 3 * length), repeatSeconds, parent);
}

struct EventWindows : testing::Test {
    EventWindows() {
        Add(MakeEvent("once", 1000, 1000, 0));
        Add(MakeEvent("often", 1000, 1000, 5000));
        Add(MakeEvent("weekly", 0, 86400, 7 * 86400));
    }
    void Add(const Event& event) { data.events[event.eventId] = event; }

    Data data;
};

TEST_F(EventWindows, AreThoseOfThePresentPhaseOrOfAllThatAreAskedFor) {
    struct Case {
        const char* event;
        std::int64_t time; // in milliseconds
        EventPhases phases;
        bool unionPhases;
        EventPhase phase; // NonEvent: no window
        std::int64_t start = 0, end = 0;
        std::int32_t repeatCount = 0;
    };
    constexpr auto All = EventPhases::PreviewMainRecap;
    // Half a second before its start at 1000 Preview already counts, but a full second before it
    // doesn't; at 4000 Recap is over. With unionPhases the window spans the whole set, such as
    // 11000 to 13000 for PreviewMain, while its phase is still the one under way. A moment outside
    // the set has no window.
    const Case cases[] = {
        {"once", 998000, All, false, EventPhase::NonEvent},
        {"once", 999000, All, false, EventPhase::NonEvent},
        {"once", 999500, All, false, EventPhase::Preview, 1000, 2000},
        {"once", 1500000, All, false, EventPhase::Preview, 1000, 2000},
        {"once", 2000000, All, false, EventPhase::Main, 2000, 3000},
        {"once", 3999000, All, false, EventPhase::Recap, 3000, 4000},
        {"once", 4000000, All, false, EventPhase::NonEvent},
        {"often", 12500000, All, false, EventPhase::Main, 12000, 13000, 2},
        {"often", 14500000, All, false, EventPhase::NonEvent},
        {"once", 1500000, EventPhases::MainRecap, true, EventPhase::NonEvent},
        {"once", 2500000, EventPhases::MainRecap, true, EventPhase::Main, 2000, 4000},
        {"often", 12500000, EventPhases::PreviewMain, true, EventPhase::Main, 11000, 13000, 2},
        {"often", 12500000, EventPhases::Recap, false, EventPhase::NonEvent},
        {"once", 1500000, EventPhases(6), true, EventPhase::NonEvent},
        {"unknown", 1500000, All, false, EventPhase::NonEvent},
    };
    for (const Case& test : cases) {
        const auto window =
            GetConfigEventInfo(data, AtMs(test.time), std::string_view(test.event), test.phases, test.unionPhases);
        ASSERT_EQ(window.has_value(), test.phase != EventPhase::NonEvent) << test.event << ' ' << test.time;
        if (!window)
            continue;
        const EventInfo expected{test.phase, AtMs(test.start * 1000), AtMs(test.end * 1000), test.event,
                                 test.repeatCount};
        // MatchesOtherEvent pays no heed to eventId, as the comparisons with an empty name further
        // down show, so the texts are compared too.
        EXPECT_EQ(window->ToString(), expected.ToString());
        EXPECT_TRUE(window->MatchesOtherEvent(expected)) << test.event << ' ' << test.time;
    }
}

TEST_F(EventWindows, ComeFromTheFirstEventThatIsUnderWay) {
    const auto find = [&](const Ids& ids) {
        return GetConfigEventInfo(data, AtMs(12500000), ids, EventPhases::PreviewMainRecap, false);
    };
    // At 12500 seconds once is over, often is in its third Main and weekly in its first Preview,
    // so the order of the names decides.
    EXPECT_EQ(find({"unknown", "once", "often", "weekly"})->eventId, "often");
    EXPECT_EQ(find({"weekly", "often"})->eventId, "weekly");
    EXPECT_FALSE(find({"unknown", "once"}));

    // No names means no restriction: the window equals a default EventInfo and holds even the
    // extreme Instants.
    const EventInfo always = find({}).value();
    EXPECT_TRUE(always.MatchesOtherEvent(EventInfo()));
    EXPECT_TRUE(always.InTimeBoundary(Quarrow::MinInstant) && always.InTimeBoundary(Quarrow::MaxInstant));
}

TEST_F(EventWindows, NeedAllParentsToBeUnderWay) {
    // At 12500 the chain of grandchild, child and often is open throughout; at 14500 often is in
    // its gap from 14000 to 16000, which closes those below it. hen and egg are each other's
    // parent, and chick leads into that circle without being part of it, so a walk that watches
    // for its starting point alone would not end.
    Add(MakeEvent("child", 0, 10000, 0, "often"));
    Add(MakeEvent("grandchild", 0, 10000, 0, "child"));
    Add(MakeEvent("orphan", 0, 10000, 0, "unknown"));
    Add(MakeEvent("hen", 0, 10000, 0, "egg"));
    Add(MakeEvent("egg", 0, 10000, 0, "hen"));
    Add(MakeEvent("chick", 0, 10000, 0, "hen"));
    const auto isOpen = [&](std::string_view event, std::int64_t time) {
        return GetConfigEventInfo(data, AtMs(time * 1000), event, EventPhases::PreviewMainRecap, false).has_value();
    };
    EXPECT_TRUE(isOpen("grandchild", 12500));
    EXPECT_FALSE(isOpen("grandchild", 14500));
    EXPECT_FALSE(isOpen("orphan", 12500));
    EXPECT_FALSE(isOpen("hen", 12500));
    EXPECT_FALSE(isOpen("chick", 12500));
}

TEST_F(EventWindows, FindTheNextStartOfAPhase) {
    // Day 15.5 is in the middle of weekly's Main of repetition 2, so the next one starts a week
    // after day 15, in repetition 3.
    const Instant now = Day(15.5);
    const EventInfo next = FindForwardEventInfo(data, now, Ids{"unknown", "once", "weekly"}, EventPhase::Main);
    EXPECT_TRUE(next.MatchesOtherEvent({EventPhase::Main, Day(22), Day(23), "", 3})) << next.ToString();
    EXPECT_EQ(next.eventId, "weekly");

    // often starts a Recap every 5000 seconds, well before weekly's, which is half a day away. The
    // nearest start wins here, not the first name.
    EXPECT_EQ(FindForwardEventInfo(data, now, Ids{"weekly", "often"}, EventPhase::Recap).eventId, "often");
    for (const EventInfo& none : {FindForwardEventInfo(data, now, Ids{"once"}, EventPhase::Main),
                                  FindForwardEventInfo(data, now, Ids{"weekly"}, EventPhase::NonEvent),
                                  FindForwardEventInfo(data, now, Ids{}, EventPhase::Main)})
        EXPECT_TRUE(none.MatchesOtherEvent(EventInfo()));
}

TEST_F(EventWindows, FindTheNextBoundary) {
    const auto find = [&](const Ids& ids, EventPhases phases, Instant now) {
        return FindForwardEventDate(data, now, ids, phases, false);
    };
    // Starts are what counts here: the present Main ends on day 16, yet the answer is day 22.
    EXPECT_EQ(find({"weekly"}, EventPhases::Main, Day(15.5)), Day(22));
    EXPECT_EQ(find({"weekly", "once", "often"}, EventPhases::Main, AtMs(0)), AtMs(2000000));
    // Names with nothing left to come give MinInstant, but an empty list gives MaxInstant, so a
    // caller has to tell the two apart.
    EXPECT_EQ(find({"unknown", "once"}, EventPhases::PreviewMainRecap, AtMs(4000000)), Quarrow::MinInstant);
    EXPECT_EQ(find({}, EventPhases::Main, AtMs(0)), Quarrow::MaxInstant);
}

TEST_F(EventWindows, FindTheEarliestStart) {
    EXPECT_EQ(GetEarliestStartTime(data, Ids{"weekly", "unknown", "once"}, EventPhases::Main), AtMs(2000000));
    EXPECT_EQ(GetEarliestStartTime(data, Ids{"unknown"}, EventPhases::Main), Quarrow::MaxInstant);
}

TEST_F(EventWindows, CanBeMadeFromAnyTwoDates) {
    const auto phaseAt = [](std::int64_t time) {
        // The edges lie differently than in an event's schedule: the start still counts as Preview
        // and the end still as Main.
        return EventInfoWithRanges(DateTimeUTC(10), DateTimeUTC(20), AtMs(time * 1000)).phase;
    };
    EXPECT_EQ(phaseAt(10), EventPhase::Preview);
    EXPECT_EQ(phaseAt(11), EventPhase::Main);
    EXPECT_EQ(phaseAt(20), EventPhase::Main);
    EXPECT_EQ(phaseAt(21), EventPhase::Recap);

    const EventInfo none = EventInfoWithRanges(DateTimeUTC(10), std::nullopt, AtMs(0));
    EXPECT_TRUE(none.MatchesOtherEvent({EventPhase::NonEvent, Quarrow::MinInstant, Quarrow::MinInstant, "", 0}));
}

TEST_F(EventWindows, SwitchToAnotherPhaseOfTheirRepetition) {
    // A joined window of Main and Recap, from day 15 to 17. Switching to Preview or Recap gives
    // that phase of repetition 2 alone, while asking for Main, which it has already, or for
    // NonEvent leaves it as it is.
    const EventInfo both{EventPhase::Main, Day(15), Day(17), "weekly", 2};
    const std::pair<EventPhase, EventInfo> cases[] = {
        {EventPhase::Preview, {EventPhase::Preview, Day(14), Day(15), "", 2}},
        {EventPhase::Recap, {EventPhase::Recap, Day(16), Day(17), "", 2}},
        {EventPhase::Main, both},
        {EventPhase::NonEvent, both}};
    for (const auto& [phase, expected] : cases) {
        EventInfo window = both;
        window.SwitchPhase(data, phase);
        EXPECT_TRUE(window.MatchesOtherEvent(expected)) << window.ToString();
    }
    EventInfo none;
    none.SwitchPhase(data, EventPhase::Main);
    EXPECT_TRUE(none.MatchesOtherEvent({}));
}

} // namespace
} // namespace VEXA::Config
