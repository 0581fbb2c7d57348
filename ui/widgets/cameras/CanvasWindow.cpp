/*
 * Renders the drawables below a window's object into a texture, which the RawImage on the same
 * object shows. Before the camera culls, ShowContent moves them to the snapshot layer, and after
 * rendering HideContent moves them to the hidden one, so windows can share both layers. Layout and
 * culling both lead to UpdateBuffer, which fits the camera to the rect and replaces the texture
 * when its size in pixels changes.
 */
#include "ui/widgets/cameras/CanvasWindow.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Vexa {

namespace {

// No other camera sees either of them. Two windows must not see each other's content.
constexpr Layer snapshotLayer = Layer::Snapshot, hiddenLayer = Layer::Water;

} // namespace

const Registered<CanvasWindow> registeredCanvasWindow;

void CanvasWindow::Fields(FieldList& f) {
    f("cam", &CanvasWindow::cam)("scaleToCanvas", &CanvasWindow::scaleToCanvas);
    f("bufferScale", &CanvasWindow::bufferScale)("maxBufferDimension", &CanvasWindow::maxBufferDimension);
}

void CanvasWindow::OnCreate() {
    image = Object().GetComponent<RawImage>();
    if (!cam) {
        cam = Object().GetComponent<Camera>();
        cam->orthographic = true;
        // A near plane behind the camera lets content on both sides of the window's plane be
        // drawn.
        cam->nearPlane = -10;
        cam->farPlane = 10;
        cam->clearColor = Color::Clear();
        cam->layers = {snapshotLayer};
    }
    cam->OnBeforeCulling.Add(this, &CanvasWindow::ShowContent);
    cam->OnAfterRendering.Add(this, &CanvasWindow::HideContent);
}

void CanvasWindow::OnDestroy() {
    // A camera from the template may have been given another target since, which must stay.
    if (cam && cam->target == buffer)
        cam->target = nullptr;
}

void CanvasWindow::UpdateBuffer() {
    if (!Canvas::Of(Object()))
        return;
    // The lower bound keeps the aspect finite for a rect without height.
    const Vector2 size = glm::max(Object().Size(), 1e-3f);
    cam->orthographicSize = std::max((scaleToCanvas ? Object().Scale().y : 1) * size.y / 2, 1.0f);
    cam->aspect = size.x / size.y;
    const glm::ivec2 pixels = BufferSize();
    if (buffer && buffer->Size() == Vector2(pixels))
        return;
    // The buffer must be set before Render: if ShowContent runs during it, it calls this method
    // again, which then finds the right size and returns.
    image->texture = cam->target = buffer = std::make_shared<RenderTexture>(pixels.x, pixels.y);
    cam->Render();
}

glm::ivec2 CanvasWindow::BufferSize() const {
    const Rect rect = Object().LocalRect();
    const auto onScreen = [&](Vector2 corner) { return LocalToScreen(Object(), Vector3(rect.At(corner), 0)); };
    const Vector2 corner = onScreen({0, 0});
    const Vector2 pixels = glm::abs(Vector2(onScreen({1, 0}).x, onScreen({0, 1}).y) - corner) * bufferScale;
    const int limit =
        maxBufferDimension > 0 ? std::min(maxBufferDimension, Texture::longestSide) : Texture::longestSide;
    // Both sides shrink by the same factor, so the shape stays: 4000 by 1000 pixels with a limit
    // of 2000 have an excess of 2 and become 2000 by 500.
    const float excess = std::max({pixels.x / float(limit), pixels.y / float(limit), 1.0f});
    return glm::max(glm::round(pixels / excess), 1.0f);
}

void CanvasWindow::ShowContent() {
    UpdateBuffer();
    for (const Ref<Drawable>& drawable : Object().GetComponentsInChildren<Drawable>())
        if (!drawable.As<Canvas>()) {
            drawable->Object().SetRenderLayer(snapshotLayer);
            shown.emplace_back(drawable->Object());
        }
}

void CanvasWindow::HideContent() {
    for (const Ref<SceneObject>& object : std::exchange(shown, {}))
        if (object)
            object->SetRenderLayer(hiddenLayer);
}

} // namespace Quarrow::Vexa
