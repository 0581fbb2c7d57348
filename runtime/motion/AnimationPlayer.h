// Plays one clip at a time on its object and those below it.
//
//     <AnimationPlayer clip="animations/waiting" playOnEnable="true"/>
//     <AnimationPlayer> <clip name="Nod"> <track add="position.y">0 0, .1 -4, .3 0</track> </clip> </AnimationPlayer>
#pragma once

#include "runtime/motion/Animation.h"

namespace Quarrow::Runtime {

/// Hiding the object stops the clip. Operations: Play(name), Stop.
class AnimationPlayer : public Animation {
public:
    /// The field "clip". The first clip stands for an empty name.
    std::vector<std::shared_ptr<const AnimationClip>> clips;
    bool playOnEnable = false;

    static void Fields(FieldList& f);

    /// Plays a clip from its start, instead of the present one. Throws if there is no clip of this name.
    void Play(std::string_view name = {}) { PlayClip(Clip(name)); }
    /// The clip doesn't have to be one of `clips`.
    void PlayClip(std::shared_ptr<const AnimationClip> clip);
    /// Puts everything back to rest. To hold a pose, set the speed to 0.
    void Stop() { PlayClip(nullptr); }
    /// Also true at the speed 0.
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;

    const std::shared_ptr<const AnimationClip>& Clip(std::string_view name = {}) const;
    /// The seconds that a clip takes on this object at the speed 1.
    float Length(std::string_view name = {}) const { return Clip(name)->LengthOn(Object()); }

protected:
    void OnEnable() override;
    void OnDisable() override { wanted = false; }

private:
    void Animate() override { Advance(); }
    void PlayNamed(const std::string& name) { Play(name); }

    bool wanted = false; // a clip was started since the object was last hidden
};

} // namespace Quarrow::Runtime
