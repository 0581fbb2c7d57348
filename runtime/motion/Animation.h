// The base of the two components that play clips, and the step of a frame that moves them.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/motion/AnimationClip.h"

#include <set>

namespace Quarrow::Runtime {

class Playback;

/// A clip shows its first pose inside the call that starts it, and moves from the next frame on. A clip that doesn't
/// loop ends exactly on its last keys and stays there. When the next clip starts, or the object is shown again, every
/// value that is no longer animated goes back to rest: to what it was before, or to what the game has written since.
///
/// Two of these components may animate the same object, but not the same channel of the same value.
class Animation : public Component {
public:
    /// At 0 or less, the clip holds its pose.
    float speed = 1;
    bool unscaled = false;

    static void Fields(FieldList& f);

protected:
    void OnEnable() override;

    /// Called in the animation step of each frame.
    virtual void Animate() = 0;
    /// Null puts everything back to rest.
    void Start(std::shared_ptr<const AnimationClip> clip);
    void Advance(float factor = 1);
    /// Null before the first Start.
    const Playback* Current() const { return playback.get(); }

private:
    friend class Animations;

    std::shared_ptr<Playback> playback;
    std::int64_t startFrame = 0;
    bool listed = false;
};

class Animations : public Service<Animations> {
public:
    void Step();
    /// Runs the layout with all animated positions at rest. Then the clips go on from the objects' new places.
    void WithPlacesAtRest(const std::function<void()>& work);
    /// Logs an error in authored data, which every copy of a template would repeat, only once.
    void ReportOnce(const std::string& error);

private:
    friend class Animation;

    void ForEachPlaying(void (Playback::*action)());

    std::vector<Ref<Animation>> listed;
    std::set<std::string> reported;
};

} // namespace Quarrow::Runtime
