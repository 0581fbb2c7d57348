// The entries on their way into a ring file. Here the threads of the diagnostics log meet: all calls are for any
// thread.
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

    /// Never waits for the disk. When more is queued than a ring holds, the oldest entries go.
    void Add(std::string entry);
    /// Writes what is queued. What the disk refuses is lost, with a warning.
    void Flush();
    /// Flushes, and copies while nobody writes. Throws when the copy fails.
    void CopyTo(const std::filesystem::path& copyFilename, std::string_view header);

    /// Flushes once a second at most. Asked to stop, it wakes at once and flushes a last time.
    void ProcessQueue(std::stop_token stop);
    /// While it is held, ProcessQueue lets the entries wait.
    void SetHeld(bool value);
    bool IsHeld() const;

private:
    static constexpr std::chrono::seconds pauseBetweenBatches{1};

    std::vector<std::string> TakeAll();

    std::mutex ringMutex; // taken before the other, so that batches are written in their order
    const RingFile ring;

    mutable std::mutex queueMutex;
    std::condition_variable_any hasNewItems;
    std::deque<std::string> queue;
    std::size_t queuedBytes = 0;
    bool held = false;
};

} // namespace Quarrow::Vexa
