// Components that keep turning their object. Its z axis faces where it looks, so a picture that is to point there lies
// on a child: one that points up gets rotation="90 0 0" below AlwaysFace, and one that points to the right gets
// rotation="0 -90 0" below FaceVelocity.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

/// Looks at another object, or always in one direction: <AlwaysFace target="#Star" face="0 0 0"/>
class AlwaysFace : public Component {
public:
    Ref<SceneObject> target;
    /// The point of the target's own space to look at. Without a target, the direction to look in.
    Vector3 face{0, -1, 0};
    /// Where the object's y axis points, as nearly as it can.
    Vector3 up{0, 0, 1};
    /// Half a turn about the object's own axes, after it has turned to the target.
    bool mirrorX = false, mirrorY = false, mirrorZ = false;

    static void Fields(FieldList& f);

protected:
    void Update() override;

private:
    /// What decides where the object faces, and its rotation.
    struct Situation {
        Ref<SceneObject> target;
        Vector3 face, up, position, targetPosition;
        Quaternion rotation;
        bool operator==(const Situation&) const = default;
    };
    Situation Now() const;
    void Turn();

    std::optional<Situation> last;
};

/// Faces where it is moving, or straight ahead while it stands still: <FaceVelocity zeroFace="0 0 90"/>
class FaceVelocity : public Component {
public:
    /// A further rotation in degrees, about the axes of the world or, if `localZero` is set, of the parent.
    Vector3 zeroFace;
    bool localZero = false;

    static void Fields(FieldList& f);

protected:
    void OnStart() override { lastPosition = Object().Position(); }
    void Update() override;

private:
    Vector3 lastPosition;
};

} // namespace Quarrow::Vexa
