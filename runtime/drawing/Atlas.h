// Where rendered sprites are kept: the small ones side by side on shared pages, so that one draw call shows many.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/drawing/Bitmap.h"
#include "runtime/drawing/Texture.h"

#include <optional>

namespace Quarrow::Runtime {

/// A sprite at one density. Around it lie two transparent pixels; the first repeats a solid side.
struct Raster {
    enum class Side {
        Free,    // the art keeps away from it
        Touched, // in places, or faintly
        Solid    // opaque from end to end
    };
    static constexpr int margin = 2;

    TextureRegion Region() const {
        return {texture.get(), {Vector2(corner) / texture->Size(), Vector2(size) / texture->Size()}};
    }

    float density = 0;
    glm::ivec2 size;
    Side sides[2][2]{};               // along each axis, the lower and the upper one
    std::shared_ptr<Texture> texture; // none once the atlas has dropped it
    glm::ivec2 corner;
    std::int64_t lastUse = 0;
};

class Atlas : public Service<Atlas> {
public:
    static constexpr int pageSide = 2048;
    /// Every page is white here.
    static constexpr Vector2 whiteUv{2.0f / pageSide, 2.0f / pageSide};
    /// What may be rendered in one frame for sprites that have some other density to show meanwhile.
    static constexpr float pixelsPerFrame = 200'000;

    /// Makes room, which may move or drop any raster. In a patient frame all sprites get the density they want, however
    /// long that takes.
    void BeginFrame(bool patient);
    std::int64_t Frame() const { return frame; }
    bool IsPatient() const { return patient; }
    /// False when this frame has no time left for so many pixels.
    bool Afford(float pixels);

    std::shared_ptr<Raster> Add(const Bitmap& bitmap, float density);
    bool IsPage(const Texture* texture) const;
    std::size_t Bytes() const;

private:
    struct Shelf {
        int y, height, used;
    };
    struct Page {
        std::shared_ptr<Texture> texture;
        std::vector<Shelf> shelves;

        std::optional<glm::ivec2> Reserve(glm::ivec2 size);
    };

    void Place(Raster& raster, const Bitmap& framed);
    void AddPage();
    void Repack();
    /// Of the rasters on pages, or of the others, those that were not shown for so many frames.
    void Drop(bool onPages, std::int64_t frames);

    std::vector<Page> pages;
    std::vector<std::shared_ptr<Raster>> rasters;
    std::size_t pagesBeforeRepack = 2;
    std::int64_t frame = 0;
    float pixelsLeft = pixelsPerFrame;
    bool patient = false;
};

} // namespace Quarrow::Runtime
