#include "runtime/drawing/Sprite.h"

#include "runtime/core/Screen.h"
#include "runtime/drawing/Gpu.h"
#include "runtime/drawing/RasterSet.h"
#include "runtime/scene/Resources.h"

#include <algorithm>
#include <array>

namespace Quarrow::Runtime {
namespace {

/// The pixels of a canvas unit.
float NaturalDensity() {
    constexpr float unitsAcrossScreen = 320;
    return Screen::Size().x / unitsAcrossScreen;
}

/// Where the mesh is cut along one axis: at a distance into the place, and so many texels into the raster.
struct Cut {
    float at, texel;
};

struct Cuts {
    void Add(Cut cut) {
        if (count > 0)
            cut.at = std::max(cut.at, items[count - 1].at);
        items[count++] = cut;
    }

    std::array<Cut, 10> items;
    std::size_t count = 0;
};

/// How one axis of a picture lies in its place.
struct Stretch {
    Stretch(float length, float picture, std::array<float, 2> slice, float borderScale, float pixelsPerUnit)
        : length(length), picture(picture), pixel(1 / pixelsPerUnit), scale(length / picture) {
        if (const float total = slice[0] + slice[1]; total > 0 && borderScale > 0) {
            borders = slice;
            scale = std::min(borderScale, length / total);
        }
    }

    float Density() const { return scale / pixel; }
    float Border(std::size_t end) const { return borders[end] * scale; }

    Cuts CutFor(const Raster& raster, Axis axis) const {
        const auto texels = float(raster.size[axis]);
        const Cuts low = FromEnd(0, raster.sides[axis][0], texels), high = FromEnd(1, raster.sides[axis][1], texels);
        Cuts cuts = low;
        for (std::size_t i = high.count; i-- > 0;)
            cuts.Add({length - high.items[i].at, texels - high.items[i].texel});
        return cuts;
    }

    float length, picture, pixel;
    float scale; // of the borders, or of all of it when there are none
    std::array<float, 2> borders{};

private:
    /// From outside the place to where its middle begins.
    Cuts FromEnd(std::size_t end, Raster::Side side, float texels) const {
        const float texelsPerUnit = texels / picture;
        const float middle = picture - borders[0] - borders[1];
        const float middleScale = middle > 0 ? (length - (borders[0] + borders[1]) * scale) / middle : scale;
        Cuts cuts = Rim(side, (borders[end] > 0 ? scale : middleScale) / texelsPerUnit);
        if (borders[end] > 0) {
            const Cut border{Border(end), borders[end] * texelsPerUnit};
            cuts.Add(border);
            // A stretched middle keeps away from the border's texels, which it would smear.
            if (middleScale > 1.5f * scale)
                cuts.Add({border.at, border.texel + std::min(1.0f, middle * texelsPerUnit / 2)});
        }
        return cuts;
    }

    /// The edge fades into the raster's margin within a pixel. A solid side does so outside the place only, so that
    /// nothing shows between neighbours.
    Cuts Rim(Raster::Side side, float texel) const {
        Cuts cuts;
        if (side == Raster::Side::Solid) {
            cuts.Add({-pixel / 2, -1.5f});
            cuts.Add({0, -0.5f});
            cuts.Add({0, 0});
        } else if (side == Raster::Side::Free)
            cuts.Add({0, 0});
        else if (texel > 0.35f * pixel && texel < 1.02f * pixel)
            cuts.Add({-texel / 2, -0.5f});
        else {
            const float inside = std::min(pixel, length) / 2;
            cuts.Add({-pixel / 2, -0.5f});
            cuts.Add({inside, texel > 0 ? std::max(0.5f, inside / texel) : 0.5f});
        }
        return cuts;
    }
};

/// Leaves out the cells in the hole, which is relative to the place.
void AddGrid(Mesh& mesh, const Rect& place, const Raster& raster, const Cuts& columns, const Cuts& rows,
             const Rect& hole) {
    const std::size_t first = mesh.vertices.size();
    const Vector2 perTexel = 1.0f / raster.texture->Size(), perUnit = 1.0f / place.size;
    for (std::size_t y = 0; y < rows.count; ++y)
        for (std::size_t x = 0; x < columns.count; ++x) {
            const Cut &column = columns.items[x], &row = rows.items[y];
            const Vector2 at(column.at, row.at), texel(column.texel, row.texel);
            mesh.vertices.push_back(
                {Vector3(place.min + at, 0), (Vector2(raster.corner) + texel) * perTexel, {}, at * perUnit});
            if (x == 0 || y == 0)
                continue;
            const Vector2 before(columns.items[x - 1].at, rows.items[y - 1].at);
            if (at.x > before.x && at.y > before.y && !hole.Contains((before + at) / 2.0f))
                mesh.JoinCell(first + (y - 1) * columns.count + x - 1, columns.count);
        }
}

} // namespace

std::shared_ptr<Sprite> Sprite::Load(const std::string& path) {
    std::shared_ptr<const Artwork> artwork = Artwork::Load(path);
    return artwork ? std::make_shared<Sprite>(path, std::move(artwork)) : nullptr;
}

Sprite::Sprite(std::string name, std::shared_ptr<const Artwork> artwork)
    : name(std::move(name)),
      artwork(artwork),
      rasters(std::make_unique<RasterSet>(artwork)),
      sheet(artwork->frame ? Resources::Require<Texture>(artwork->sheet.empty() ? this->name : artwork->sheet)
                           : nullptr) {
    if (sheet)
        sheet->shrinks = true;
    else if (Gpu::Exists())
        rasters->Expect(NaturalDensity());
}

Sprite::~Sprite() = default;

Vector2 Sprite::Size() const {
    return artwork->frame ? artwork->frame->size : artwork->size;
}

Insets Sprite::Slice() const {
    return artwork->slice;
}

Vector2 Sprite::Pivot() const {
    return artwork->pivot;
}

Rect Sprite::TextureRect() const {
    const Rect frame = artwork->frame.value_or(Rect{{}, artwork->size});
    return {frame.min / artwork->size, frame.size / artwork->size};
}

TextureRegion Sprite::Region(float pixelsPerUnit) const {
    return sheet ? TextureRegion{sheet.get(), TextureRect()} : rasters->For(pixelsPerUnit).Region();
}

const Texture* Sprite::AddTo(Mesh& mesh, const Rect& place, Vector2 pixelsPerPlaceUnit, float borderScale) const {
    if (place.IsEmpty() || !(pixelsPerPlaceUnit.x > 1e-6f && pixelsPerPlaceUnit.y > 1e-6f))
        return nullptr;
    if (sheet) {
        mesh.AddQuad(place, TextureRect());
        return sheet.get();
    }
    const Insets slice = Slice();
    const Stretch x(place.size.x, Size().x, {slice.left, slice.right}, borderScale, pixelsPerPlaceUnit.x);
    const Stretch y(place.size.y, Size().y, {slice.bottom, slice.top}, borderScale, pixelsPerPlaceUnit.y);
    // What is stretched or squashed along one axis only takes its density from the other.
    const Raster& raster = rasters->For(
        std::clamp(NaturalDensity(), std::min(x.Density(), y.Density()), std::max(x.Density(), y.Density())));
    const Rect middle = Rect::Between({x.Border(0), y.Border(0)}, place.size - Vector2(x.Border(1), y.Border(1)));
    AddGrid(mesh, place, raster, x.CutFor(raster, Horizontal), y.CutFor(raster, Vertical),
            artwork->hollow ? middle : Rect());
    return raster.texture.get();
}

} // namespace Quarrow::Runtime
