/*
 * Runs pieces of storing work one at a time, in the order they were added. Tick starts the front
 * piece, looks whether it has ended, and lets TakeResult turn the future into done, try again or
 * given up. The destructor works off the rest by the same steps, but blocks until each piece is
 * done and calls no onEnd.
 */
#include "server/match/DiskQueue.h"

#include <iostream>

namespace Quarrow::Local {

namespace {
constexpr std::chrono::seconds retryPeriod{1};
constexpr int mostTries = 30;
} // namespace

DiskQueue::~DiskQueue() {
    for (; !waiting.empty(); waiting.pop_front()) {
        failures = mostTries; // there is no later try
        if (!running.valid())
            running = std::async(std::launch::deferred, waiting.front().work);
        TakeResult();
    }
}

void DiskQueue::Tick() {
    if (!running.valid() && !waiting.empty() && settings.elapsed() >= nextTry)
        running = std::async(settings.storing, waiting.front().work);
    // A deferred piece is never ready, but waits to be done here.
    if (running.valid() && running.wait_for(std::chrono::seconds(0)) != std::future_status::timeout)
        if (const std::optional<bool> isStored = TakeResult()) {
            // It is taken out before onEnd is called, so that onEnd may add pieces or ask IsEmpty.
            const Piece ended = std::move(waiting.front());
            waiting.pop_front();
            ended.onEnd(*isStored);
        }
}

std::optional<bool> DiskQueue::TakeResult() {
    try {
        std::exchange(running, {}).get();
        failures = 0;
        return true;
    } catch (const std::exception& error) {
        if (failures == 0)
            std::cerr << "Something of a match can't be stored yet: " << error.what() << "\n";
        nextTry = settings.elapsed() + retryPeriod;
        if (++failures < mostTries)
            return std::nullopt;
        std::cerr << "It is given up: " << error.what() << "\n";
        return false;
    }
}

} // namespace Quarrow::Local
