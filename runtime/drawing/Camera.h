// A view of the world, along its object's z axis.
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

/// What "far to near" means: Automatic is AlongView for an orthographic camera, and FromCamera for others.
enum class TransparencySort { Automatic, AlongView, FromCamera };
constexpr std::string_view NamesOf(TransparencySort) {
    return "automatic along-view from-camera";
}

/// Draws in every drawn frame while it runs: first the cameras with a target, then the others, each by rising depth.
/// There is no depth buffer: the order of Drawable.h alone decides what is in front. The object's scale doesn't count.
class Camera : public Component {
public:
    bool orthographic = true;
    /// Half the height of the view, in world units.
    float orthographicSize = 14;
    /// From the lower to the upper edge, in degrees, when it isn't orthographic.
    float fieldOfView = 60;
    /// Width by height, in place of that of its pixels.
    std::optional<float> aspect;
    /// It sees what lies between these distances, so a camera for things at z = 0 stands at a negative z.
    float nearPlane = 0.1f, farPlane = 1000;
    /// As shares of the screen or the target.
    Rect viewport{{0, 0}, {1, 1}};
    /// Off, it draws over what the cameras before it left.
    bool clears = true;
    Color clearColor = Color::Black();
    std::vector<Layer> layers{Layer::Default, Layer::UI};
    float depth = 0;
    TransparencySort transparencySort = TransparencySort::Automatic;
    /// In place of the screen.
    std::shared_ptr<RenderTexture> target;

    // Around each of its pictures; not in frames that aren't drawn.
    Event<> OnBeforeCulling, OnAfterRendering;

    static void Fields(FieldList& f);
    /// The running camera whose object has the tag "MainCamera", or none.
    static Ref<Camera> Main();

    /// Draws at once, also when it is disabled. Of use with a target only.
    void Render();
    bool Sees(Layer layer) const;

    /// The part of the screen, or of its target texture, that it fills.
    Rect PixelRect() const;
    float Aspect() const;
    /// The height of the view at this distance, in world units.
    float ViewHeight(float distance) const;
    /// Into the space in which the camera stands at the origin and looks along z.
    Matrix4 WorldToView() const;
    Matrix4 Projection() const;

    /// Pixels, and in z the distance in front of the camera.
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    /// Shares of its view from the lower left corner, and the same z.
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ViewportToWorld(Vector3 point) const;
    /// From the near plane through that pixel.
    Ray ScreenToRay(Vector2 point) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Renderer;

    Vector2 ViewSize(float distance) const { return Vector2(Aspect(), 1) * ViewHeight(distance); }

    DrawList list;
    int renders = 0; // in progress, one inside the other
};

} // namespace Quarrow::Runtime
