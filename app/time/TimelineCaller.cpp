/*
 * Keeps calls sorted by time, with an index to the next one to make. Adding only marks the list as
 * unsorted, and Run sorts it before the first call is made.
 */
#include "app/time/TimelineCaller.h"

#include "runtime/core/Random.h"

namespace Quarrow::Vexa {

void TimelineCaller::AddCall(float at, CallAction call) {
    if (running)
        return;
    // The sort will put this call among those already made, so the index moves along: at time 5
    // with one call made, adding one at 3 raises it from 1 to 2.
    if (time > 0 && at < time)
        ++callIndex;
    calls.push_back({at, std::move(call)});
    sort = true;
}

void TimelineCaller::AddCallWithInterval(int amount, float at, float every, float randomization,
                                         const CallAction& call) {
    for (int i = 0; i < amount; ++i)
        AddCall(float(i) * every + at + Random::Range(-randomization, randomization), call);
}

void TimelineCaller::Run() {
    if (std::exchange(running, true))
        return;
    if (std::exchange(sort, false))
        std::ranges::stable_sort(calls, {}, &CallElement::time);
    FireDueCalls();
}

void TimelineCaller::Update(float deltaTime) {
    if (!running)
        return;
    time += deltaTime;
    FireDueCalls();
}

void TimelineCaller::Reset() {
    Stop();
    time = 0;
    callIndex = 0;
}

void TimelineCaller::Clear() {
    Stop();
    calls.clear();
}

void TimelineCaller::FireDueCalls() {
    // The state is checked anew in each round, because a call may stop or clear the timeline.
    while (running && callIndex < calls.size() && calls[callIndex].time < time) {
        const CallElement due = calls[callIndex++]; // a copy: it may clear the list
        due.call(due.time);
    }
    if (running && callIndex >= calls.size()) {
        // Stopped before the event, so that a handler can run the timeline again.
        Stop();
        OnFinish(*this);
    }
}

} // namespace Quarrow::Vexa
