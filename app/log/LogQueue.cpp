/*
 * Collects entries in memory and writes them to the ring file in batches. Add touches only the
 * queue, while Flush empties it in one go and does the slow writing under ringMutex alone. Both
 * ProcessQueue and CopyTo go through Flush.
 */
#include "app/log/LogQueue.h"

#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

namespace {

// The 2 stands for the two line ends that RingFile::Write puts after each entry.
std::size_t BytesInRing(const std::string& entry) {
    return entry.size() + 2;
}

} // namespace

void LogQueue::Add(std::string entry) {
    const std::scoped_lock lock(queueMutex);
    queuedBytes += BytesInRing(entry);
    queue.push_back(std::move(entry));
    // The oldest entry goes only if those behind it still fill a whole ring. The newest one stays
    // whatever its size, because with a single entry left the difference is 0.
    for (; queuedBytes - BytesInRing(queue.front()) >= RingFile::maxFileSize; queue.pop_front())
        queuedBytes -= BytesInRing(queue.front());
    hasNewItems.notify_one();
}

void LogQueue::Flush() {
    try {
        const std::scoped_lock lock(ringMutex);
        ring.Write(TakeAll());
    } catch (const std::exception& failure) {
        Runtime::Log::Warning(std::string("The diagnostics log can't be written: ") + failure.what());
    }
}

void LogQueue::CopyTo(const std::filesystem::path& copyFilename, std::string_view header) {
    Flush();
    const std::scoped_lock lock(ringMutex);
    ring.CopyTo(copyFilename, header);
}

void LogQueue::ProcessQueue(std::stop_token stop) {
    std::unique_lock lock(queueMutex);
    while (!stop.stop_requested()) {
        hasNewItems.wait(lock, stop, [this] { return !held && !queue.empty(); });
        // TakeAll locks queueMutex itself, so keeping it locked during Flush would deadlock.
        lock.unlock();
        Flush();
        lock.lock();
        // The predicate is never true, so new entries don't shorten the pause, but a stop request
        // ends it at once.
        hasNewItems.wait_for(lock, stop, pauseBetweenBatches, [] { return false; });
    }
    lock.unlock();
    // Flush doesn't look at held, so entries that are still held back are written here too.
    Flush();
}

void LogQueue::SetHeld(bool value) {
    const std::scoped_lock lock(queueMutex);
    held = value;
    hasNewItems.notify_one();
}

bool LogQueue::IsHeld() const {
    const std::scoped_lock lock(queueMutex);
    return held;
}

std::vector<std::string> LogQueue::TakeAll() {
    const std::scoped_lock lock(queueMutex);
    std::vector<std::string> batch(std::move_iterator(queue.begin()), std::move_iterator(queue.end()));
    queue.clear();
    queuedBytes = 0;
    return batch;
}

} // namespace Quarrow::Vexa
