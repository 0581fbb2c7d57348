/*
 * Takes the registered drawables through each camera to the graphics card. `DrawFrame` and
 * `Capture` open a frame of the atlas and then share `DrawCameras`, which sorts the cameras and
 * calls `Render` for them. `Render` picks and orders the drawables with `SeenBy`, fills the
 * camera's list with `Collect` and hands it over. Callbacks run between these steps, so loops go
 * over copies and `IsRunning` is asked again before each use.
 */
#include "runtime/drawing/Renderer.h"

#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/drawing/Atlas.h"
#include "runtime/drawing/Camera.h"
#include "runtime/drawing/DrawOrder.h"
#include "runtime/drawing/Gpu.h"

#include <algorithm>

namespace Quarrow::Runtime {

void Renderer::Add(Drawable& drawable) {
    drawable.slot = drawables.size();
    drawables.push_back(&drawable);
}

void Renderer::Remove(Drawable& drawable) {
    if (drawable.slot >= drawables.size() || drawables[drawable.slot] != &drawable)
        return; // its OnEnable failed
    // The last drawable moves into the gap, so removal takes the same time at any size. With four
    // drawables, removing slot 1 moves slot 3 there. The moved one must learn its new slot, or it
    // could not be removed later.
    drawables.back()->slot = drawable.slot;
    drawables[drawable.slot] = drawables.back();
    drawables.pop_back();
}

void Renderer::DrawFrame() {
    Atlas::Current().BeginFrame(false);
    DrawCameras(nullptr);
}

Bitmap Renderer::Capture() {
    const RenderTexture screen(Screen::Width(), Screen::Height());
    Atlas::Current().BeginFrame(true);
    DrawCameras(&screen);
    return screen.Read();
}

void Renderer::DrawCameras(const RenderTexture* screen) {
    if (Gpu::Exists())
        Gpu::Current().BeginFrame(screen);
    std::vector<Camera*> ordered = cameras;
    // False sorts before true, so cameras with a target come first and their textures are filled
    // before the cameras without one draw. Within both groups the lower depth is first, and equal
    // depths keep their order.
    std::ranges::stable_sort(ordered, {},
                             [](const Camera* camera) { return std::pair(!camera->target, camera->depth); });
    for (Camera* camera : ordered)
        if (camera->IsRunning())
            Render(*camera, screen);
    if (overlayCamera)
        Render(*overlayCamera, screen);
}

void Renderer::Render(Camera& camera, const RenderTexture* screen) {
    // A callback may render its own camera, say into a target that it has just made, but not without end.
    if (camera.renders > 1)
        return;
    // The count is 0 for an outer call and 1 for one nested in it; a third level returns above.
    ++camera.renders;
    Guarded("OnBeforeCulling", camera.OnBeforeCulling);
    Guarded("Render", [&] {
        if (camera.PixelRect().IsEmpty())
            return;
        Collect(camera, SeenBy(camera));
        if (Gpu::Exists())
            Gpu::Current().Draw(camera.list, camera.target ? camera.target.get() : screen,
                                camera.clears ? std::optional(camera.clearColor) : std::nullopt);
    });
    Guarded("OnAfterRendering", camera.OnAfterRendering);
    --camera.renders;
}

std::vector<Drawable*> Renderer::SeenBy(Camera& camera) const {
    // A copy, because `OnWillDraw` may lead to `Add` or `Remove`, which change `drawables`.
    std::vector<Drawable*> seen = drawables;
    std::erase_if(seen, [&](const Drawable* drawable) { return !drawable->IsSeenBy(camera); });
    for (Drawable* drawable : seen)
        if (drawable->IsRunning())
            Guarded("OnWillDraw", [&] { drawable->OnWillDraw(camera); });
    return InDrawOrder(seen, groups, camera);
}

void Renderer::Collect(Camera& camera, const std::vector<Drawable*>& seen) {
    DrawList& list = camera.list;
    list.Begin(camera);
    for (Drawable* drawable : seen) {
        if (drawable->IsRunning())
            Guarded("Draw", [&] { drawable->Draw(list); });
        // Drops whatever clips a drawable has left behind, so that the next one starts with the
        // first clip alone.
        list.clips.resize(1);
    }
    list.End();
    counters.drawCalls += std::ssize(list.Batches());
    counters.vertices += std::ssize(list.geometry.vertices);
}

} // namespace Quarrow::Runtime
