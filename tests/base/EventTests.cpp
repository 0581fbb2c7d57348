/*
 * Pins what Event does when its handlers change between raises, during one or from other threads.
 * Handlers write to a shared text or counter, which shows which of them ran and in what order. A
 * raise keeps to the list it started with, even for handlers removed meanwhile, but skips those
 * whose owner has ended.
 */
#include "base/Event.h"

#include <gtest/gtest.h>

#include <optional>
#include <stdexcept>
#include <thread>

namespace Quarrow {
namespace {

struct Listener : Trackable {
    std::string heard;
    void Hear(int value) { heard += std::to_string(value); }
};

TEST(Event, RunsHandlersInOrderOfSubscriptionAndDuplicatesTwice) {
    Event<int> event;
    Listener listener;
    event.Add(&listener, &Listener::Hear);
    const Subscription subscription = event.Add(&listener, [&](int) { listener.heard += "a"; });
    event.Add(&listener, &Listener::Hear);
    event(1);
    EXPECT_EQ(listener.heard, "1a1");

    event.Remove(&listener, &Listener::Hear); // the last equal registration
    event(2);
    EXPECT_EQ(listener.heard, "1a12a");

    event.Remove(subscription);
    // Removing the same subscription again does nothing.
    event.Remove(subscription);
    event(3);
    EXPECT_EQ(listener.heard, "1a12a3");

    event.Remove(&listener, &Listener::Hear);
    event.Remove(&listener, &Listener::Hear);
    EXPECT_TRUE(event.IsEmpty());
}

TEST(Event, KeepsTheListItStartedWith) {
    Event<> event;
    std::string heard;
    // Declared first because the handler below captures it by reference, before it has its value.
    Subscription second{};
    event.Add([&] {
        heard += "1";
        event.Remove(second);
        event.Add([&] { heard += "3"; });
    });
    second = event.Add([&] { heard += "2"; });
    event();
    EXPECT_EQ(heard, "12");
    event();
    // The second raise runs 1 and the 3 added during the first. The 3 that it adds itself has to
    // wait.
    EXPECT_EQ(heard, "1213");
    event.Clear();
    event();
    EXPECT_EQ(heard, "1213");
}

TEST(Event, EndsSubscriptionsWithTheirOwner) {
    Event<int> event;
    std::optional<Listener> owner(std::in_place);
    std::string heard;
    // Destroys the listener while two of its handlers are still to come, and running Hear then
    // would touch a dead object.
    event.Add([&](int) { owner.reset(); });
    event.Add(&*owner, &Listener::Hear);
    event.Add(&*owner, [&](int) { heard += "gone"; });
    event.Add([&](int) { heard += "here"; });
    event(1); // the owner ends in the middle of the raise
    EXPECT_EQ(heard, "here");
}

TEST(Event, LetsAnExceptionOutAndSkipsTheRest) {
    Event<> event;
    int calls = 0;
    event.Add([&] { ++calls; });
    event.Add([] { throw std::runtime_error("fault"); });
    event.Add([&] { ++calls; });
    EXPECT_THROW(event(), std::runtime_error);
    EXPECT_EQ(calls, 1);
}

TEST(Event, LetsGoOfWhatWasRemovedDuringARaiseWhenThatEnds) {
    Event<> event;
    const auto held = std::make_shared<int>();
    // The handler clears the list that holds it while it runs, so its captures must last until the
    // raise ends and be freed then.
    event.Add([&event, held] { event.Clear(); });
    event();
    EXPECT_EQ(held.use_count(), 1);
}

TEST(Event, LosesNoSubscriptionFromOtherThreads) {
    constexpr int threadCount = 4, each = 100;
    Event<> event;
    std::atomic<int> calls = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < threadCount; ++i)
        threads.emplace_back([&] {
            for (int j = 0; j < each; ++j) {
                event.Add([&] { ++calls; });
                event.Remove(event.Add([&] { ++calls; }));
            }
        });
    for (int i = 0; i < 100; ++i)
        event();
    for (std::thread& thread : threads)
        thread.join();
    // Raises during the adding count an unpredictable number of calls, so counting starts afresh
    // once the threads are done. Each thread leaves 100 handlers and removes 100, which makes 4 *
    // 100 = 400.
    calls = 0;
    event();
    EXPECT_EQ(calls, threadCount * each);
}

} // namespace
} // namespace Quarrow
