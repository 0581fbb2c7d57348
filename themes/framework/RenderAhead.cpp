/*
 * Tells the current atlas which sprites below an object to expect, and at what pixel density. The
 * camera gives the pixels of one world unit, and each of the three loops turns these into a
 * density for its kind of renderer.
 */
#include "themes/framework/RenderAhead.h"

#include "runtime/drawing/Atlas.h"
#include "runtime/drawing/Camera.h"
#include "runtime/drawing/Gpu.h"
#include "runtime/drawing/LineRenderer.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

void RenderAhead(const Ref<Component>& shown, float scale) {
    constexpr int widestPiece = 4;
    const Ref<Camera> camera = Camera::Main();
    if (!shown || !camera || !Gpu::Exists())
        return;
    Atlas& atlas = Atlas::Current();
    const SceneObject& root = shown->Object();
    // A picture 1920 pixels high that shows 24 units gives 80 pixels a unit at scale 1, and 160 at
    // scale 2.
    const float pixelsPerCell = scale * camera->PixelRect().size.y / camera->ViewHeight(0);
    const float density = pixelsPerCell / Sprite::unitsPerWorldUnit;

    for (const Ref<SpriteRenderer>& renderer : root.GetComponentsInChildren<SpriteRenderer>(Inactive::Include))
        if (renderer->sprite && !renderer->IsRunning())
            atlas.Expect(renderer->sprite, density);
    for (const Ref<ParticleSystem>& system : root.GetComponentsInChildren<ParticleSystem>(Inactive::Include))
        for (const std::shared_ptr<Sprite>& sprite : system->sprites)
            atlas.Expect(sprite, density * system->LargestScaleOf(*sprite));
    // The density follows from the sprite's height, for widths of 1 to 4 cells. With 80 pixels a
    // cell and a sprite 40 high, that is 2, 4, 6 and 8.
    for (const Ref<LineRenderer>& trail : root.GetComponentsInChildren<LineRenderer>(Inactive::Include))
        for (int cells = 1; trail->sprite && cells <= widestPiece; ++cells)
            atlas.Expect(trail->sprite, float(cells) * pixelsPerCell / trail->sprite->Size().y);
}

} // namespace Quarrow::Vexa::Theme
