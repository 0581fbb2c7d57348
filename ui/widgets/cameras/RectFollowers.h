// Components that make something else cover the rect of their object, as a camera sees it. They follow each layout of
// the object, in the next late update. Where nothing is laid out, RequestLayout makes them follow a mere movement.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"
#include "runtime/drawing/Camera.h"

namespace Quarrow::Vexa {

class RectFollower : public LayoutComponent, public ILayoutController {
public:
    /// The camera that sees the rect.
    Ref<Camera> sourceCamera;
    /// How far to reach beyond the rect on each side, in its own units.
    int padLeft = 0, padTop = 0, padRight = 0, padBottom = 0;

    static void Fields(FieldList& f);

    void Arrange(Axis) override { dirty = true; }

protected:
    void LateUpdate() override;
    virtual void Follow() = 0;
    /// A corner of the padded rect, where (0, 0) is the lower left one, as a point of the source camera's viewport.
    Vector2 ViewportPoint(Vector2 corner) const;

private:
    bool dirty = false;
};

/// Fits the viewports of other cameras to the rect, and then sends the message "Reflow" to these cameras' objects and
/// all below them.
class LayoutCamera : public RectFollower {
public:
    std::vector<Ref<Camera>> targetCameras;

    static void Fields(FieldList& f);

private:
    void Follow() override;
};

/// Places a plane in front of another camera so that it covers the rect there. The plane's mesh must be a square of one
/// unit about its origin. Its distance from that camera is the source camera's.
class LayoutPlane : public RectFollower {
public:
    Ref<Camera> targetCamera;
    Ref<SceneObject> targetTransform;

    static void Fields(FieldList& f);

private:
    void Follow() override;
};

} // namespace Quarrow::Vexa
