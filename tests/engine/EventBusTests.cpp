/*
 * Checks how the observables deliver events to handlers, what becomes of a handler that throws,
 * and what the metrics report counts. Most tests use Bus, which holds the key needed for raising
 * and collects in one string what its handlers heard, so both calls and their order can be
 * compared. One test runs a whole Game instead, to show that a failing handler does not stop an
 * engine step in safe mode. The options given at construction decide between keeping and passing
 * on exceptions, and whether handlers are timed.
 */
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <stdexcept>
#include <thread>

namespace Quarrow::Vexa::Engine {
namespace {

/// A bus, its key, and what its handlers heard.
class Bus {
    // Filled in by the constructor of the observables, so it must stay declared before them:
    // members are initialised in order of declaration, and a later one would be set back to null.
    const DravixEngineObservables::Key* key = nullptr;

public:
    DravixEngineObservables events;
    std::string heard;

    explicit Bus(DravixEngineOptions options = DravixEngineOptions::None) : events(key, options) {}

    const DravixEngineObservables::Key* Key() const { return key; }
    void Raise(std::int32_t step) { events.Raise(key, events.OnAdvanceStep, step); }

    Lines Exceptions() const {
        Lines messages;
        for (const CaughtException& exception : events.Exceptions())
            messages.push_back(exception.message);
        return messages;
    }

    /// Three handlers, the second of which fails.
    void AddFailingHandlers() {
        events.OnAdvanceStep.Add([this](std::int32_t step) { heard += "first" + std::to_string(step) + " "; });
        events.OnAdvanceStep.Add([](std::int32_t) { throw std::runtime_error("fault"); });
        events.OnAdvanceStep.Add([this](std::int32_t) { heard += "third "; });
    }
};

TEST(EventBus, RaisesForItsOwnKeyOnly) {
    const Bus other;
    for (const auto options : {DravixEngineOptions::None, DravixEngineOptions::SafeMode}) {
        Bus bus(options);
        bus.events.OnAdvanceStep.Add([&](std::int32_t step) { bus.heard += std::to_string(step); });
        // A wrong or null key is the caller's mistake, not a handler's: it throws even in safe
        // mode, reaches no handler and is not kept among the exceptions.
        EXPECT_THROW(bus.events.Raise(other.Key(), bus.events.OnAdvanceStep, 1), DravixEngineException);
        EXPECT_THROW(bus.events.Raise(nullptr, bus.events.OnAdvanceStep, 1), DravixEngineException);
        bus.Raise(2);
        EXPECT_EQ(bus.heard, "2");
        EXPECT_TRUE(bus.Exceptions().empty());
    }
}

TEST(EventBus, KeepsExceptionsInSafeMode) {
    Bus bus(DravixEngineOptions::SafeMode);
    bus.AddFailingHandlers();
    bus.Raise(1);
    // The failure ends this raise, so the third handler is not called, even in safe mode.
    EXPECT_EQ(bus.heard, "first1 ");
    EXPECT_EQ(bus.Exceptions(), (Lines{"fault"}));

    bus.events.OnCaptureException.Add([&](const CaughtException& exception) {
        bus.heard += "captured " + exception.message + " ";
        throw std::runtime_error("fault in capture");
    });
    // Not reached, because the capture handler before it throws. That second fault is kept but not
    // captured again, which would otherwise go round without end.
    bus.events.OnCaptureException.Add([&](const CaughtException&) { bus.heard += "never "; });
    bus.Raise(2);
    EXPECT_EQ(bus.heard, "first1 first2 captured fault ");
    EXPECT_EQ(bus.Exceptions(), (Lines{"fault", "fault", "fault in capture"}));
}

TEST(EventBus, LetsExceptionsOutWithoutSafeMode) {
    Bus bus;
    bus.AddFailingHandlers();
    // The exception passes through Raise to the caller, and nothing is kept.
    EXPECT_THROW(bus.Raise(1), std::runtime_error);
    EXPECT_EQ(bus.heard, "first1 ");
    EXPECT_TRUE(bus.Exceptions().empty());
}

TEST(EventBus, IsolatesTheEngineInSafeModeOnly) {
    const auto fail = [](Tetromino&) { throw std::runtime_error("fault"); };
    Game safe(DravixData::CreateDefault(), 42, DravixEngineOptions::SafeMode);
    safe.engine.Observables().OnSpawnTetromino.Add(fail);
    safe.Advance(1);
    // The step runs on to its last event although a handler failed in the middle of it.
    EXPECT_EQ(safe.TakeEvents().back(), "1 OnEndProcessing");
    EXPECT_EQ(safe.engine.Observables().Exceptions().size(), 1u);

    Game open(DravixData::CreateDefault(), 42, DravixEngineOptions::None);
    open.engine.Observables().OnSpawnTetromino.Add(fail);
    EXPECT_THROW(open.Advance(1), std::runtime_error);
}

TEST(EventBus, CountsCallsThatNobodyHears) {
    Bus bus;
    // The extremes start at the limits of a 32-bit integer and stay there until a call is timed.
    // The average is NaN while there are no calls to divide by, and 0.00 after one untimed call.
    EXPECT_EQ(bus.events.GetMetricsReport(), "[Metrics]\nCalls:\n- Total:0 (empty:0)\n- MinTime (ms): 2147483647.00\n"
                                             "- MaxTime (ms): -2147483648.00\n- AverageTime (ms): NaN");
    bus.Raise(1);
    bus.events.OnAdvanceStep.Add([](std::int32_t) {});
    bus.Raise(2); // heard, but not timed
    EXPECT_EQ(bus.events.GetMetricsReport(), "[Metrics]\nCalls:\n- Total:1 (empty:1)\n- MinTime (ms): 2147483647.00\n"
                                             "- MaxTime (ms): -2147483648.00\n- AverageTime (ms): 0.00");
}

TEST(EventBus, TimesItsHandlersWithMetrics) {
    // Safe mode is needed as well, or the throwing handler would end the test at its first raise.
    Bus bus(DravixEngineOptions::UseMetrics | DravixEngineOptions::SafeMode);
    bus.Raise(0);
    bus.events.OnAdvanceStep.Add([](std::int32_t step) {
        std::this_thread::sleep_for(std::chrono::milliseconds(step));
        throw std::runtime_error("a fault is timed too");
    });
    bus.Raise(4);
    bus.Raise(20);

    int total = 0, empty = 0;
    double shortest = 0, longest = 0, average = 0;
    // A space in the format matches any white space, so the line breaks of the report need no
    // mention.
    ASSERT_EQ(std::sscanf(bus.events.GetMetricsReport().c_str(),
                          "[Metrics] Calls: - Total:%d (empty:%d) - MinTime (ms): %lf - MaxTime (ms): %lf "
                          "- AverageTime (ms): %lf",
                          &total, &empty, &shortest, &longest, &average),
              5);
    EXPECT_EQ(total, 3);
    EXPECT_EQ(empty, 1);
    // Sleeping takes at least the time asked for and often longer, so only lower bounds are sure.
    EXPECT_GE(shortest, 4);
    EXPECT_GE(longest, 20);
    // With exact sleeps this would be (4 + 20) / 3 = 8 ms. The tolerance covers the rounding of
    // all three figures to two decimals.
    EXPECT_NEAR(average, (shortest + longest) / 3, 0.01) << "calls that nobody heard count too";
}

} // namespace
} // namespace Quarrow::Vexa::Engine
