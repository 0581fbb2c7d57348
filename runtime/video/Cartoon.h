// A short silent film of sprites that move along curves. It is the resource videos/<name>.xml:
//
//     <Cartoon view="0 0 10 8" length="3">
//       <figure sprite="cells/base/*" tiles="jj..oo/j...oo"/>
//       <figure sprite="cells/base/t" tiles="xxx/.x." x="3" y="1 6, 1.2 0 quad-in" until="2"/>
//     </Cartoon>
//
// Lengths are in world units with y up, and times in seconds. The film fades in at its start and out at its end.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/motion/Curve.h"

#include <limits>

namespace Quarrow::Runtime {

class FieldList;

class Cartoon {
public:
    /// A moving part of the film: a sprite, or a block of sprites.
    struct Figure {
        struct Tile {
            std::shared_ptr<const Sprite> sprite;
            Vector2 place; // in tiles, from the lower left
        };

        static void Fields(FieldList& f);
        void Finish();

        /// The path of the sprite. A "*" at its end stands for the letter of each tile. Without a sprite, the figure
        /// only carries other figures.
        std::string sprite;
        /// The rows of tiles from the top down, with "/" between them. "." is a gap.
        std::string tiles = "x";
        Vector2 tileSize{1};
        Color color;
        /// The position of the figure's lower left corner.
        Curve x, y;
        Curve opacity{{{.value = 1}}};
        /// `scale` resizes the whole block about its centre, `squeeze` the height of each tile about its own.
        Curve scale = opacity, squeeze = opacity;
        float from = 0, until = std::numeric_limits<float>::infinity();
        /// The field "figure". These figures are drawn after this one and move with its corner. They show only while it
        /// does, and fade with it.
        std::vector<Figure> carried;

        // Finish makes these from the fields.
        std::vector<Tile> block;
        Vector2 blockSize{}; // in tiles
    };

    /// Null unless the name has only lower-case letters, digits and hyphens, so a name from anywhere is safe to load.
    static std::shared_ptr<Cartoon> Load(const std::string& name);
    static void Fields(FieldList& f);

    float Length() const { return length; }
    /// In canvas units, like the size of a sprite.
    Vector2 Size() const { return view.size * Sprite::unitsPerWorldUnit; }
    /// The picture reaches from the origin to Size. Figures may stick out of it.
    void Draw(DrawList& list, const Matrix4& toWorld, Color tint, float time) const;

private:
    Rect view;
    float length = 0;
    std::vector<Figure> figures;
};

} // namespace Quarrow::Runtime
