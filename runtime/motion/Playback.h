// One run of a clip on one tree of objects. Its tracks are bound when it starts.
#pragma once

#include "runtime/motion/AnimatedValue.h"

namespace Quarrow::Runtime {

/// Posing and events call into the game, which may start another clip: whoever calls keeps the playback alive
/// meanwhile.
class Playback {
public:
    /// Without a clip it drives nothing, and is over at once.
    Playback(std::shared_ptr<const AnimationClip> clip, SceneObject& root);

    /// Shows the first pose, in the place of the playback before it. What only that one drove goes back to rest.
    void Start(Playback* earlier);
    /// Not once it is over.
    void Advance(float seconds);
    void Pose();
    /// Puts the positions that it drives back to rest, until the next Pose.
    void RestPlaces();

    const AnimationClip* Clip() const { return clip.get(); }
    float Length() const { return length; }
    /// The time that it has run, in lengths.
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
