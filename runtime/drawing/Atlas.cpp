/*
 * Rendered sprites are kept here as rasters, each in a rectangle of the shared page or in a
 * texture of its own. Add measures a bitmap's sides, gives it a margin and places it, and
 * BeginFrame decides once a frame what stays. Sprites share ownership of the rasters, so one that
 * is dropped while still held is marked by a null texture. Repacking changes textures and corners,
 * so a region from one frame must not be used in the next.
 */
#include "runtime/drawing/Atlas.h"

#include "runtime/core/Log.h"
#include "runtime/drawing/Renderer.h"
#include "runtime/drawing/Sprite.h"

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

constexpr int whiteSide = 4;
// Without the margin: a picture of 1024 x 320 takes 1028 x 324 pixels of the page.
constexpr glm::ivec2 largestOnPage{1024, 320};
constexpr std::size_t roomyBytes = 96 << 20;
constexpr std::int64_t framesBeforeRepack = 30;
constexpr std::int64_t framesKeptWithRoom = 10 * 60 * 60; // so that home needs nothing new after a game

int Length(const Bitmap& bitmap, int axis) {
    return axis == Horizontal ? bitmap.width : bitmap.height;
}

/// A pixel of the column or row that lies at `across` on the axis.
glm::ivec2 OnLine(int axis, int across, int along) {
    return axis == Horizontal ? glm::ivec2(across, along) : glm::ivec2(along, across);
}

// An alpha of 250 already counts as opaque, but a single pixel of 249 makes the whole side
// Touched.
Raster::Side SideOf(const Bitmap& bitmap, int axis, int end) {
    int least = 255, most = 0;
    for (int along = 0; along < Length(bitmap, 1 - axis); ++along) {
        const glm::ivec2 at = OnLine(axis, end * (Length(bitmap, axis) - 1), along);
        least = std::min<int>(least, bitmap.Pixel(at.x, at.y)[3]);
        most = std::max<int>(most, bitmap.Pixel(at.x, at.y)[3]);
    }
    return least >= 250 ? Raster::Side::Solid : most > 0 ? Raster::Side::Touched : Raster::Side::Free;
}

void CopyLine(Bitmap& bitmap, int axis, int from, int to) {
    for (int along = 0; along < Length(bitmap, 1 - axis); ++along) {
        const glm::ivec2 source = OnLine(axis, from, along), target = OnLine(axis, to, along);
        std::copy_n(bitmap.Pixel(source.x, source.y), Bitmap::channels, bitmap.Pixel(target.x, target.y));
    }
}

Bitmap WithMargin(const Bitmap& bitmap, const Raster& raster) {
    constexpr int margin = Raster::margin;
    Bitmap framed(bitmap.width + 2 * margin, bitmap.height + 2 * margin);
    for (int y = 0; y < bitmap.height; ++y)
        std::copy_n(bitmap.Pixel(0, y), bitmap.width * Bitmap::channels, framed.Pixel(margin, margin + y));
    // Lines are copied over the full framed length, so the vertical pass also copies what the
    // horizontal one put in the margin. If the left and lower sides are solid, pixel (1, 1) is
    // thereby filled too.
    for (const int axis : {Horizontal, Vertical}) {
        const int last = margin + raster.size[axis] - 1;
        if (raster.sides[axis][0] == Raster::Side::Solid)
            CopyLine(framed, axis, margin, margin - 1);
        if (raster.sides[axis][1] == Raster::Side::Solid)
            CopyLine(framed, axis, last, last + 1);
    }
    return framed;
}

bool IsSmall(const Raster& raster) {
    return raster.size.x <= largestOnPage.x && raster.size.y <= largestOnPage.y;
}

} // namespace

template <class Test>
void Atlas::DropThose(Test test) {
    // The texture is cleared first because sprites may still hold the raster after it leaves the
    // list.
    for (const auto& raster : rasters)
        if (test(*raster))
            raster->texture = nullptr;
    std::erase_if(rasters, [](const auto& raster) { return !raster->texture; });
}

void Atlas::BeginFrame(bool isPatient) {
    ++frame;
    patient = isPatient;
    pixelsLeft = pixelsPerFrame;
    if (crowdedSince && frame - *crowdedSince > framesBeforeRepack)
        Repack();
    // This comes before Bytes(), so that abandoned rasters don't count as memory in use.
    std::erase_if(rasters, [](const auto& raster) { return raster.use_count() == 1; }); // their sprites are gone
    const std::int64_t framesKept = Bytes() > roomyBytes ? 1 : framesKeptWithRoom;
    // Rasters on the page are spared, since dropping them frees no memory. The frame number has
    // already gone up, so a raster shown in the last frame has a difference of 1 and stays.
    DropThose([&](const Raster& raster) { return raster.texture != page && frame - raster.lastUse > framesKept; });
    RenderExpected();
}

void Atlas::RenderExpected() {
    // A sprite that already has its density adds no raster, so the loop goes on to the next until
    // one is really rendered.
    for (const std::size_t before = rasters.size(); !expected.empty() && rasters.size() == before;) {
        const auto [sprite, density] = std::move(expected.front());
        expected.pop();
        Guarded("rendering a sprite ahead", [&, &sprite = sprite, density = density] { sprite->Region(density); });
    }
}

bool Atlas::Afford(float pixels) {
    // A refusal takes nothing: after 40,000 of the 50,000 pixels, another 40,000 are refused, but
    // 10,000 still fit.
    if (pixels > pixelsLeft)
        return false;
    pixelsLeft -= pixels;
    return true;
}

std::shared_ptr<Raster> Atlas::Add(const Bitmap& bitmap, float density) {
    auto raster = std::make_shared<Raster>();
    raster->density = density;
    raster->size = {bitmap.width, bitmap.height};
    raster->lastUse = frame;
    for (const int axis : {Horizontal, Vertical})
        for (const int end : {0, 1})
            raster->sides[axis][end] = SideOf(bitmap, axis, end);
    // WithMargin reads the size and the sides, so both must be set by now.
    Place(*raster, WithMargin(bitmap, *raster));
    ++Renderer::Current().counters.renderedSprites;
    return rasters.emplace_back(std::move(raster));
}

std::size_t Atlas::Bytes() const {
    std::size_t bytes = page ? page->bytes.size() : 0;
    for (const auto& raster : rasters)
        if (raster->texture != page)
            bytes += raster->texture->bytes.size();
    return bytes;
}

void Atlas::Place(Raster& raster, Bitmap framed) {
    const std::optional<glm::ivec2> corner = IsSmall(raster) ? Reserve(framed.Size()) : std::nullopt;
    if (corner)
        page->Write(corner->x, corner->y, framed.width, framed.height, framed.bytes);
    raster.texture = corner ? page : std::make_shared<Texture>(std::move(framed));
    // The corner is that of the picture inside its margin, on the page as in a texture of its own,
    // where it is (2, 2). CutOut relies on this.
    raster.corner = corner.value_or(glm::ivec2()) + Raster::margin;
}

std::optional<glm::ivec2> Atlas::Reserve(glm::ivec2 size) {
    if (!page) {
        page = std::make_shared<Texture>(pageSide, pageSide);
        page->Write(0, 0, whiteSide, whiteSide,
                    std::vector<std::uint8_t>(whiteSide * whiteSide * Bitmap::channels, 255));
        ClearPage();
    }
    const std::optional<glm::ivec2> corner = shelves.Reserve(size);
    // Only the first failure is noted. Later ones would otherwise keep postponing the repacking.
    if (!corner && !crowdedSince)
        crowdedSince = frame;
    return corner;
}

void Atlas::ClearPage() {
    shelves.Clear();
    // The white pixels are written only once, so this must be the first reservation after
    // clearing, to cover the same corner again.
    shelves.Reserve(glm::ivec2(whiteSide));
}

Bitmap Atlas::CutOut(const Raster& raster) {
    const glm::ivec2 corner = raster.corner - Raster::margin, size = raster.size + 2 * Raster::margin;
    const Texture& texture = *raster.texture;
    Bitmap framed(size.x, size.y);
    for (int y = 0; y < size.y; ++y)
        std::copy_n(&texture.bytes[texture.Offset(corner.x, corner.y + y)], size.x * Bitmap::channels,
                    framed.Pixel(0, y));
    return framed;
}

void Atlas::Repack() {
    DropThose([&](const Raster& raster) { return IsSmall(raster) && frame - raster.lastUse > 1; });
    std::ranges::stable_sort(rasters, std::greater(), [](const auto& raster) { return raster->size.y; });
    // Every small raster is copied before any is placed, because placing one may overwrite the old
    // pixels of another. Those with their own texture get a new chance at the page.
    std::vector<std::pair<Raster*, Bitmap>> moving;
    for (const auto& raster : rasters)
        if (IsSmall(*raster))
            moving.emplace_back(raster.get(), CutOut(*raster));

    ClearPage();
    for (auto& [raster, framed] : moving)
        Place(*raster, std::move(framed));
    // Placing may have set this again. If the page is still too full, the wait starts anew with
    // the next raster that finds no room.
    crowdedSince.reset();
}

} // namespace Quarrow::Runtime
