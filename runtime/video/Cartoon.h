// A short silent film of sprites that move along curves: the resource videos/<name>.xml.
//
//     <Cartoon view="0 0 10 8" length="3">
//       <figure sprite="cells/*" tiles="jj..oo/j...oo"/>
//       <figure sprite="cells/t" tiles="xxx/.x." x="3" y="1 6, 1.2 0 quad-in" until="2"/>
//     </Cartoon>
//
// Lengths are in world units with y up, times in seconds. It fades in at its start and out at its end.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/motion/Curve.h"

#include <limits>

namespace Quarrow::Runtime {

class FieldList;

class Cartoon {
public:
    /// A sprite, or a block of them.
    struct Figure {
        struct Tile {
            std::shared_ptr<const Sprite> sprite;
            Vector2 place; // in tiles, from the lower left
        };

        static void Fields(FieldList& f);
        void Finish();

        /// A "*" at its end stands for the letter of each tile. Without a sprite the figure only carries others.
        std::string sprite;
        /// The rows from the top down with "/" between them; "." is a gap.
        std::string tiles = "x";
        Vector2 tileSize{1};
        Color color;
        /// Of its lower left corner.
        Curve x, y;
        Curve opacity{{{.value = 1}}};
        /// Of the whole block about its centre, and of each tile's height about its own.
        Curve scale = opacity, squeeze = opacity;
        float from = 0, until = std::numeric_limits<float>::infinity();
        /// The field "figure": drawn after it, from its corner, within its time and its opacity.
        std::vector<Figure> carried;

        // As understood.
        std::vector<Tile> block;
        Vector2 blockSize{}; // in tiles
    };

    /// None unless the name is of small letters, digits and hyphens alone, so it may come from anywhere.
    static std::shared_ptr<Cartoon> Load(const std::string& name);
    static void Fields(FieldList& f);

    float Length() const { return length; }
    /// In the units of sprites.
    Vector2 Size() const { return view.size * Sprite::unitsPerWorldUnit; }
    /// The picture reaches from the origin to its size. Figures may stick out of it.
    void Draw(DrawList& list, const Matrix4& toWorld, Color tint, float time) const;

private:
    Rect view;
    float length = 0;
    std::vector<Figure> figures;
};

} // namespace Quarrow::Runtime
