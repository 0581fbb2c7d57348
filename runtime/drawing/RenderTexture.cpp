/*
 * Passes both calls on to the `Gpu`; `Draw` does nothing if there is none.
 */
#include "runtime/drawing/RenderTexture.h"

#include "runtime/drawing/Gpu.h"

namespace Quarrow::Runtime {

void RenderTexture::Draw(const Texture* source, const Material& material) {
    if (Gpu::Exists())
        Gpu::Current().Fill(*this, source, material);
}

Bitmap RenderTexture::Read() const {
    return Gpu::Current().Read(*this);
}

} // namespace Quarrow::Runtime
