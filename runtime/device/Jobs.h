// Runs work on other threads:
//
//     const Job<Reply> decoding = Jobs::Run([body = std::move(body)] { return Decode(body); });
//     co_await decoding;
//     Use(decoding.Result());
//
// The work must own all data that it uses, and must not touch the scene. It is carried out even if the object that
// started it is destroyed meanwhile.
#pragma once

#include "runtime/core/Service.h"

#include <memory>
#include <optional>
#include <type_traits>

namespace Quarrow::Runtime {

/// The part of a job that doesn't depend on the type of its result.
class Task {
public:
    virtual ~Task() = default;

    /// Throws if the work isn't done, and rethrows the exception of work that failed.
    void Check() const;

    // Only the main thread may touch these two.
    bool done = false;
    bool isForgotten = false;
    std::exception_ptr failure;

private:
    friend class Jobs;
    virtual void Perform() = 0;
};

/// Refers to a job. Only the main thread may use it.
template <class T = void>
class Job {
public:
    /// Becomes true at the start of a frame, never during one.
    bool IsDone() const { return outcome->done; }
    bool Failed() const { return IsDone() && outcome->failure; }
    /// Throws if the job isn't done, and rethrows the exception of a job that failed. The value may be moved out.
    std::add_lvalue_reference_t<T> Result() const {
        outcome->Check();
        if constexpr (!std::is_void_v<T>)
            return *outcome->value;
    }
    /// Says that the result isn't wanted any more, so that a failure isn't logged either.
    void Forget() const { outcome->isForgotten = true; }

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

/// If a job fails and nobody holds its handle, its exception is logged. All jobs are done before the game ends.
class Jobs : public Service<Jobs> {
public:
    Jobs();
    ~Jobs();

    /// Runs the work in parallel with other jobs.
    template <class Work>
    static auto Run(Work work) {
        return Start(Order::Any, std::move(work));
    }
    /// Runs the work after all earlier jobs of RunInOrder, even if those failed. This is meant for work on files.
    template <class Work>
    static auto RunInOrder(Work work) {
        return Start(Order::Kept, std::move(work));
    }

    /// Whether no work is waiting or running.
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
