// Coroutines, for work that takes several frames:
//
//     Routine Blink(int times) {
//         for (int i = 0; i < times; ++i) {
//             co_await Fade(0);          // another routine, as a part of this one
//             co_await Seconds(0.5f);
//         }
//     }
//     RoutineHandle blinking = StartRoutine(Blink(3));
//
// A routine outlives the call that makes it: it takes its parameters by value, and is no lambda with captures.
#pragma once

#include "base/Ref.h"
#include "runtime/core/Service.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>
#include <vector>

namespace Quarrow::Runtime {

class Component;
struct RoutineRun;

/// What a routine waits for: one of the classes below.
struct Wait {
    enum class Kind { Nothing, Frame, EndOfFrame, Condition, OtherRoutine };
    Kind kind = Kind::Nothing;
    std::function<bool()> isOver;
};

struct NextFrame : Wait {
    NextFrame() : Wait{Kind::Frame, {}} {}
};
/// Waits until the frame has been laid out and drawn.
struct EndOfFrame : Wait {
    EndOfFrame() : Wait{Kind::EndOfFrame, {}} {}
};
/// Waits for scaled time to pass, and at least until the next frame.
struct Seconds : Wait {
    explicit Seconds(double seconds);
};
/// Waits for real time to pass, and at least until the next frame.
struct RealSeconds : Wait {
    explicit RealSeconds(double seconds);
};
/// Waits for a condition, which is checked once a frame. If it holds already, the routine goes on at once.
struct Until : Wait {
    explicit Until(std::function<bool()> condition)
        : Wait{condition() ? Kind::Nothing : Kind::Condition, std::move(condition)} {}
};

/// Refers to a started routine. Another routine can wait for it until it ends, in whatever way.
class RoutineHandle {
public:
    RoutineHandle() = default;

    bool IsRunning() const;
    /// A routine that stops itself runs on to its next wait.
    void Stop() const;
    /// Whether the handle refers to a routine, running or not.
    explicit operator bool() const { return run != nullptr; }
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class Routines;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : run(std::move(run)) {}

    std::shared_ptr<RoutineRun> run;
};

/// A routine does nothing until a component starts it or another routine waits for it. An exception that leaves it
/// reaches the routine that waits for it in that way, or else the log.
///
/// A routine that is a method of a Trackable ends when that object is destroyed, whichever component started it. A
/// routine that it is a part of then gets a NoneException.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, {})) {}
    Routine& operator=(Routine other) noexcept {
        std::swap(frame, other.frame);
        return *this;
    }
    ~Routine() {
        if (frame)
            frame.destroy();
    }

    struct promise_type {
        struct Pause : std::suspend_always {
            explicit Pause(bool over) : over(over) {}
            bool await_ready() const noexcept { return over; }
            bool over;
        };
        struct Nested : std::suspend_always {
            explicit Nested(Frame inner) : inner(inner) {}
            void await_resume() const;
            Frame inner;
        };

        promise_type() = default;
        /// The compiler passes the routine's arguments, and before those of a method its object.
        explicit promise_type(const Trackable& object, const auto&...) : object(&object) {}

        Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        Pause await_transform(const Wait& wait);
        Pause await_transform(const RoutineHandle& other);
        Nested await_transform(const Routine& inner);
        /// Waits for anything that tells when it is done: a web request, a load, a job.
        template <class Work>
        requires requires(const Work& work) { work.IsDone(); }
        Pause await_transform(const Work& work) {
            return await_transform(Until([&work] { return work.IsDone(); }));
        }

        Ref<const Trackable> object;
        RoutineRun* run = nullptr;
        Frame outer;
        std::exception_ptr failure;
    };

private:
    friend struct RoutineRun;
    explicit Routine(Frame frame) : frame(frame) {}

    Frame frame;
};

/// Steps all routines, in the order in which they were started.
class Routines : public Service<Routines> {
public:
    ~Routines();

    RoutineHandle Start(Component& owner, Routine routine);
    void StopAllOf(Component& owner);
    std::size_t Count() const { return runs.size(); }

    void Step();
    void StepAtEndOfFrame();

private:
    bool StepThose(bool (*isDue)(const RoutineRun&));
    void Finish();

    std::vector<std::shared_ptr<RoutineRun>> runs;
};

} // namespace Quarrow::Runtime
