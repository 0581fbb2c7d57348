/*
 * Fits each outermost canvas to its camera's view, or to the whole screen, and places its object
 * there as its TransformDriver. FindRoot looks up the enclosing canvas, FollowView then works out
 * the size, and DrivenSize and DrivenPose hand on the result. A nested canvas drives nothing and
 * takes its viewer and scale from Root. Canvases refreshes every canvas in the list that OnCreate
 * and OnDestroy keep, and RenderOrder ranks a canvas against that same list.
 */
#include "runtime/canvas/Canvas.h"

#include "runtime/canvas/CanvasWalk.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "runtime/drawing/Renderer.h"
#include "runtime/scene/FieldList.h"
#include "runtime/scene/Scene.h"

#include <algorithm>
#include <tuple>

namespace Quarrow::Runtime {

namespace {

const Registered<Canvas> registeredCanvas;

/// It sees the screen's pixels as its world. It stands among the templates, where no scene comes across it.
void AimOverlayCamera() {
    Ref<Camera>& camera = Renderer::Current().overlayCamera;
    if (!camera) {
        camera = Scene::Current().CreateTemplate()->AddComponent<Camera>();
        camera->clears = false;
        // IsSeenBy compares overlays with this camera directly, so they need no layer here.
        camera->layers.clear();
        camera->farPlane = 10000;
        camera->nearPlane = -camera->farPlane;
    }
    // Half the height as the size and the middle of the screen as the position put pixel (0, 0) in
    // a corner of the view. Set on each call, since the screen may have been resized.
    camera->orthographicSize = Screen::Size().y / 2;
    camera->Object().SetPosition(Vector3(Screen::Size() / 2.0f, 0));
}

} // namespace

void Canvas::Fields(FieldList& f) {
    Drawable::Fields(f);
    f("mode", &Canvas::mode)("camera", &Canvas::camera)("planeDistance", &Canvas::planeDistance);
    f("referenceWidth", &Canvas::referenceWidth)("scaleFactor", &Canvas::scaleFactor);
}

void Canvas::SetMode(CanvasMode value) {
    mode = value;
    FollowView();
}

// Goes by the root, so a nested canvas's own camera has no effect while it is nested.
Ref<Camera> Canvas::Viewer() const {
    if (Mode() == CanvasMode::Overlay)
        return nullptr;
    return Root().camera ? Root().camera : Camera::Main();
}

void Canvas::SetCamera(Ref<Camera> value) {
    camera = std::move(value);
    FollowView();
}

float Canvas::ScaleFactor() const {
    return Root().scaleFactor > 0 ? Root().scaleFactor : PixelRect().size.x / Root().referenceWidth;
}

void Canvas::SetReferenceWidth(float units) {
    referenceWidth = units;
    // A positive factor would go on overriding the width. The call also applies the new size.
    SetScaleFactor(0);
}

void Canvas::SetScaleFactor(float pixelsPerUnit) {
    scaleFactor = pixelsPerUnit;
    FollowView();
}

int Canvas::RenderOrder() const {
    // Overlays come last, as true sorts after false. With equal depth, layer and order, a canvas
    // at plane distance 10 goes before one at 5, since -10 < -5. The instance id settles the
    // remaining ties.
    const auto turnOf = [](const Canvas& canvas) {
        const Ref<Camera> viewer = canvas.Viewer();
        return std::tuple(!viewer, viewer ? viewer->depth : 0, canvas.sortingLayer, canvas.sortingOrder,
                          viewer ? -canvas.Root().planeDistance : 0, canvas.Object().InstanceId());
    };
    return int(std::ranges::count_if(Canvases::Current().all, [&](const Ref<Canvas>& other) {
        return other->IsRunning() && turnOf(*other) < turnOf(*this);
    }));
}

bool Canvas::IsSeenBy(const Camera& seer) const {
    const Ref<Camera> viewer = Viewer();
    return viewer ? viewer.Get() == &seer && Drawable::IsSeenBy(seer)
                  : Renderer::Current().overlayCamera.Get() == &seer;
}

void Canvas::Draw(DrawList& list) {
    DrawGraphics(Object(), Root().Object(), list);
}

bool Canvas::IsShownAt(Vector2 screenPoint) const {
    const Ref<Camera> viewer = Viewer();
    return IsRunning() && (!viewer || (viewer->IsRunning() && !viewer->target)) && PixelRect().Contains(screenPoint);
}

void Canvas::Cast(Vector2 screenPoint, std::vector<Hit>& hits) {
    if (!IsShownAt(screenPoint))
        return;
    const Ref<Camera> viewer = Viewer();
    for (const TouchedGraphic& touched : TouchGraphics(Object(), screenPoint, viewer))
        hits.push_back({touched.object, Ref<Canvas>(this), viewer ? touched.distance : 0, int(hits.size()),
                        touched.depth, sortingLayer, sortingOrder});
}

void Canvas::OnCreate() {
    Canvases::Current().all.emplace_back(this);
    FindRoot();
}

void Canvas::OnEnable() {
    Drawable::OnEnable();
    HitTest::Add(Ref<Canvas>(this));
    TellCanvasObservers(Object(), &ICanvasObserver::OnCanvasChanged);
}

void Canvas::OnDisable() {
    Drawable::OnDisable();
    HitTest::Remove(*this);
    TellCanvasObservers(Object(), &ICanvasObserver::OnCanvasChanged);
}

void Canvas::OnDestroy() {
    std::erase(Canvases::Current().all, Ref<Canvas>(this));
    Object().SetDriver(nullptr);
}

Pose Canvas::DrivenPose() const {
    const Vector2 pivot = Object().Pivot();
    const Ref<Camera> viewer = Viewer();
    if (!viewer)
        return {Vector3(Screen::Size() * pivot, 0), {}, Vector3(ScaleFactor())};
    // World units per canvas unit: a view 12 units high and a canvas 480 high give 0.025. The
    // bound of 1 avoids a division by zero while the size is still unset.
    const float scale = viewer->ViewHeight(planeDistance) / std::max(size.y, 1.0f);
    const Quaternion rotation = viewer->Object().Rotation();
    // Pivot 0.5 gives no sideways offset and pivot 0 gives minus half the size, so the rect fills
    // the view whatever its pivot.
    const Vector3 offset((pivot - 0.5f) * size * scale, planeDistance);
    return {viewer->Object().Position() + rotation * offset, rotation, Vector3(scale)};
}

Rect Canvas::PixelRect() const {
    const Ref<Camera> viewer = Viewer();
    return viewer ? viewer->PixelRect() : Rect{{}, Screen::Size()};
}

void Canvas::FindRoot() {
    outer = Object().PeekParent() ? Of(*Object().PeekParent()) : nullptr;
    FollowView();
    Object().SetDriver(outer ? nullptr : static_cast<const TransformDriver*>(this));
}

void Canvas::FollowView() {
    // At a width of 320, a view of 640 x 960 pixels gives 320 x 480 units. An empty view leaves
    // the last size in place.
    const Rect view = PixelRect();
    if (outer || view.IsEmpty())
        return;
    // The reference width comes out exactly.
    const Vector2 viewSize = scaleFactor > 0 ? view.size / scaleFactor : view.size / view.size.x * referenceWidth;
    // This runs for each frame, so only a real change may notify.
    if (std::exchange(size, viewSize) != viewSize)
        Object().NotifyResized();
}

Canvases::Canvases() {
    Screen::Current().OnResized.Add(this, &Canvases::FollowViews);
}

void Canvases::FollowViews() {
    // An index stays valid if the list grows during the loop, where an iterator might not.
    for (std::size_t index = 0; index < all.size(); ++index)
        all[index]->FindRoot();
    if (std::ranges::any_of(all, [](const Ref<Canvas>& canvas) { return !canvas->Viewer(); }))
        AimOverlayCamera();
}

} // namespace Quarrow::Runtime
