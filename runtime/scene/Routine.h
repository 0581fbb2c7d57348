// Work that takes several frames, written from top to bottom:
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
//
// GCC 12 destroys the members of a lambda or of a braced record twice when it is made inside a co_await expression. So
// give a name to such an argument before you wait: not `co_await Ask({text}, [ref] { ... })`.
// And it lays a routine out anew in each file that sees its body, so that body belongs in no header.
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
/// Goes on when the frame has been laid out and drawn.
struct EndOfFrame : Wait {
    EndOfFrame() : Wait{Kind::EndOfFrame, {}} {}
};
/// Of scaled time; at least until the next frame.
struct Seconds : Wait {
    explicit Seconds(double seconds);
};
/// Of real time; at least until the next frame.
struct RealSeconds : Wait {
    explicit RealSeconds(double seconds);
};
/// Asks once a frame, and costs no frame when the condition holds already. It captures by reference: the routine's
/// variables live as long as it waits.
struct Until : Wait {
    template <class Condition>
    explicit Until(Condition condition) : Wait{condition() ? Kind::Nothing : Kind::Condition, condition} {
        static_assert(std::is_trivially_destructible_v<Condition>, "Capture by reference");
    }
};

/// Names a routine that was started. Waiting for it ends when the routine ends, in whatever way.
class RoutineHandle {
public:
    RoutineHandle() = default;

    bool IsRunning() const;
    /// A routine that stops itself runs on to its next wait.
    void Stop() const;
    /// Whether it was ever set, running or not.
    explicit operator bool() const { return run != nullptr; }
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class Routines;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : run(std::move(run)) {}

    std::shared_ptr<RoutineRun> run;
};

/// Does nothing until a component starts it or another routine waits for it. What it throws reaches the routine that
/// waits for it in that way, and otherwise the log.
///
/// One that is a method of a Trackable doesn't go on when that object is gone, whichever component started it. A
/// routine that it is a part of gets a NoneException then.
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
        /// It gets the routine's arguments, and before those of a method its object, which GCC 12 gives to nothing
        /// narrower than this.
        template <class First, class... Others>
        promise_type([[maybe_unused]] First&& first, Others&&...) {
            if constexpr (requires { static_cast<const Trackable*>(&first); })
                object = &first;
        }

        Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        Pause await_transform(const Wait& wait);
        Pause await_transform(const RoutineHandle& other);
        Nested await_transform(const Routine& inner);
        /// A web request, a load, a job: anything that tells when it is done.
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
