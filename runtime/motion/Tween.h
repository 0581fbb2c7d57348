// Changes values over time, and calls functions later:
//
//     Tween::Value(from, to, 0.25f, [view](Vector3 at) { view->SetLocalPosition(at); })
//         .Eased(Ease::CubicOut).OwnedBy(*view).Then([=] { ... });
#pragma once

#include "base/Trackable.h"
#include "runtime/core/Math.h"
#include "runtime/core/Service.h"
#include "runtime/motion/Curve.h"

#include <functional>
#include <memory>
#include <string>

namespace Quarrow::Runtime {

struct TweenRun;

/// A handle to a tween, which runs on without it, and also while its owner is inactive. Making a tween calls nothing
/// back: its first step comes when the tweens are next updated, in the order in which they were made. A tween never
/// ends in the frame in which it was made, not even with a length of 0. The last step has the progress 1, and is
/// followed by the completions. If a step throws, the tween ends without them.
class Tween {
public:
    /// A handle to no tween.
    Tween() = default;

    /// Calls `step` with the eased progress.
    static Tween Progress(float seconds, std::function<void(float)> step);
    /// Interpolates numbers, vectors and colours. The value is neither clamped nor snapped to `to`: it ends where the
    /// tween's curve does.
    template <class T, class Step>
    static Tween Value(T from, T to, float seconds, Step step) {
        return Progress(seconds, [from, to, step = std::move(step)](float share) mutable {
            step(share == 1 ? to : Lerp(from, to, share));
        });
    }
    static Tween Delay(float seconds, std::function<void()> call);

    Tween Eased(Easing easing) const;
    Tween Eased(Ease ease) const { return Eased(Easing(ease)); }
    /// Eases by a Curve, or by any other function of the progress.
    Tween Along(std::function<float(float)> curve) const;
    /// Delays the first step.
    Tween After(float seconds) const;
    Tween Unscaled() const;
    /// Runs forward and back again, each way in its full time.
    Tween ThereAndBack() const;
    /// Ends the tween without completions when the owner is gone.
    Tween OwnedBy(const Trackable& owner) const;
    /// Names the tween, and stops the earlier one with this key where it stands.
    Tween Keyed(std::string key) const;
    /// Combines OwnedBy and Keyed. Tweens of other owners may have the same key.
    Tween Keyed(const Trackable& owner, std::string key = {}) const;
    /// Adds a completion, which runs after those that were added before.
    Tween Then(std::function<void()> completion) const;

    /// Also true while the tween is paused or waits for its start.
    bool IsRunning() const;
    void Pause() const;
    void Resume() const;
    // Cancelling leaves the value where it is and runs no completion.
    void Cancel() const;
    static void CancelKey(std::string_view key);
    static void CancelAllOf(const Trackable& owner);

    bool operator==(const Tween&) const = default;

private:
    explicit Tween(std::shared_ptr<TweenRun> run) : run(std::move(run)) {}
    template <class Change>
    Tween With(Change change) const;

    std::shared_ptr<TweenRun> run;
};

class Tweens : public Service<Tweens> {
public:
    ~Tweens();

    void Step();
    std::size_t Count() const { return runs.size(); }

private:
    friend class Tween;
    template <class Matches>
    void CancelThose(Matches matches);
    void DropEnded();

    std::vector<std::shared_ptr<TweenRun>> runs;
};

} // namespace Quarrow::Runtime
