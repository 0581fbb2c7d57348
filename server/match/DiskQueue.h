// What a match has to store. It runs beside the matches, one piece after the other, so that none waits for the disk.
#pragma once

#include "server/match/MatchSettings.h"

#include <deque>

namespace Quarrow::Local {

/// Work that throws is tried again each second, and given up after half a minute. From then on each piece has one try,
/// until one succeeds. What is left at the end of the queue runs then.
class DiskQueue {
public:
    explicit DiskQueue(const MatchSettings& settings) : settings(settings) {}
    DiskQueue(const DiskQueue&) = delete;
    ~DiskQueue();

    /// The work runs from the next Tick on, which also calls `onEnd` and tells whether the work has succeeded. Nobody
    /// is told at the end of the queue.
    void Add(std::function<void()> work, std::function<void(bool)> onEnd = [](bool) {}) {
        waiting.push_back({std::move(work), std::move(onEnd)});
    }
    void Tick();

    bool IsEmpty() const { return waiting.empty(); }
    bool IsRunning() const { return running.valid(); }

private:
    struct Piece {
        std::function<void()> work;
        std::function<void(bool)> onEnd;
    };

    /// Waits for the work that runs. Returns whether it has succeeded, or nothing if it is to be tried again.
    std::optional<bool> TakeResult();

    const MatchSettings& settings;
    std::deque<Piece> waiting; // the first one stays here until it has succeeded
    std::future<void> running;
    Ticks nextTry{};
    int failures = 0;
};

} // namespace Quarrow::Local
