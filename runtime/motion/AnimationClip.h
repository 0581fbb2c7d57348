// Keyframes for the values of a tree of objects: a resource (`path`.xml), or written in place in a template.
//
//     <Clip loop="true" length="1">
//       <track on="Sheet" set="scale">0 .86, .32 1 back-out(1.5)</track>
//       <track on="Rows/*" stagger=".035" add="position.y">0 -16, .26 0 cubic-out</track>
//       <track on="Lamp" set="Image.color">0 sun, .5 coral@0</track>
//       <track on="Bird" step="sprite">0 birds/up, .1 birds/down</track>
//       <event at=".2" call="#Sparks.Emit(12)"/>
//     </Clip>
//
//     on         the animated object's path, as SceneObject::Find takes it; by default, the object that plays the clip.
//                "*" at the end stands for each active child but those that `except` names, and each of them starts
//                `stagger` seconds after the one before
//     set        interpolates a value between its keys
//     add        the same, on top of its value at rest, so that one clip serves many objects
//     multiply   the same, as a factor of its value at rest
//     step       jumps from key to key. For any field, and for "active" and "Component.enabled"
//
// A value is "position" (the anchored one), "scale", "rotation" (degrees, about z by default), "size" (the size delta)
// or "alpha" (of the CanvasGroup, which is added if there is none); or "Component.field"; or "field", for the first
// component that has it. ".x" to ".w" or ".r" to ".a" at the end picks one channel.
//
// Keys are written as for a Curve. A value with spaces or commas stands in brackets: "0 (0 -16), 1 (8 0) cubic-out".
#pragma once

#include "runtime/motion/Curve.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

class AnimationClip {
public:
    struct Track {
        enum class Mode { Set, Add, Multiply, Step };
        struct Jump {
            float time;
            std::string value;
        };

        static void Fields(FieldList& f);
        void Finish();

        /// The objects that the track animates, in their order. None if its path leads nowhere.
        std::optional<std::vector<Ref<SceneObject>>> Targets(SceneObject& root) const;
        float Length() const;

        // These are as written.
        std::string on, set, add, multiply, step, text;
        std::vector<std::string> except;
        float stagger = 0;

        // Finish works these out.
        Mode mode = Mode::Set;
        std::string component, value;
        std::optional<int> channel;
        std::vector<Curve> curves; // one for each channel, or one for all
        std::vector<Jump> jumps;
    };

    /// An event of the clip. It calls an operation (see Call) in the animation step of the frame that reaches its time.
    struct Cue {
        static void Fields(FieldList& f);

        float at = 0;
        std::string call;
    };

    static std::shared_ptr<AnimationClip> Load(const std::string& path);
    static void Fields(FieldList& f);
    void Finish();

    /// The name as written, or else the last part of the clip's path.
    const std::string& Name() const { return name; }
    bool Loops() const { return loop; }
    /// The seconds as written, or else up to the last key or event.
    float Length() const;
    /// The length on this object, with the time that staggered tracks take for its children.
    float LengthOn(SceneObject& root) const;

    const std::vector<Track>& Tracks() const { return tracks; }
    const std::vector<Cue>& Cues() const { return cues; }

private:
    std::string name;
    bool loop = false;
    std::optional<float> length;
    std::vector<Track> tracks;
    std::vector<Cue> cues;
};

} // namespace Quarrow::Runtime
