// Calls an action several times, with a delay between the calls. When several calls to CreateCaller overlap, they run
// one after the other.
#pragma once

#include "app/pools/generic/ObjectPool.h"
#include "app/time/TimelineCaller.h"

#include <deque>
#include <memory>

namespace Quarrow::Vexa {

/// An action may call CreateCaller and TearDown, but must not destroy the controller.
class ActionCallerController : public Trackable {
public:
    ActionCallerController();
    ActionCallerController(const ActionCallerController&) = delete;

    /// Calls the action with 0 to count - 1, in this order. Each call is delayed by a random time of less than the
    /// offset.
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
