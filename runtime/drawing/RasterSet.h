// The densities at which one sprite has been rendered, and the choice when to render another.
#pragma once

#include "runtime/drawing/Artwork.h"
#include "runtime/drawing/Atlas.h"

#include <future>

namespace Quarrow::Runtime {

/// A small picture is rendered twice as finely as it is shown, which keeps it sharp between pixels too. A large one is
/// rendered pixel for pixel, on another thread wherever that can be waited for. While a size changes, what is there
/// serves as long as it is near enough.
class RasterSet {
public:
    explicit RasterSet(std::shared_ptr<const Artwork> artwork) : artwork(std::move(artwork)) {}

    /// Begins on a large picture before it is first shown.
    void Expect(float shownDensity);
    const Raster& For(float shownDensity);

private:
    struct Wish {
        bool IsMetBy(const Raster& raster) const { return raster.density >= least && raster.density <= most; }

        float density, least, most;
    };

    bool IsLargeAt(float shownDensity) const;
    Wish WishFor(float shownDensity);
    Raster* BestFor(const Wish& wish);
    void Fulfil(float density);
    void Order(float density);

    std::shared_ptr<const Artwork> artwork;
    std::vector<std::shared_ptr<Raster>> rasters;
    std::future<Bitmap> coming;
    float comingDensity = 0;
    float steadyDensity = 0;
    std::int64_t steadySince = 0;
};

} // namespace Quarrow::Runtime
