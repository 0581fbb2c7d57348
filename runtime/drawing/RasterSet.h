// The rasters of one sprite at different densities. It decides when the sprite is rendered at another density.
#pragma once

#include "runtime/drawing/Artwork.h"
#include "runtime/drawing/Atlas.h"

namespace Quarrow::Runtime {

class Rendering;

/// A small picture is rendered at twice the density at which it is shown, so that it is sharp between pixels too. A
/// large one is rendered pixel for pixel, on another thread if there is another density to show until then. While the
/// size of a picture changes, a raster of a similar density will do.
class RasterSet {
public:
    explicit RasterSet(std::shared_ptr<const Artwork> artwork) : artwork(std::move(artwork)) {}

    /// Starts to render a picture of many pixels in the background, before it is first shown.
    void Expect(float shownDensity);
    const Raster& For(float shownDensity);

private:
    struct Wish {
        bool IsMetBy(const Raster& raster) const { return raster.density >= least && raster.density <= most; }

        float density, least, most;
    };

    bool IsLargeAt(float shownDensity) const;
    float PixelsAt(float density) const;
    Wish WishFor(float shownDensity);
    Raster* BestFor(const Wish& wish);
    void Fulfil(float density);

    std::shared_ptr<const Artwork> artwork;
    std::vector<std::shared_ptr<Raster>> rasters;
    std::shared_ptr<Rendering> coming;
    float steadyDensity = 0;
    std::int64_t steadySince = 0;
};

} // namespace Quarrow::Runtime
