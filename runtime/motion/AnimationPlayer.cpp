/*
 * Every start and stop goes through PlayClip, which hands the clip, or null for rest, to Start.
 * `wanted` records that a clip was asked for since the object was last hidden, and both IsPlaying
 * and OnEnable go by it.
 */
#include "runtime/motion/AnimationPlayer.h"

#include "runtime/motion/Playback.h"

namespace Quarrow::Runtime {

namespace {
const Registered<AnimationPlayer> registeredAnimationPlayer;
}

void AnimationPlayer::Fields(FieldList& f) {
    Animation::Fields(f);
    f("clip", &AnimationPlayer::clips)("playOnEnable", &AnimationPlayer::playOnEnable);
    f.Operation("Play", &AnimationPlayer::PlayNamed).Operation("Stop", &AnimationPlayer::Stop);
}

void AnimationPlayer::PlayClip(std::shared_ptr<const AnimationClip> clip) {
    wanted = bool(clip);
    Start(std::move(clip));
}

bool AnimationPlayer::IsPlaying() const {
    // `wanted` comes first because Current() can be null until something was started.
    return wanted && !Current()->IsOver();
}

bool AnimationPlayer::IsPlaying(std::string_view name) const {
    return IsPlaying() && Current()->Clip()->Name() == name;
}

const std::shared_ptr<const AnimationClip>& AnimationPlayer::Clip(std::string_view name) const {
    // Null entries are skipped, so an empty name gives the first clip that is there.
    for (const auto& clip : clips)
        if (clip && (name.empty() || clip->Name() == name))
            return clip;
    throw Exception("\"" + Object().Path() + "\" has no clip \"" + std::string(name) + "\"");
}

void AnimationPlayer::OnEnable() {
    Animation::OnEnable();
    // A clip that was asked for before this point goes on; playOnEnable would replace it with the
    // first one.
    if (wanted)
        return;
    if (playOnEnable)
        Play();
    else if (Current())
        Stop();
}

} // namespace Quarrow::Runtime
