#include "runtime/drawing/Atlas.h"

#include "runtime/drawing/Renderer.h"

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

constexpr int whiteSide = 4, mostPixelsOnPage = 640 * 640;
constexpr std::size_t roomyBytes = 96 << 20;
constexpr std::int64_t framesKeptOnRepack = 120, framesKeptWithRoom = 60 * 60;

int Length(const Bitmap& bitmap, int axis) {
    return axis == Horizontal ? bitmap.width : bitmap.height;
}

/// A pixel of the column or row that lies at `across` on the axis.
glm::ivec2 OnLine(int axis, int across, int along) {
    return axis == Horizontal ? glm::ivec2(across, along) : glm::ivec2(along, across);
}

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
    for (const int axis : {Horizontal, Vertical}) {
        const int last = margin + raster.size[axis] - 1;
        if (raster.sides[axis][0] == Raster::Side::Solid)
            CopyLine(framed, axis, margin, margin - 1);
        if (raster.sides[axis][1] == Raster::Side::Solid)
            CopyLine(framed, axis, last, last + 1);
    }
    return framed;
}

} // namespace

void Atlas::BeginFrame(bool isPatient) {
    ++frame;
    patient = isPatient;
    pixelsLeft = pixelsPerFrame;
    if (pages.size() > pagesBeforeRepack)
        Repack();
    Drop(false, Bytes() > roomyBytes ? 1 : framesKeptWithRoom);
}

bool Atlas::Afford(float pixels) {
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
    Place(*raster, WithMargin(bitmap, *raster));
    ++Renderer::Current().counters.renderedSprites;
    return rasters.emplace_back(std::move(raster));
}

bool Atlas::IsPage(const Texture* texture) const {
    return std::ranges::any_of(pages, [&](const Page& page) { return page.texture.get() == texture; });
}

std::size_t Atlas::Bytes() const {
    std::size_t bytes = pages.size() * pageSide * pageSide * Bitmap::channels;
    for (const auto& raster : rasters)
        if (!IsPage(raster->texture.get()))
            bytes += raster->texture->bytes.size();
    return bytes;
}

std::optional<glm::ivec2> Atlas::Page::Reserve(glm::ivec2 size) {
    auto shelf = std::ranges::find_if(shelves, [&](const Shelf& s) {
        return size.y <= s.height && size.y >= s.height * 2 / 3 && s.used + size.x <= pageSide;
    });
    if (shelf == shelves.end()) {
        const int top = shelves.back().y + shelves.back().height;
        if (top + size.y > pageSide)
            return std::nullopt;
        shelf = shelves.insert(shelf, {top, size.y, 0});
    }
    return glm::ivec2(std::exchange(shelf->used, shelf->used + size.x), shelf->y);
}

void Atlas::Place(Raster& raster, const Bitmap& framed) {
    const glm::ivec2 size(framed.width, framed.height);
    std::optional<glm::ivec2> corner;
    if (size.x * size.y > mostPixelsOnPage || size.x > pageSide || size.y > pageSide / 3) {
        raster.texture = std::make_shared<Texture>(size.x, size.y);
        corner.emplace(0);
    }
    for (std::size_t page = 0; !corner; ++page) {
        if (page == pages.size())
            AddPage();
        corner = pages[page].Reserve(size);
        raster.texture = pages[page].texture;
    }
    raster.texture->Write(corner->x, corner->y, size.x, size.y, framed.bytes);
    raster.corner = *corner + Raster::margin;
}

void Atlas::AddPage() {
    pages.push_back({std::make_shared<Texture>(pageSide, pageSide), {{0, whiteSide, whiteSide}}});
    const std::vector<std::uint8_t> white(whiteSide * whiteSide * Bitmap::channels, 255);
    pages.back().texture->Write(0, 0, whiteSide, whiteSide, white);
}

void Atlas::Repack() {
    Drop(true, framesKeptOnRepack);
    std::vector<Raster*> moving;
    for (const auto& raster : rasters)
        if (IsPage(raster->texture.get()))
            moving.push_back(raster.get());
    std::ranges::stable_sort(moving, std::greater(), [](const Raster* raster) { return raster->size.y; });

    pages.clear();
    for (Raster* raster : moving) {
        const glm::ivec2 corner = raster->corner - Raster::margin, size = raster->size + 2 * Raster::margin;
        const Texture& old = *raster->texture;
        Bitmap framed(size.x, size.y);
        for (int y = 0; y < size.y; ++y)
            std::copy_n(&old.bytes[old.Offset(corner.x, corner.y + y)], size.x * Bitmap::channels, framed.Pixel(0, y));
        Place(*raster, framed);
    }
    pagesBeforeRepack = pages.size() + 1;
}

void Atlas::Drop(bool onPages, std::int64_t frames) {
    for (const auto& raster : rasters)
        if (frame - raster->lastUse > frames && IsPage(raster->texture.get()) == onPages)
            raster->texture = nullptr;
    std::erase_if(rasters, [](const auto& raster) { return !raster->texture; });
}

} // namespace Quarrow::Runtime
