// The drawing step of a frame: each camera sorts what it sees, collects the meshes and hands them to the graphics card.
#pragma once

#include "base/Ref.h"
#include "runtime/core/Service.h"
#include "runtime/drawing/Bitmap.h"

#include <unordered_map>
#include <utility>

namespace Quarrow::Runtime {

class Camera;
class Drawable;
class RenderTexture;
class SceneObject;
class SortingGroup;

struct DrawCounters {
    std::int64_t drawCalls = 0, vertices = 0, renderedSprites = 0;
    // These stay 0 without a window.
    std::int64_t bufferUploads = 0, textureUploads = 0, uploadedBytes = 0;
};

/// Without a window the renderer does everything but call the graphics driver, so a benchmark can measure the rest.
class Renderer : public Service<Renderer> {
public:
    /// The camera of all overlay canvases, which create it. It draws last, although it never runs.
    Ref<Camera> overlayCamera;

    void DrawFrame();
    /// A screenshot of the present moment, with every sprite at its full density. Needs a window.
    Bitmap Capture();
    /// Returns what has been counted since the last call.
    DrawCounters TakeCounters() { return std::exchange(counters, {}); }

private:
    friend class Atlas;
    friend class Camera;
    friend class Drawable;
    friend class Gpu;
    friend class SortingGroup;

    void Add(Drawable& drawable);
    void Remove(Drawable& drawable);
    void DrawCameras(const RenderTexture* screen);
    void Render(Camera& camera, const RenderTexture* screen = nullptr);
    std::vector<Drawable*> SeenBy(Camera& camera) const;
    void Collect(Camera& camera, const std::vector<Drawable*>& seen);

    std::vector<Camera*> cameras;
    std::vector<Drawable*> drawables; // in no order
    std::unordered_map<const SceneObject*, const SortingGroup*> groups;
    DrawCounters counters;
};

} // namespace Quarrow::Runtime
