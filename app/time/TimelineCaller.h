// Makes calls at set times on a timeline, which its owner advances. All times are in seconds.
#pragma once

#include "app/Names.h"

#include <vector>

namespace Quarrow::Vexa {

/// A call may stop, clear or reset its timeline.
class TimelineCaller {
public:
    /// The argument is the time at which the call was due.
    using CallAction = std::function<void(float)>;

    /// Raised after the last call.
    Event<TimelineCaller&> OnFinish;

    float Time() const { return time; }
    bool IsRunning() const { return running; }

    /// Does nothing while the timeline runs. On a stopped timeline, a call whose time has passed counts as made.
    void AddCall(float at, CallAction call);
    void AddCalls(int amount, float at, const CallAction& call) { AddCallWithInterval(amount, at, 0, 0, call); }
    /// Each call is moved by a random time, up to `randomization` earlier or later.
    void AddCallWithInterval(int amount, float at, float every, float randomization, const CallAction& call);

    /// Starts the timeline, or continues it where it was stopped. With no calls left it finishes at once.
    void Run();
    /// Advances the timeline and makes the calls whose time has passed. A call at 0 is made only after a step greater
    /// than 0.
    void Update(float deltaTime);
    void Stop() { running = false; }
    /// Stops the timeline and rewinds it. The calls stay.
    void Reset();
    /// Stops the timeline and drops its calls. The time stays.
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
