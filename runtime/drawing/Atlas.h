// Keeps rendered sprites. The small ones share one texture, the page, so that a single draw call can show many.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/drawing/Bitmap.h"
#include "runtime/drawing/Shelves.h"
#include "runtime/drawing/Texture.h"

#include <queue>

namespace Quarrow::Runtime {

class Sprite;

/// A sprite, rendered at one density. It has a margin of two transparent pixels all around, but next to a solid side,
/// the inner pixel of the margin repeats that side.
struct Raster {
    enum class Side {
        Free,    // transparent from end to end
        Touched, // covered in places, or faintly
        Solid    // opaque from end to end
    };
    static constexpr int margin = 2;

    TextureRegion Region() const {
        return {texture.get(), {Vector2(corner) / texture->Size(), Vector2(size) / texture->Size()}};
    }

    float density = 0;
    glm::ivec2 size;
    Side sides[2][2]{};               // for each axis, the side at its lower end and at its upper end
    std::shared_ptr<Texture> texture; // null once the atlas has dropped the raster
    glm::ivec2 corner;
    std::int64_t lastUse = 0;
};

/// The page is created once and never grows, because so much new memory would hold up a frame. A sprite that is too
/// large for it, or finds it full, gets a texture of its own.
class Atlas : public Service<Atlas> {
public:
    static constexpr int pageSide = 2048;
    /// A white spot on the page, which lets plain colours share a draw call with sprites.
    static constexpr Vector2 whiteUv{2.0f / pageSide, 2.0f / pageSide};
    /// How many pixels may be rendered in one frame for sprites that can show another density until then.
    static constexpr float pixelsPerFrame = 50'000;

    /// Makes room, for which it may move or drop any raster. In a patient frame all sprites get the density that they
    /// need, however long that takes.
    void BeginFrame(bool patient);
    std::int64_t Frame() const { return frame; }
    bool IsPatient() const { return patient; }
    /// Has the sprite rendered at this density before it is needed. Each frame does this for one sprite.
    void Expect(std::shared_ptr<const Sprite> sprite, float density) { expected.emplace(std::move(sprite), density); }
    /// Takes the pixels from the frame's budget, or returns false if it has too few left.
    bool Afford(float pixels);

    std::shared_ptr<Raster> Add(const Bitmap& bitmap, float density);
    /// Null until the first small sprite is rendered.
    const Texture* Page() const { return page.get(); }
    std::size_t Bytes() const;

private:
    void RenderExpected();
    void Place(Raster& raster, Bitmap framed);
    std::optional<glm::ivec2> Reserve(glm::ivec2 size);
    void ClearPage();
    /// Copies the raster from its texture, with its margin.
    static Bitmap CutOut(const Raster& raster);
    /// Lays out the page anew, without the small rasters that the last frame didn't show.
    void Repack();
    template <class Test>
    void DropThose(Test test);

    std::shared_ptr<Texture> page;
    Shelves shelves{pageSide};
    std::vector<std::shared_ptr<Raster>> rasters;
    std::queue<std::pair<std::shared_ptr<const Sprite>, float>> expected;
    /// The frame in which a small raster first found no room. Repacking waits for some more frames, until it is clear
    /// which rasters have gone out of use.
    std::optional<std::int64_t> crowdedSince;
    std::int64_t frame = 0;
    float pixelsLeft = pixelsPerFrame;
    bool patient = false;
};

} // namespace Quarrow::Runtime
