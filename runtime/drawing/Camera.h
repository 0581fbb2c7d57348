// A view of the world, along its object's z axis.
#pragma once

#include "runtime/core/Math.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {

class Camera : public Component {
public:
    /// Half the height of the view, in world units.
    float orthographicSize = 14;

    static void Fields(FieldList& f);
    /// The running camera whose object has the tag "MainCamera", or none.
    static Ref<Camera> Main();

    /// The part of the screen, or of its target texture, that it fills.
    Rect PixelRect() const;
    /// The height of the view at this distance, in world units.
    float ViewHeight(float distance) const;
    /// Pixels, and in z the distance in front of the camera.
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
};

} // namespace Quarrow::Runtime
