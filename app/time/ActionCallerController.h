// Calls an action a number of times, a delay apart. Requests take turns, each on a timeline that begins with its turn.
#pragma once

#include "app/pools/generic/ObjectPool.h"
#include "app/time/TimelineCaller.h"

#include <deque>
#include <memory>

namespace Quarrow::Vexa {

/// An action may make requests or tear it down, but not destroy it.
class ActionCallerController : public Trackable {
public:
    ActionCallerController();
    ActionCallerController(const ActionCallerController&) = delete;

    /// The action gets 0 to count - 1, in this order. Each call comes late by chance, by less than the offset.
    void CreateCaller(std::function<void(int)> action, int count, float delayBetweenCalls, float randomDelayOffset = 0);
    void Update(float deltaTime);
    /// Drops all calls that haven't been made.
    void TearDown();

private:
    using Caller = std::shared_ptr<TimelineCaller>;

    void OnCallerFinished(TimelineCaller& caller);
    void RunNext();

    Utils::ObjectPool<Caller> timeLineCallerPool;
    Caller currentActionCaller;
    std::deque<Caller> actionCallerQueue;
};

} // namespace Quarrow::Vexa
