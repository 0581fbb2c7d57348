// The queue of entries that wait to be written to the diagnostics log's ring file. Any thread may call it.
#pragma once

#include "app/log/RingFile.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <stop_token>
#include <vector>

namespace Quarrow::Vexa {

class LogQueue {
public:
    explicit LogQueue(RingFile ring) : ring(std::move(ring)) {}

    /// Never waits for the disk. When more is queued than the ring file holds, the oldest entries are dropped.
    void Add(std::string entry);
    /// Writes the queued entries. If the disk fails, they are lost and a warning is logged.
    void Flush();
    /// Flushes, and copies the ring file while nobody writes to it. Throws when the copy fails.
    void CopyTo(const std::filesystem::path& copyFilename, std::string_view header);

    /// The loop of the writing thread. It flushes at most once a second, and a last time when it is asked to stop.
    void ProcessQueue(std::stop_token stop);
    /// While the queue is held, ProcessQueue leaves the entries in it.
    void SetHeld(bool value);
    bool IsHeld() const;

private:
    static constexpr std::chrono::seconds pauseBetweenBatches{1};

    std::vector<std::string> TakeAll();

    std::mutex ringMutex; // locked before queueMutex, so that batches are written in order
    const RingFile ring;

    mutable std::mutex queueMutex;
    std::condition_variable_any hasNewItems;
    std::deque<std::string> queue;
    std::size_t queuedBytes = 0;
    bool held = false;
};

} // namespace Quarrow::Vexa
