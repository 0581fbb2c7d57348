// Components that place or adjust something once, when they are created or enabled.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Camera.h"

namespace Quarrow::Vexa {

/// Moves its object to the middle of the screen each time it is enabled, along one axis or both.
class CenterOnScreen : public Component {
public:
    bool centerXAxis = false, centerYAxis = false;
    /// How far from that place the object goes: in pixels of the screen, and z in units of the world.
    Vector3 offset;

    /// Template fields: camera, centerXAxis, centerYAxis, offset. Without a camera, the main camera counts.
    static void Fields(FieldList& f);

protected:
    void OnEnable() override;

private:
    Ref<Camera> camera;
};

/// Lets the camera on its object sort what it draws by the distance along its view, even if it is a perspective one.
class OrthographicCameraSort : public Component {
protected:
    void OnCreate() override;
};

/// Sets the plane distance of the canvas on its object, and then removes itself.
class CanvasModifier : public Component {
public:
    bool modifyPlaneDistance = false;
    float planeDistance = 0;

    static void Fields(FieldList& f);

protected:
    void OnCreate() override;
};

} // namespace Quarrow::Vexa
