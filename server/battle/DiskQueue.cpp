/*
 * Runs the queued work one piece at a time: Tick starts the first one, and a later Tick takes its
 * outcome. A failed piece stays in front, so those behind it wait and the order is kept.
 */
#include "server/battle/DiskQueue.h"

#include <iostream>

namespace Quarrow::Local {

namespace {
constexpr std::chrono::seconds retryPeriod{1};
constexpr int mostTries = 30;
} // namespace

DiskQueue::~DiskQueue() {
    while (!waiting.empty()) {
        failures = mostTries - 1; // so that each piece is tried once more
        // A piece that already runs is waited for instead of being started twice.
        if (!running.valid())
            running = std::async(std::launch::deferred, waiting.front());
        TakeResult();
    }
}

void DiskQueue::Tick() {
    // A deferred piece is never ready, but waits to be done here.
    if (running.valid() && running.wait_for(std::chrono::seconds(0)) != std::future_status::timeout)
        TakeResult();
    if (!running.valid() && !waiting.empty() && settings.elapsed() >= nextTry)
        running = std::async(settings.storing, waiting.front());
}

void DiskQueue::TakeResult() {
    try {
        // This rethrows what the work has thrown. The future is emptied before, so the next piece
        // can start either way.
        std::exchange(running, {}).get();
        failures = 0;
    } catch (const std::exception& error) {
        if (failures == 0)
            std::cerr << "Something of a match can't be stored yet: " << error.what() << "\n";
        nextTry = settings.elapsed() + retryPeriod;
        if (++failures < mostTries)
            return;
        std::cerr << "It is given up: " << error.what() << "\n";
        failures = 0;
    }
    waiting.pop_front();
}

} // namespace Quarrow::Local
