// A texture that cameras and materials draw into.
#pragma once

#include "runtime/drawing/Bitmap.h"
#include "runtime/drawing/Material.h"

namespace Quarrow::Runtime {

/// Starts out transparent. The pixels are on the graphics card only, so without a window nothing is drawn into it.
class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height) : Texture(glm::ivec2(width, height)) {}

    /// Replaces the whole texture, at once, by the source as the material paints it. The source may be this very
    /// texture. If it is null, the material's own "_MainTex" takes its place.
    void Draw(const Texture* source, const Material& material);
    /// Waits for the graphics card. Throws if there is no window.
    Bitmap Read() const;
};

} // namespace Quarrow::Runtime
