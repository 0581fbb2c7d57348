// Calls that are due at times on a timeline of their own, which its owner advances. All times are in seconds.
#pragma once

#include "app/Names.h"

#include <vector>

namespace Quarrow::Vexa {

/// A call may stop, clear or reset its timeline.
class TimelineCaller {
public:
    /// Gets the time at which it was due.
    using CallAction = std::function<void(float)>;

    /// After the last call.
    Event<TimelineCaller&> OnFinish;

    float Time() const { return time; }
    bool IsRunning() const { return running; }

    /// Ignored while it runs. A call in the past of a stopped timeline counts as made.
    void AddCall(float at, CallAction call);
    void AddCalls(int amount, float at, const CallAction& call) { AddCallWithInterval(amount, at, 0, 0, call); }
    /// Each call is moved by chance, by up to `randomization` either way.
    void AddCallWithInterval(int amount, float at, float every, float randomization, const CallAction& call);

    /// Goes on from where it stands. With no calls left it finishes at once.
    void Run();
    /// Makes the calls whose time has been passed: one at 0 takes a step that is more than nothing.
    void Update(float deltaTime);
    void Stop() { running = false; }
    /// Stops and rewinds, and keeps the calls.
    void Reset();
    /// Stops and drops the calls, and keeps its place.
    void Clear();

private:
    struct CallElement {
        float time;
        CallAction call;
    };

    void FireDueCalls();

    std::vector<CallElement> calls;
    std::size_t callIndex = 0;
    float time = 0;
    bool running = false, sort = false;
};

} // namespace Quarrow::Vexa
