/*
 * Keeps the enabled components that play clips in one shared list and drives them from there. A
 * component lists itself when it is enabled; Step lets the running ones animate and then drops the
 * others. Start puts a new Playback in place, which takes over from the earlier one, and Advance
 * moves it on by the time of the frame.
 */
#include "runtime/motion/Animation.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/motion/Playback.h"

namespace Quarrow::Runtime {

void Animation::Fields(FieldList& f) {
    f("speed", &Animation::speed)("unscaled", &Animation::unscaled);
}

void Animation::OnEnable() {
    // The flag prevents a second entry if the component is disabled and enabled again between two
    // steps.
    if (!std::exchange(listed, true))
        Animations::Current().listed.emplace_back(this);
}

void Animation::Start(std::shared_ptr<const AnimationClip> clip) {
    const auto next = std::make_shared<Playback>(std::move(clip), Object());
    const auto earlier = std::exchange(playback, next);
    startFrame = Time::FrameCount();
    next->Start(earlier.get());
}

void Animation::Advance(float factor) {
    if (!playback || playback->IsOver())
        return;
    const float delta = unscaled ? Time::UnscaledDelta() : Time::Delta();
    // In the frame of the start the delta is 0, so the first pose stays for that frame. A negative
    // speed also gives 0, never a step back. The copied pointer keeps the playback alive if Start
    // replaces it meanwhile.
    std::shared_ptr(playback)->Advance(startFrame == Time::FrameCount() ? 0 : delta * std::max(speed * factor, 0.0f));
}

void Animations::Step() {
    for (std::size_t i = 0; i < listed.size(); ++i) // it may grow meanwhile
        if (Animation* animation = listed[i].Get(); animation && animation->IsRunning())
            Guarded("An animation", [&] { animation->Animate(); });

    std::erase_if(listed, [](const Ref<Animation>& animation) {
        // The flag goes down together with the entry, so that OnEnable can list the component
        // again.
        if (animation)
            animation->listed = animation->IsRunning();
        return !animation || !animation->listed;
    });
}

void Animations::WithPlacesAtRest(const std::function<void()>& work) {
    ForEachPlaying(&Playback::RestPlaces);
    work();
    ForEachPlaying(&Playback::Pose);
}

void Animations::ForEachPlaying(void (Playback::*action)()) {
    for (std::size_t i = 0; i < listed.size(); ++i)
        if (const Animation* animation = listed[i].Get(); animation && animation->IsRunning())
            if (const auto playback = animation->playback; playback && !playback->IsOver())
                (*playback.*action)();
}

void Animations::ReportOnce(const std::string& error) {
    if (reported.insert(error).second)
        Log::Error(error);
}

} // namespace Quarrow::Runtime
