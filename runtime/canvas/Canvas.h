// The root of an interface. It fills its camera's view, 320 units wide, wherever the camera goes, and draws the
// graphics below it: parents first, later siblings in front.
//
//     <Object name="Canvas"> <Canvas sortingLayer="Front"/> ... </Object>
#pragma once

#include "runtime/canvas/HitTest.h"
#include "runtime/canvas/ICanvasObserver.h"
#include "runtime/drawing/Camera.h"

namespace Quarrow::Runtime {

enum class CanvasMode {
    Camera, // in the world, in front of its camera; without a camera it is an overlay
    Overlay // over all that cameras draw; a world unit is a pixel of the screen
};

/// A canvas inside another is an ordinary rect that uses the outermost one's camera and scale. It has its own sorting
/// layer and order, and isn't clipped by what is around it. A disabled canvas hides its graphics, also from touches.
class Canvas : public Drawable, public IRayCaster, public ICanvasObserver, private TransformDriver {
public:
    static constexpr float standardWidth = 320;

    /// How far in front of the camera it is, in world units.
    float planeDistance = 5;

    /// Template fields: mode, camera, planeDistance, referenceWidth, scaleFactor
    static void Fields(FieldList& f);
    /// The nearest canvas on the object or above it, or null.
    static Ref<Canvas> Of(const SceneObject& object) { return object.GetComponentInParents<Canvas>(); }

    CanvasMode Mode() const { return Root().mode; }
    void SetMode(CanvasMode value);
    /// The camera that shows the canvas: the one that was set, or else the main camera. Null for an overlay.
    Ref<Camera> Viewer() const;
    void SetCamera(Ref<Camera> value);

    /// The pixels in a canvas unit.
    float ScaleFactor() const;
    /// Makes the canvas this many units wide on every screen.
    void SetReferenceWidth(float units);
    /// Keeps this scale on every screen, until a reference width is set.
    void SetScaleFactor(float pixelsPerUnit);

    /// The number of running canvases that are drawn before this one.
    int RenderOrder() const;

    /// Whether the canvas is running and shown on the screen, in a view that contains this point.
    bool IsShownAt(Vector2 screenPoint) const;

    bool IsSeenBy(const Camera& seer) const override;
    void Draw(DrawList& list) override;
    void Cast(Vector2 screenPoint, std::vector<Hit>& hits) override;
    int CastPriority() const override { return RenderOrder(); }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnParentChanged() override { FindRoot(); }
    void OnCanvasChanged() override { FindRoot(); }

private:
    friend class Canvases;

    Vector2 DrivenSize() const override { return size; }
    Pose DrivenPose() const override;

    const Canvas& Root() const { return outer ? outer->Root() : *this; }
    Rect PixelRect() const;
    void FindRoot();
    void FollowView();

    CanvasMode mode = CanvasMode::Camera;
    Ref<Camera> camera;
    float referenceWidth = standardWidth, scaleFactor = 0; // a positive factor overrides the reference width
    Ref<Canvas> outer;
    Vector2 size;
};

/// Keeps every canvas the size of its view.
class Canvases : public Service<Canvases>, public Trackable {
public:
    Canvases();

    /// Called before the layout of each frame, and when the screen is resized.
    void FollowViews();

private:
    friend class Canvas;

    std::vector<Ref<Canvas>> all;
};

} // namespace Quarrow::Runtime
