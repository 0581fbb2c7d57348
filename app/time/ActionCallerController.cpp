/*
 * Turns each request into a pooled timeline of calls and runs these timelines one at a time, in
 * the order of the requests. Update advances the current one. When that finishes, its event
 * returns it to the pool and starts the next in the queue.
 */
#include "app/time/ActionCallerController.h"

#include "runtime/core/Random.h"

namespace Quarrow::Vexa {

namespace {

constexpr int callersAtFirst = 3;

} // namespace

ActionCallerController::ActionCallerController()
    : timeLineCallerPool(
          [] { return std::make_shared<TimelineCaller>(); },
          [this](const Caller& caller) {
              caller->OnFinish.Remove(this, &ActionCallerController::OnCallerFinished);
              caller->Clear();
              caller->Reset();
          },
          [this](const Caller& caller) { caller->OnFinish.Add(this, &ActionCallerController::OnCallerFinished); }) {
    timeLineCallerPool.Fill(callersAtFirst);
}

void ActionCallerController::CreateCaller(std::function<void(int)> action, int count, float delayBetweenCalls,
                                          float randomDelayOffset) {
    const Caller caller = timeLineCallerPool.Get();
    float due = 0;
    for (int i = 0; i < count; ++i) {
        // A call is never due before the previous one, which keeps the indices in order: with a
        // delay of 0.1 and random draws of 0.4 and 0.1, the second call moves from 0.2 to 0.4.
        due = std::max(due, float(i) * delayBetweenCalls + Random::Range(0.0f, randomDelayOffset));
        caller->AddCall(due, [action, i](float) { action(i); });
    }
    actionCallerQueue.push_back(caller);
    if (!currentActionCaller)
        RunNext();
}

void ActionCallerController::Update(float deltaTime) {
    if (currentActionCaller)
        currentActionCaller->Update(deltaTime);
}

void ActionCallerController::TearDown() {
    currentActionCaller = nullptr;
    actionCallerQueue.clear();
    timeLineCallerPool.ReturnAll();
}

void ActionCallerController::OnCallerFinished(TimelineCaller&) {
    timeLineCallerPool.Push(std::exchange(currentActionCaller, nullptr));
    RunNext();
}

void ActionCallerController::RunNext() {
    if (actionCallerQueue.empty())
        return;
    // This must be set before Run, because a timeline without calls finishes inside Run, and
    // OnCallerFinished then hands back the current one.
    currentActionCaller = actionCallerQueue.front();
    actionCallerQueue.pop_front();
    currentActionCaller->Run();
}

} // namespace Quarrow::Vexa
