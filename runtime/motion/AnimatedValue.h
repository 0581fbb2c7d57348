// A value of an object while a clip animates it. It remembers the value at rest, to build on and to go back to.
#pragma once

#include "runtime/motion/AnimationClip.h"

namespace Quarrow::Runtime {

class AnimatedValue {
public:
    /// Throws if the object has no such value, or if this track can't animate it.
    AnimatedValue(SceneObject& object, const AnimationClip::Track& track);

    bool IsSame(const AnimatedValue& other) const;
    bool IsPosition() const { return kind == Kind::Position; }
    /// Continues from where another clip left the same value.
    void TakeOver(const AnimatedValue& earlier);

    /// Starts a pose from the value at rest. If anybody else has written the value since the last pose, as a layout
    /// does, that is the value at rest from now on.
    void BeginPose();
    void Mix(const AnimationClip::Track& track, float time);
    /// Writes the pose, unless it is the same as before.
    void EndPose();
    void Rest();

private:
    enum class Kind { Position, Scale, Rotation, Size, Active, Enabled, Field };

    void FindField(const AnimationClip::Track& track);
    int Width() const;
    bool IsGone() const { return !object || component.IsDestroyed(); }
    Vector4 Read() const;
    void Write();
    void WriteText();

    Ref<SceneObject> object;
    Ref<Component> component;
    const Field* field = nullptr;
    Kind kind = Kind::Field;

    // For numbers, and for the two switches as 0 or 1. A pose may read back a little differently than it was written.
    Vector4 rest, pose, posed, readBack;
    // For all other fields. A null text stands for the value at rest.
    const std::string *text = nullptr, *writtenText = nullptr;
    std::function<void()> restoreField;
};

} // namespace Quarrow::Runtime
