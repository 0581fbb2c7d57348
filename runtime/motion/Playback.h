// One run of a clip on a tree of objects. Its tracks are bound to the objects when it is made.
#pragma once

#include "runtime/motion/AnimatedValue.h"

namespace Quarrow::Runtime {

/// Poses and events call into the game, which may start another clip, so the caller keeps the playback alive meanwhile.
class Playback {
public:
    /// If the clip is null, the playback animates nothing and is over at once.
    Playback(std::shared_ptr<const AnimationClip> clip, SceneObject& root);

    /// Shows the first pose, and replaces the earlier playback, if any. What only that one animated goes back to rest.
    void Start(Playback* earlier);
    /// Must not be called once the playback is over.
    void Advance(float seconds);
    void Pose();
    /// Puts the animated positions back to rest, until the next Pose.
    void RestPlaces();

    const AnimationClip* Clip() const { return clip.get(); }
    /// The time that the playback has run, in lengths of the clip.
    double Laps() const;
    bool IsOver() const { return over; }

private:
    struct Binding {
        const AnimationClip::Track* track;
        std::size_t value;
        float delay;
    };
    struct BoundCue {
        float at;
        Call call;
    };

    void Bind(const AnimationClip::Track& track, SceneObject& root);
    void Bind(const AnimationClip::Cue& cue, SceneObject& root);
    void CallCues(float upTo);

    std::shared_ptr<const AnimationClip> clip;
    std::vector<AnimatedValue> values;
    std::vector<Binding> bindings;
    std::vector<BoundCue> cues;
    std::size_t nextCue = 0;
    double time = 0;
    float length = 0, at = 0; // `at` is the time within the lap
    bool over = false, replaced = false;
};

} // namespace Quarrow::Runtime
