/*
 * Renders an artwork once, on whichever thread asks first; others wait in `call_once`.
 */
#include "runtime/drawing/Rendering.h"

#include "runtime/device/Jobs.h"
#include "runtime/drawing/Artwork.h"

namespace Quarrow::Runtime {

Rendering::Rendering(std::shared_ptr<const Artwork> artwork, float density)
    : artwork(std::move(artwork)), density(density) {}

std::shared_ptr<Rendering> Rendering::Start(std::shared_ptr<const Artwork> artwork, float density) {
    const std::shared_ptr<Rendering> rendering(new Rendering(std::move(artwork), density));
    // The captured pointer keeps the rendering alive until the job has run, even if its owner
    // drops it.
    Jobs::Run([rendering] { rendering->Result(); });
    return rendering;
}

const Bitmap& Rendering::Result() {
    std::call_once(once, [&] {
        bitmap = artwork->Render(density);
        // Set last, so that whoever sees it finds the bitmap complete.
        isDone = true;
    });
    return bitmap;
}

} // namespace Quarrow::Runtime
