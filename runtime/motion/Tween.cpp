/*
 * Runs timed callbacks: each tween is a TweenRun that the service's list and the handles share.
 * Progress adds a run to the list, and the chained setters change it through With, as long as it
 * is running. Tweens::Step then advances the runs and calls their steps and completions.
 * Cancelling only marks a run as over; DropEnded later takes it off the list and frees its
 * callbacks.
 */
#include "runtime/motion/Tween.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

namespace Quarrow::Runtime {

struct TweenRun {
    // The pointer stays set when the owner is gone, so only the weak pointer can tell.
    bool IsOrphan() const { return owner && ownersLife.expired(); }
    bool IsRunning() const { return !over && !IsOrphan(); }

    void Step() {
        const bool isNew = madeInFrame == Time::FrameCount();
        if (!isNew)
            elapsed += unscaled ? Time::UnscaledDelta() : Time::Delta();
        const double time = elapsed - delay;
        // With a length of 0 this holds from the time 0 on, so the division below never divides by
        // 0.
        const bool ends = time >= (thereAndBack ? 2 * seconds : seconds);
        if (time < 0 || (ends && isNew))
            return;

        bool stepped = false;
        Guarded("a tween", [&] {
            // There and back with 2 seconds each way, the time 3 gives 1 - |1 - 1.5| = 0.5. The
            // last step gets exactly 0 or 1, wherever the frame landed.
            const float progress = ends ? (thereAndBack ? 0 : 1) : float(1 - std::abs(1 - time / seconds));
            if (step)
                step(curve ? curve(progress) : progress);
            stepped = true;
        });
        // It stays false if the step threw. A step may also cancel its tween or destroy the owner,
        // so IsRunning is asked again before the completions.
        if (!stepped)
            over = true;
        else if (ends && IsRunning())
            Complete();
    }

    void Complete() {
        // Set first, so that With ignores this tween from now on: a completion cannot add to the
        // list that the loop walks.
        over = true;
        for (const auto& completion : completions)
            if (!IsOrphan())
                Guarded("the completion of a tween", completion);
    }

    /// Handles may stay for long, and the callbacks may hold them.
    void DropCallbacks() {
        step = nullptr;
        curve = nullptr;
        completions.clear();
    }

    std::function<void(float)> step;
    std::function<float(float)> curve;
    std::vector<std::function<void()>> completions;
    const Trackable* owner = nullptr;
    std::weak_ptr<const void> ownersLife;
    const Trackable* keysOwner = nullptr;
    std::optional<std::string> key;
    std::int64_t madeInFrame = Time::FrameCount();
    double elapsed = 0;
    float seconds = 0, delay = 0;
    bool unscaled = false, thereAndBack = false, paused = false, over = false;
};

template <class Matches>
void Tweens::CancelThose(Matches matches) {
    // Leaves the list as it is, because Step may be walking it when a callback cancels.
    for (const auto& run : runs)
        if (matches(*run))
            run->over = true;
}

Tweens::~Tweens() {
    // Destroying callbacks may make new tweens, so this repeats until none are left.
    while (!runs.empty()) {
        CancelThose([](const TweenRun&) { return true; });
        DropEnded();
    }
}

void Tweens::Step() {
    // Callbacks may add tweens and so move the list's storage, hence the index. The new ones lie
    // beyond count and wait for the next update.
    for (std::size_t index = 0, count = runs.size(); index < count; ++index)
        if (TweenRun& run = *runs[index]; run.IsRunning() && !run.paused)
            run.Step();
    DropEnded();
}

/// They leave the list first: what goes with their callbacks may make or cancel tweens.
void Tweens::DropEnded() {
    std::vector<std::shared_ptr<TweenRun>> ended;
    for (auto& run : runs)
        if (!run->IsRunning())
            ended.push_back(std::move(run));
    // The runs moved out left null pointers behind; erasing these keeps the others in order.
    std::erase(runs, nullptr);
    for (const auto& run : ended)
        run->DropCallbacks();
}

Tween Tween::Progress(float seconds, std::function<void(float)> step) {
    const auto run = Tweens::Current().runs.emplace_back(std::make_shared<TweenRun>());
    run->seconds = seconds;
    run->step = std::move(step);
    return Tween(run);
}

Tween Tween::Delay(float seconds, std::function<void()> call) {
    return Progress(seconds, nullptr).Then(std::move(call));
}

template <class Change>
Tween Tween::With(Change change) const {
    if (IsRunning())
        change(*run);
    return *this;
}

Tween Tween::Eased(Easing easing) const {
    return Along(easing);
}

Tween Tween::Along(std::function<float(float)> curve) const {
    return With([&](TweenRun& own) { own.curve = std::move(curve); });
}

Tween Tween::After(float seconds) const {
    return With([&](TweenRun& own) { own.delay = seconds; });
}

Tween Tween::Unscaled() const {
    return With([](TweenRun& own) { own.unscaled = true; });
}

Tween Tween::ThereAndBack() const {
    return With([](TweenRun& own) { own.thereAndBack = true; });
}

Tween Tween::OwnedBy(const Trackable& owner) const {
    return With([&](TweenRun& own) {
        own.owner = &owner;
        own.ownersLife = owner.Life();
    });
}

Tween Tween::Keyed(std::string key) const {
    return With([&](TweenRun& own) {
        own.key = std::move(key);
        // Equal keys clash only if they have the same owner, or both have none.
        Tweens::Current().CancelThose([&](const TweenRun& other) {
            return &other != &own && other.keysOwner == own.keysOwner && other.key == own.key;
        });
    });
}

Tween Tween::Keyed(const Trackable& owner, std::string key) const {
    // The key's owner must be set before the inner Keyed, which compares it.
    return OwnedBy(owner).With([&](TweenRun& own) { own.keysOwner = &owner; }).Keyed(std::move(key));
}

Tween Tween::Then(std::function<void()> completion) const {
    return With([&](TweenRun& own) {
        if (completion)
            own.completions.push_back(std::move(completion));
    });
}

bool Tween::IsRunning() const {
    return run && run->IsRunning();
}

void Tween::Pause() const {
    With([](TweenRun& own) { own.paused = true; });
}

void Tween::Resume() const {
    With([](TweenRun& own) { own.paused = false; });
}

void Tween::Cancel() const {
    With([](TweenRun& own) { own.over = true; });
}

void Tween::CancelKey(std::string_view key) {
    // Keys that belong to an owner are left out.
    Tweens::Current().CancelThose([&](const TweenRun& run) { return !run.keysOwner && run.key == key; });
}

void Tween::CancelAllOf(const Trackable& owner) {
    Tweens::Current().CancelThose([&](const TweenRun& run) { return run.owner == &owner; });
}

} // namespace Quarrow::Runtime
