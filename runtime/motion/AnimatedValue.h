// One value of one object while a clip drives it. It remembers the value at rest, to build on and to go back to.
#pragma once

#include "runtime/motion/AnimationClip.h"

namespace Quarrow::Runtime {

class AnimatedValue {
public:
    /// Throws when the object has no such value, or none that this track can drive.
    AnimatedValue(SceneObject& object, const AnimationClip::Track& track);

    bool IsSame(const AnimatedValue& other) const;
    bool IsPosition() const { return kind == Kind::Position; }
    /// Goes on where another clip left this value.
    void TakeOver(const AnimatedValue& earlier);

    /// Starts a pose from the value at rest. What anybody else wrote since the last pose, a layout for one, is the rest
    /// from now on.
    void BeginPose();
    void Mix(const AnimationClip::Track& track, float time);
    /// Writes the pose, if it is a new one.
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

    // Numbers, and the two switches as 0 or 1. What was posed may read back a little differently.
    Vector4 rest, pose, posed, readBack;
    // Any other field. No text stands for the rest.
    const std::string *text = nullptr, *writtenText = nullptr;
    std::function<void()> restoreField;
};

} // namespace Quarrow::Runtime
