// What a match has to store. It runs beside the matches, one piece after the other, so that none waits for the disk.
#pragma once

#include "server/battle/BattleSettings.h"

#include <deque>

namespace Quarrow::Local {

/// Work that throws is tried again each second, and given up after half a minute. What is left at the end of the queue
/// runs then.
class DiskQueue {
public:
    explicit DiskQueue(const BattleSettings& settings) : settings(settings) {}
    DiskQueue(const DiskQueue&) = delete;
    ~DiskQueue();

    /// The work runs from the next Tick on.
    void Add(std::function<void()> work) { waiting.push_back(std::move(work)); }
    void Tick();

    bool IsEmpty() const { return waiting.empty(); }
    bool IsRunning() const { return running.valid(); }

private:
    void TakeResult();

    const BattleSettings& settings;
    std::deque<std::function<void()>> waiting; // the first one stays here until it has succeeded
    std::future<void> running;
    Ticks nextTry{};
    int failures = 0;
};

} // namespace Quarrow::Local
