/*
 * Chooses which raster of an artwork to show, and has a new one made if none is close enough.
 * `For` first takes in a background rendering that is finished, then turns the shown density into
 * a wish, and calls `Fulfil` only if the best raster misses it. The atlas supplies the frame
 * number, the budget of pixels and whether to be patient.
 */
#include "runtime/drawing/RasterSet.h"

#include "runtime/drawing/Rendering.h"

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

constexpr float mostPixelsOfSmall = 180 * 180;
constexpr std::int64_t framesToSettle = 30;

float Ratio(float a, float b) {
    return a > b ? a / b : b / a;
}

} // namespace

void RasterSet::Expect(float shownDensity) {
    const float density = WishFor(shownDensity).density;
    if (PixelsAt(density) > mostPixelsOfSmall)
        coming = Rendering::Start(artwork, density);
}

const Raster& RasterSet::For(float shownDensity) {
    Atlas& atlas = Atlas::Current();
    // Without any raster there is nothing to show in the meantime, so even an unfinished rendering
    // is waited for.
    const bool waits = atlas.IsPatient() || rasters.empty();
    if (coming && (waits || coming->IsDone())) {
        const std::shared_ptr<Rendering> ready = std::exchange(coming, nullptr);
        rasters.push_back(atlas.Add(ready->Result(), ready->Density()));
    }

    const Wish wish = WishFor(shownDensity);
    Raster* raster = BestFor(wish);
    if (!raster || !wish.IsMetBy(*raster)) {
        Fulfil(wish.density);
        // If the list was empty, `Fulfil` has added a raster. Otherwise this may still be one
        // outside the wish, which is shown until a better one comes.
        raster = BestFor(wish);
    }
    raster->lastUse = atlas.Frame();
    return *raster;
}

bool RasterSet::IsLargeAt(float shownDensity) const {
    return PixelsAt(shownDensity) > mostPixelsOfSmall;
}

float RasterSet::PixelsAt(float density) const {
    return artwork->size.x * artwork->size.y * density * density;
}

RasterSet::Wish RasterSet::WishFor(float shownDensity) {
    // A picture of 100 by 100 at density 1 has 10000 pixels and counts as small. It wishes for 2,
    // if the artwork can give that, and accepts about 1.43 to 2.3.
    if (!IsLargeAt(shownDensity)) {
        const float density = artwork->Possible(2 * shownDensity);
        // With much more than two texels to a pixel, some would be skipped and edges would get steps.
        return {density, density / 1.4f, density * 1.15f};
    }
    const Atlas& atlas = Atlas::Current();
    const float density = artwork->Possible(shownDensity);
    // The count of steady frames starts again whenever the density moves. The initial 0 gives an
    // infinite ratio, so the first call always starts it.
    if (Ratio(density, steadyDensity) > 1.0002f) {
        steadyDensity = density;
        steadySince = atlas.Frame();
    }
    if (atlas.IsPatient() || atlas.Frame() - steadySince >= framesToSettle)
        return {density, density / 1.001f, density * 1.001f};
    return {density, density / 1.3f, density * 2};
}

Raster* RasterSet::BestFor(const Wish& wish) {
    std::erase_if(rasters, [](const auto& raster) { return !raster->texture; });
    const auto best = std::ranges::min_element(rasters, {}, [&](const auto& raster) {
        // False sorts before true, so a raster that meets the wish beats one that does not. Among
        // equals the smaller ratio wins, and half the density is as far off as double.
        return std::pair(!wish.IsMetBy(*raster), Ratio(raster->density, wish.density));
    });
    return best == rasters.end() ? nullptr : best->get();
}

void RasterSet::Fulfil(float density) {
    Atlas& atlas = Atlas::Current();
    const float pixels = PixelsAt(density);
    // A refused picture of at most `pixelsPerFrame` is left for a later call to try again. Larger
    // ones go to the background, one at a time.
    if (atlas.Afford(pixels) || rasters.empty() || atlas.IsPatient())
        rasters.push_back(atlas.Add(artwork->Render(density), density));
    else if (pixels > Atlas::pixelsPerFrame && !coming)
        coming = Rendering::Start(artwork, density);
}

} // namespace Quarrow::Runtime
