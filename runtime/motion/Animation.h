// What the two components that play clips share, and the step of the frame that moves them.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/motion/AnimationClip.h"

#include <set>

namespace Quarrow::Runtime {

class Playback;

/// A clip shows its first pose inside the call that starts it, and moves from the next frame on. One that doesn't loop
/// ends exactly on its last keys and stays there. When the next one starts, or the object is shown anew, every value
/// that is no longer driven goes back to rest: to what it was before, or to what the game has written since.
///
/// Two animations may share an object, but not one channel of one value.
class Animation : public Component {
public:
    /// 0 holds the pose; it never runs backwards.
    float speed = 1;
    bool unscaled = false;

    static void Fields(FieldList& f);

protected:
    void OnEnable() override;

    /// The animation step of a frame.
    virtual void Animate() = 0;
    /// No clip leaves everything at rest.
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
    /// For the layout, which places things at rest: the clips that move them go on from their new places at once.
    void WithPlacesAtRest(const std::function<void()>& work);
    /// For a fault of authored data, which every copy of a template would repeat.
    void ReportOnce(const std::string& error);

private:
    friend class Animation;

    void ForEachPlaying(void (Playback::*action)());

    std::vector<Ref<Animation>> listed;
    std::set<std::string> reported;
};

} // namespace Quarrow::Runtime
