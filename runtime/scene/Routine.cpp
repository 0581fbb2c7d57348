/*
 * Runs coroutines piece by piece over the frames. Start wraps a routine in a RoutineRun and steps
 * it at once to its first wait; Step and StepAtEndOfFrame later resume those that are due. Each
 * co_await passes through an await_transform, which leaves the wait or the nested routine in the
 * run, where the loop in Resume picks it up. Handles share the run, so they can still be asked
 * after it has ended.
 */
#include "runtime/scene/Routine.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/scene/SceneObject.h"

#include <optional>

namespace Quarrow::Runtime {

/// A started routine, with the routines that it is inside of.
struct RoutineRun {
    // `innermost` is declared before `outermost`, so the frame is read before the routine is moved
    // from.
    RoutineRun(Component& owner, Routine routine)
        : owner(owner), innermost(routine.frame), outermost(std::move(routine)) {
        innermost.promise().run = this;
    }

    /// Goes on up to the next wait, if the present one is over.
    bool Step() {
        bool stepped = false;
        stepping = true;
        try {
            // Goes before the condition, which may use the object that is gone.
            LeaveOrphans();
            if (!wait.isOver || wait.isOver()) {
                stepped = true;
                Resume();
            }
        } catch (...) {
            Log::Caught(owner ? "a routine of " + owner->TypeName() : "a routine");
            running = false;
        }
        stepping = false;
        // A Stop during the step only cleared `running`; the cleanup is made up for here.
        if (!running)
            Stop();
        return stepped;
    }

    void Stop() {
        running = false;
        // A coroutine must not be destroyed while it executes.
        if (stepping)
            return;
        // The condition may refer to variables in the frame, so it goes first. The frame is then
        // moved out before it is destroyed, so that a destructor in it that calls Stop again finds
        // nothing left.
        wait = {};
        const std::optional<Routine> ended = std::exchange(outermost, std::nullopt);
    }

    /// Entering and leaving nested routines in a loop keeps the stack flat.
    void Resume() {
        wait = {};
        // Keeps Routines::Step from resuming the routine again in this frame.
        waitingSince = Time::FrameCount();
        while (running && wait.kind == Wait::Kind::Nothing) {
            // Kept because resuming may enter a nested routine, which changes `innermost`.
            const Routine::Frame frame = innermost;
            frame.resume();
            if (frame.done()) {
                Leave(frame);
                // No outer routine is left to receive this, so it goes to the log in Step.
                // Failures of nested routines are rethrown by await_resume.
                if (!running && frame.promise().failure)
                    std::rethrow_exception(frame.promise().failure);
            }
            LeaveOrphans();
        }
    }

    void Leave(Routine::Frame frame) {
        wait = {};
        innermost = frame.promise().outer;
        running = running && innermost;
    }

    /// Those that are methods of an object that is gone, with all that they wait for.
    void LeaveOrphans() {
        for (Routine::Frame frame = innermost; frame; frame = frame.promise().outer)
            if (frame.promise().object.IsDestroyed()) {
                frame.promise().failure = std::make_exception_ptr(NoneException("A routine's object was destroyed"));
                Leave(frame);
            }
    }

    Ref<Component> owner;
    Routine::Frame innermost;
    std::optional<Routine> outermost;
    Wait wait;
    std::int64_t waitingSince = 0; // a frame
    bool running = true, stepping = false;
};

Seconds::Seconds(double seconds) : Wait{Kind::Frame, [end = Time::Now() + seconds] { return Time::Now() >= end; }} {}

RealSeconds::RealSeconds(double seconds)
    : Wait{Kind::Frame, [end = Time::RealNow() + seconds] { return Time::RealNow() >= end; }} {}

bool RoutineHandle::IsRunning() const {
    return run && run->running;
}

void RoutineHandle::Stop() const {
    if (const std::shared_ptr<RoutineRun> kept = run) // this handle may be a variable of the routine
        kept->Stop();
}

void Routine::promise_type::Nested::await_resume() const {
    if (inner.promise().failure)
        std::rethrow_exception(inner.promise().failure);
}

Routine::promise_type::Pause Routine::promise_type::await_transform(const Wait& wait) {
    run->wait = wait;
    return Pause(wait.kind == Wait::Kind::Nothing);
}

// An ended routine or an empty handle causes no wait.
Routine::promise_type::Pause Routine::promise_type::await_transform(const RoutineHandle& other) {
    if (!other.IsRunning())
        return Pause(true);
    run->wait = {Wait::Kind::OtherRoutine, [other] { return !other.IsRunning(); }};
    return Pause(false);
}

Routine::promise_type::Nested Routine::promise_type::await_transform(const Routine& inner) {
    // A routine that was moved from has no frame, and one that was started already has a run.
    if (!inner.frame || inner.frame.promise().run)
        throw Exception("A routine can run only once");
    inner.frame.promise().run = run;
    inner.frame.promise().outer = Frame::from_promise(*this);
    // Nested suspends without setting a wait, so the loop in Resume goes straight on with this
    // frame.
    run->innermost = inner.frame;
    return Nested(inner.frame);
}

Routines::~Routines() {
    // Handles elsewhere may keep the runs alive, so the frames are freed explicitly.
    for (const auto& run : runs)
        run->Stop();
}

RoutineHandle Routines::Start(Component& owner, Routine routine) {
    if (!owner.Object().IsActive() || owner.ended) {
        Log::Error("A routine of " + owner.TypeName() + " can't start: " + owner.Object().Path() + " is not active");
        return {};
    }
    const RoutineHandle handle(runs.emplace_back(std::make_shared<RoutineRun>(owner, std::move(routine))));
    std::erase_if(owner.routines, [](const RoutineHandle& other) { return !other.IsRunning(); });
    // Before the first step, so that StopAllOf reaches the routine even during it.
    owner.routines.push_back(handle);
    handle.run->Step();
    return handle;
}

void Routines::StopAllOf(Component& owner) {
    for (const RoutineHandle& handle : std::exchange(owner.routines, {}))
        handle.Stop();
}

void Routines::Step() {
    StepThose([](const RoutineRun& run) {
        return run.wait.kind != Wait::Kind::EndOfFrame && run.waitingSince < Time::FrameCount();
    });
    Finish();
}

void Routines::StepAtEndOfFrame() {
    StepThose([](const RoutineRun& run) { return run.wait.kind == Wait::Kind::EndOfFrame; });
    Finish();
}

bool Routines::StepThose(bool (*isDue)(const RoutineRun&)) {
    bool stepped = false;
    // Routines started meanwhile are left out, as Start has stepped them already. They can make
    // the vector grow, hence the index; the runs themselves stay in place.
    for (std::size_t index = 0, count = runs.size(); index < count; ++index)
        if (RoutineRun& run = *runs[index]; run.running && isDue(run))
            stepped |= run.Step();
    return stepped;
}

/// Whoever waits for a routine goes on in the frame in which that one ends, whichever of the two came first.
void Routines::Finish() {
    // Repeats until a pass moves nobody: if A waits for B and B for C, the end of C frees B in one
    // pass and A possibly in the next.
    while (StepThose([](const RoutineRun& run) { return run.wait.kind == Wait::Kind::OtherRoutine; })) {
    }
    std::erase_if(runs, [](const auto& run) { return !run->running; });
}

} // namespace Quarrow::Runtime
