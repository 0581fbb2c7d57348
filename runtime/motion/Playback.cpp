/*
 * Runs a clip: tracks and events are bound once, Start takes over from an earlier playback, and
 * Advance moves the time, poses the objects and then calls the events that are due. Tracks that
 * drive the same value share one AnimatedValue, in which Pose mixes them in the order of their
 * bindings. Poses and events can make the game start another clip, so `replaced` is tested again
 * before each further value or event.
 */
#include "runtime/motion/Playback.h"

#include "runtime/core/Log.h"
#include "runtime/motion/Animation.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

/// Frame times that add up to a key's time reach it, however they were rounded.
constexpr double slack = 1e-5;

void Report(const AnimationClip& clip, const SceneObject& root, const std::string& what, const char* why) {
    Animations::Current().ReportOnce("The clip \"" + clip.Name() + "\" on \"" + root.Name() + "\" can't " + what + ": "
                                     + why);
}

} // namespace

Playback::Playback(std::shared_ptr<const AnimationClip> played, SceneObject& root)
    : clip(std::move(played)), over(!clip) {
    if (!clip)
        return;
    length = clip->LengthOn(root);
    for (const AnimationClip::Track& track : clip->Tracks())
        Bind(track, root);
    for (const AnimationClip::Cue& cue : clip->Cues())
        Bind(cue, root);
}

// A fault ends only this track: it is reported, and the clip plays on with the others.
void Playback::Bind(const AnimationClip::Track& track, SceneObject& root) try {
    const auto targets = track.Targets(root);
    if (!targets)
        throw Exception("there is no such object");
    for (std::size_t i = 0; i < targets->size(); ++i) {
        AnimatedValue value(*(*targets)[i], track);
        const auto same = std::ranges::find_if(values, [&](const AnimatedValue& other) { return value.IsSame(other); });
        // For a new value this index is the size of `values`, the place where it is added just
        // below. An index also outlasts the growth of the vector, which a pointer would not.
        bindings.push_back({&track, std::size_t(same - values.begin()), float(i) * track.stagger});
        if (same == values.end())
            values.push_back(std::move(value));
    }
} catch (const Exception& fault) {
    const std::string address = track.set + track.add + track.multiply + track.step;
    Report(*clip, root, "drive \"" + address + "\"" + (track.on.empty() ? "" : " of \"" + track.on + "\""),
           fault.what());
}

void Playback::Bind(const AnimationClip::Cue& cue, SceneObject& root) try {
    cues.push_back({cue.at, FieldType<Call>::Parse(cue.call, &root)});
} catch (const Exception& fault) {
    Report(*clip, root, "call \"" + cue.call + "\"", fault.what());
}

void Playback::Start(Playback* earlier) {
    std::vector<AnimatedValue*> leftOver;
    if (earlier) {
        // Set first, so that the earlier playback writes nothing more, even if its own Advance is
        // still under way further up the stack.
        earlier->replaced = true;
        for (AnimatedValue& old : earlier->values) {
            const auto same = std::ranges::find_if(values, [&](const AnimatedValue& own) { return own.IsSame(old); });
            if (same == values.end())
                leftOver.push_back(&old);
            else
                same->TakeOver(old);
        }
    }
    // These pointers lead into the earlier playback, which has to live until the loop is done.
    for (AnimatedValue* old : leftOver)
        old->Rest();
    Pose();
}

double Playback::Laps() const {
    // A clip without length counts as one full lap, so that it is over after its first Advance
    // unless it loops.
    return length > 0 ? (time + slack) / length : 1;
}

void Playback::Advance(float seconds) {
    const double lapBefore = std::floor(Laps());
    time += seconds;
    // With a looping clip of length 1, a step from .95 to 1.05 goes from lap 0 to lap 1 and sets
    // `at` to .05. The events left up to 1 are called first, then those from the start up to .05.
    const double lap = clip->Loops() ? std::floor(Laps()) : 0;
    over = !clip->Loops() && Laps() >= 1;
    // The slack can begin a lap a touch early, which would make the time within it slightly
    // negative.
    at = over ? length : float(std::max(0.0, time - lap * length));

    Pose();
    if (lap > lapBefore) {
        CallCues(length);
        nextCue = 0;
    }
    CallCues(at + float(slack));
}

void Playback::RestPlaces() {
    for (AnimatedValue& value : values)
        if (value.IsPosition())
            value.Rest();
}

void Playback::Pose() {
    if (replaced)
        return;
    for (AnimatedValue& value : values)
        value.BeginPose();
    for (const Binding& binding : bindings) {
        // With a stagger of .035 and a track of .26, the third object has a delay of .07: at .2 it
        // is at .13 of its track, and from .33 on it stays at exactly .26, free of rounding.
        const bool atEnd = at >= binding.delay + binding.track->Length();
        values[binding.value].Mix(*binding.track, atEnd ? binding.track->Length() : at - binding.delay);
    }
    for (AnimatedValue& value : values)
        if (!replaced)
            value.EndPose();
}

void Playback::CallCues(float upTo) {
    // The index moves on before the call, so an event that fails isn't called again in this lap.
    // The loop stops at the first event still to come, so it relies on their order.
    while (!replaced && nextCue < cues.size() && cues[nextCue].at <= upTo)
        Guarded("An event of a clip", cues[nextCue++].call);
}

} // namespace Quarrow::Runtime
