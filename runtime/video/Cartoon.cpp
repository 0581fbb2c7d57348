/*
 * Paints a film for any given time, without state from one frame to the next. Finish turns the
 * text of each figure's tiles into a block of placed sprites, and Draw evaluates the curves and
 * walks down the tree of figures. Positions stay in world units until DrawBlock makes the rect of
 * a tile.
 */
#include "runtime/video/Cartoon.h"

#include "runtime/scene/FieldList.h"

#include <algorithm>
#include <ranges>

namespace Quarrow::Runtime {

namespace {

/// Draws figures as they are at one time.
struct CartoonPainter {
    // Carried figures get this figure's corner and faded tint, but neither its color nor its
    // scale. The early return hides them as well.
    void Draw(const Cartoon::Figure& figure, Vector2 origin, Color tint) const {
        tint.a *= figure.opacity(time);
        if (time < figure.from || time >= figure.until || tint.a <= 0)
            return;
        const Vector2 corner = origin + Vector2(figure.x(time), figure.y(time));
        DrawBlock(figure, corner, tint * figure.color);
        for (const Cartoon::Figure& carried : figure.carried)
            Draw(carried, corner, tint);
    }

    void DrawBlock(const Cartoon::Figure& figure, Vector2 corner, Color color) const {
        const Vector2 centre = corner + figure.blockSize * figure.tileSize / 2.0f;
        const Vector2 pitch = figure.tileSize * figure.scale(time), size = pitch * Vector2(1, figure.squeeze(time));
        for (const Cartoon::Figure::Tile& tile : figure.block) {
            // Tiles are placed from the block's centre outwards. In a block 3 tiles wide with
            // pitch 2, column 0 lies at (0 + 0.5 - 1.5) * 2 = -2 and column 2 at +2. The squeeze
            // changes only size, not pitch, so the middles of the tiles stay where they are.
            const Vector2 middle = centre + (tile.place + 0.5f - figure.blockSize / 2.0f) * pitch;
            const Rect place{(middle - size / 2.0f) * Sprite::unitsPerWorldUnit, size * Sprite::unitsPerWorldUnit};
            Mesh& mesh = list.Scratch();
            if (const Texture* texture = tile.sprite->AddTo(mesh, place, pixelsPerUnit))
                list.Add(mesh, toWorld, color, texture);
        }
    }

    DrawList& list;
    const Matrix4& toWorld;
    float pixelsPerUnit, time;
};

} // namespace

void Cartoon::Figure::Fields(FieldList& f) {
    f("sprite", &Figure::sprite)("tiles", &Figure::tiles)("tileSize", &Figure::tileSize)("color", &Figure::color);
    f("x", &Figure::x)("y", &Figure::y)("opacity", &Figure::opacity);
    f("scale", &Figure::scale)("squeeze", &Figure::squeeze);
    f("from", &Figure::from)("until", &Figure::until)("figure", &Figure::carried);
}

void Cartoon::Figure::Finish() {
    if (sprite.empty())
        return;
    // Without a "*" each tile has the same sprite, and its letter only marks that the place is
    // filled.
    const auto spriteOf = [&](char letter) {
        return Resources::Require<Sprite>(sprite.ends_with('*') ? sprite.substr(0, sprite.size() - 1) + letter
                                                                : sprite);
    };
    const std::vector<std::string_view> rows = Split(tiles, "/");
    // Rows are read from the last to the first because y points up, and blockSize.y counts them
    // meanwhile. "xxx/.x." puts one tile at (1, 0), then three at y = 1, and ends with the size
    // (3, 2).
    for (const std::string_view row : rows | std::views::reverse) {
        for (std::size_t column = 0; column < row.size(); ++column)
            if (row[column] != '.')
                block.push_back({spriteOf(row[column]), {float(column), blockSize.y}});
        blockSize = {std::max(blockSize.x, float(row.size())), blockSize.y + 1};
    }
}

std::shared_ptr<Cartoon> Cartoon::Load(const std::string& name) {
    const bool isPlain = name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-") == name.npos;
    return isPlain ? LoadRecord<Cartoon>("videos/" + name) : nullptr;
}

void Cartoon::Fields(FieldList& f) {
    f("view", &Cartoon::view)("length", &Cartoon::length)("figure", &Cartoon::figures);
}

void Cartoon::Draw(DrawList& list, const Matrix4& toWorld, Color tint, float time) const {
    constexpr float fadeSeconds = 0.25f;
    // In a film of 3 seconds, time 0.1 gives 0.1 / 0.25 = 0.4 of the alpha, and so does time 2.9.
    tint.a *= std::min(1.0f, std::min(time, length - time) / fadeSeconds);
    const CartoonPainter painter{list, toWorld, list.PixelsPerUnit(toWorld), time};
    for (const Figure& figure : figures)
        painter.Draw(figure, -view.min, tint);
}

} // namespace Quarrow::Runtime
