// A texture that cameras and materials draw into.
#pragma once

#include "runtime/drawing/Bitmap.h"
#include "runtime/drawing/Material.h"

namespace Quarrow::Runtime {

/// Transparent at first. Its pixels are on the graphics card only: while there is no window, nothing is drawn into it.
class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height) : Texture(glm::ivec2(width, height)) {}

    /// Replaces all of it, at once, with what the material makes of the source, which may be this very texture. Without
    /// a source the material's own "_MainTex" serves.
    void Draw(const Texture* source, const Material& material);
    /// Waits for the graphics card. Throws when there is no window.
    Bitmap Read() const;
};

} // namespace Quarrow::Runtime
