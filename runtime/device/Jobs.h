// Work on other threads:
//
//     const Job<Reply> decoding = Jobs::Run([body = std::move(body)] { return Decode(body); });
//     co_await decoding;
//     Use(decoding.Result());
//
// The work owns all that it touches, and leaves the scene alone. It goes on when whoever started it is gone.
// Give the job a name before you wait for it; Routine.h tells why.
#pragma once

#include "runtime/core/Service.h"

#include <memory>
#include <optional>
#include <type_traits>

namespace Quarrow::Runtime {

/// What all jobs share, whatever their result.
class Task {
public:
    virtual ~Task() = default;

    /// Throws what the work threw.
    void Check() const;

    bool done = false; // the main thread's
    std::exception_ptr failure;

private:
    friend class Jobs;
    virtual void Perform() = 0;
};

/// A handle, for the main thread.
template <class T = void>
class Job {
public:
    /// Turns true at the start of a frame, never inside one.
    bool IsDone() const { return outcome->done; }
    bool Failed() const { return IsDone() && outcome->failure; }
    /// Throws what the work threw, and when it isn't done. The value may be moved out.
    std::add_lvalue_reference_t<T> Result() const {
        outcome->Check();
        if constexpr (!std::is_void_v<T>)
            return *outcome->value;
    }

private:
    friend class Jobs;

    struct Outcome : Task {
        std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> value;
    };

    template <class Work>
    struct Doing final : Outcome {
        explicit Doing(Work work) : work(std::move(work)) {}
        void Perform() override {
            if constexpr (std::is_void_v<T>)
                work();
            else
                this->value.emplace(work());
        }
        Work work;
    };

    explicit Job(std::shared_ptr<Outcome> outcome) : outcome(std::move(outcome)) {}

    std::shared_ptr<Outcome> outcome;
};

/// The failure of a job whose handle nobody kept is logged. All jobs are carried out before the game ends.
class Jobs : public Service<Jobs> {
public:
    Jobs();
    ~Jobs();

    /// Side by side with other jobs.
    template <class Work>
    static auto Run(Work work) {
        return Start(Order::Any, std::move(work));
    }
    /// After all that were started in this way before it, whether they failed or not: for work on files.
    template <class Work>
    static auto RunInOrder(Work work) {
        return Start(Order::Kept, std::move(work));
    }

    /// No work is waiting or running.
    bool IsIdle() const;
    void BeginFrame();

private:
    enum class Order { Any, Kept };
    class Crew;

    template <class Work, class Result = std::invoke_result_t<Work&>>
    static Job<Result> Start(Order order, Work work) {
        auto task = std::make_shared<typename Job<Result>::template Doing<Work>>(std::move(work));
        Current().Add(order, task);
        return Job<Result>(std::move(task));
    }
    void Add(Order order, std::shared_ptr<Task> task);

    std::unique_ptr<Crew> many, one;
};

} // namespace Quarrow::Runtime
