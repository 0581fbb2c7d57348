/*
 * Hands work to background threads and brings the finished tasks back to the main thread.
 * Jobs::Add puts a task into one of two crews, whose threads perform it and then move it to a list
 * of finished ones. BeginFrame calls Publish, which takes that list and marks its tasks as done.
 */
#include "runtime/device/Jobs.h"

#include "runtime/core/Log.h"

#include <condition_variable>
#include <deque>
#include <thread>

namespace Quarrow::Runtime {

void Task::Check() const {
    if (!done)
        throw Exception("The job isn't done yet");
    if (failure)
        std::rethrow_exception(failure);
}

/// Threads that take tasks from one queue. They are started as they are needed.
class Jobs::Crew {
public:
    explicit Crew(std::size_t mostThreads) : mostThreads(mostThreads) {}

    ~Crew() {
        // Destroying a thread asks it to stop and joins it, and Work empties the queue first. So
        // every task is finished before the last Publish.
        threads.clear();
        Publish();
    }

    void Add(std::shared_ptr<Task> task) {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(task));
        // Running tasks count too, so a new thread starts only if the others are taken: a lone
        // task with one idle thread gives 1 > 1, a second one gives 2 > 1.
        if (++unfinished > threads.size() && threads.size() < mostThreads)
            threads.emplace_back([this](std::stop_token stop) { Work(stop); });
        added.notify_one();
    }

    bool IsIdle() const {
        const std::lock_guard lock(mutex);
        return unfinished == 0;
    }

    void Publish() {
        for (const std::shared_ptr<Task>& task : TakeFinished()) {
            task->done = true;
            // A count of 1 means that only this list holds the task, so no Job can ask for its
            // failure.
            if (task.use_count() == 1 && !task->isForgotten)
                Guarded("a job", [&] { task->Check(); });
        }
    }

private:
    std::vector<std::shared_ptr<Task>> TakeFinished() {
        const std::lock_guard lock(mutex);
        return std::exchange(finished, {});
    }

    /// Stops only when nothing is waiting any more.
    void Work(std::stop_token stop) {
        std::unique_lock lock(mutex);
        while (added.wait(lock, stop, [this] { return !waiting.empty(); })) {
            std::shared_ptr<Task> task = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            try {
                task->Perform();
            } catch (...) {
                task->failure = std::current_exception();
            }
            lock.lock();
            // Moved, because a copy left in this thread would upset the count in Publish.
            finished.push_back(std::move(task));
            --unfinished;
        }
    }

    const std::size_t mostThreads;
    mutable std::mutex mutex;
    std::condition_variable_any added;
    std::deque<std::shared_ptr<Task>> waiting;
    std::vector<std::shared_ptr<Task>> finished;
    std::size_t unfinished = 0;
    std::vector<std::jthread> threads;
};

// A single thread that takes from the front of its queue keeps the order.
Jobs::Jobs() : many(std::make_unique<Crew>(3)), one(std::make_unique<Crew>(1)) {}

Jobs::~Jobs() = default;

bool Jobs::IsIdle() const {
    return many->IsIdle() && one->IsIdle();
}

void Jobs::BeginFrame() {
    many->Publish();
    one->Publish();
}

void Jobs::Add(Order order, std::shared_ptr<Task> task) {
    (order == Order::Any ? many : one)->Add(std::move(task));
}

} // namespace Quarrow::Runtime
