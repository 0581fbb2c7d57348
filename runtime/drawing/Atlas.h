// Where rendered sprites are kept: the small ones side by side on one page, so that one draw call shows many.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/drawing/Bitmap.h"
#include "runtime/drawing/Shelves.h"
#include "runtime/drawing/Texture.h"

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

/// The page is made once and never grows: so much new memory would hold up a frame. What is too large for it, or finds
/// it full, gets a texture of its own.
class Atlas : public Service<Atlas> {
public:
    static constexpr int pageSide = 2048;
    /// The page is white here.
    static constexpr Vector2 whiteUv{2.0f / pageSide, 2.0f / pageSide};
    /// What may be rendered in one frame for sprites that have some other density to show meanwhile.
    static constexpr float pixelsPerFrame = 200'000;

    /// Makes room, which may move or drop any raster. In a patient frame all sprites get the density they want, however
    /// long that takes.
    void BeginFrame(bool patient);
    std::int64_t Frame() const { return frame; }
    bool IsPatient() const { return patient; }
    /// Until the next frame begins: for sprites that are rendered ahead of their use.
    void BePatient() { patient = true; }
    /// False when this frame has no time left for so many pixels.
    bool Afford(float pixels);

    std::shared_ptr<Raster> Add(const Bitmap& bitmap, float density);
    /// Null before the first small sprite.
    const Texture* Page() const { return page.get(); }
    std::size_t Bytes() const;

private:
    void Place(Raster& raster, Bitmap framed);
    std::optional<glm::ivec2> Reserve(glm::ivec2 size);
    void ClearPage();
    /// With its margin.
    static Bitmap CutOut(const Raster& raster);
    /// Keeps of the small rasters those that the last frame has shown.
    void Repack();
    template <class Test>
    void DropThose(Test test);

    std::shared_ptr<Texture> page;
    Shelves shelves{pageSide};
    std::vector<std::shared_ptr<Raster>> rasters;
    /// When a small raster found no room. Repacking waits until it is clear what has gone out of use with its coming.
    std::optional<std::int64_t> crowdedSince;
    std::int64_t frame = 0;
    float pixelsLeft = pixelsPerFrame;
    bool patient = false;
};

} // namespace Quarrow::Runtime
