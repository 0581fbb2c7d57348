// Draws what it sees along its object's z axis, on the screen or into a texture.
#pragma once

#include "runtime/core/Math.h"
#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/RenderTexture.h"
#include "runtime/scene/SceneObject.h"

#include <optional>

namespace Quarrow::Runtime {

struct Ray {
    Vector3 origin;
    Vector3 direction; // of length 1
};

/// How distances are measured when drawing from far to near: along the direction of view, or straight from the camera.
/// Automatic is AlongView for an orthographic camera, and FromCamera for a perspective one.
enum class TransparencySort { Automatic, AlongView, FromCamera };

/// A running camera draws in every frame that is drawn: first the cameras with a target, then the others, each by
/// rising depth. There is no depth buffer, so the order in Drawable.h alone decides what is in front. The object's
/// scale has no effect.
class Camera : public Component {
public:
    bool orthographic = true;
    /// Half the height of the view, in world units.
    float orthographicSize = 14;
    /// For a perspective camera: the angle from the lower to the upper edge of the view, in degrees.
    float fieldOfView = 60;
    /// The width of the view divided by its height. If this isn't set, it is that of the camera's pixels.
    std::optional<float> aspect;
    /// The camera sees what lies between these distances, so a camera for things at z = 0 stands at a negative z.
    float nearPlane = 0.1f, farPlane = 1000;
    /// The part of the screen or target that the camera fills, in shares of its size.
    Rect viewport{{0, 0}, {1, 1}};
    /// If false, the camera draws over the picture of the cameras before it.
    bool clears = true;
    Color clearColor = Color::Black();
    std::vector<Layer> layers{Layer::Default, Layer::UI};
    float depth = 0;
    TransparencySort transparencySort = TransparencySort::Automatic;
    /// If this is set, the camera draws into this texture instead of the screen.
    std::shared_ptr<RenderTexture> target;

    // Raised before and after each picture of the camera. Frames that aren't drawn raise neither.
    Event<> OnBeforeCulling, OnAfterRendering;

    static void Fields(FieldList& f);
    /// The running camera whose object has the tag "MainCamera", or null.
    static Ref<Camera> Main();

    /// Draws at once, even if the camera is disabled. This is useful only with a target.
    void Render();
    bool Sees(Layer layer) const;

    /// The part of the screen or target that the camera fills, in pixels.
    Rect PixelRect() const;
    float Aspect() const;
    /// The height of the view at this distance, in world units.
    float ViewHeight(float distance) const;
    /// Transforms into the space in which the camera stands at the origin and looks along z.
    Matrix4 WorldToView() const;
    Matrix4 Projection() const;

    /// A point on the screen is in pixels, and its z is the distance in front of the camera.
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    /// A point in the viewport is in shares of the view from its lower left corner. Its z is the same distance.
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ViewportToWorld(Vector3 point) const;
    /// The ray that starts at the near plane and goes through this pixel.
    Ray ScreenToRay(Vector2 point) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Renderer;

    Vector2 ViewSize(float distance) const { return Vector2(Aspect(), 1) * ViewHeight(distance); }

    DrawList list;
    int renders = 0; // the number of its Render calls in progress, one inside the other
};

} // namespace Quarrow::Runtime
