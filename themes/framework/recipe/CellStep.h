// One thing that happens to every cell of an event. A theme's lock, clear, collapse and garbage are lists of these, in
// the order of their times. This collapse fades the cells out, puts them in their new rows, and fades them in:
//
//     <collapse color="own to own@0" length="fD" ease="cubic-out"/>
//     <collapse moves="true" wait="fD"/>
//     <collapse color="own@0 to own" wait="fD" length="D-fD" ease="cubic-in"/>
#pragma once

#include "app/Names.h"
#include "runtime/motion/Curve.h"
#include "runtime/scene/FieldList.h"
#include "themes/framework/recipe/Span.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa::Theme {

/// Written as a colour, as "own" for the one that the cell rests on, or as "flash" for the theme's lockFlashColor. The
/// two words may have an opacity, as in "own@0".
struct Shade {
    enum class Source { Given, Own, Flash };

    Source source = Source::Given;
    Color color = {}; // multiplies that of another source

    static Shade Parse(std::string_view text);

    Color Resolve(Color own, Color flash) const;
};

/// Written as "a to b", or as one value for both.
template <class T>
struct Change {
    T from, to;

    static Change Parse(std::string_view text) {
        constexpr std::string_view word = " to ";
        const std::size_t at = text.find(word);
        const T first = Runtime::Parse<T>(Trim(text.substr(0, at)));
        return {first, at == text.npos ? first : Runtime::Parse<T>(Trim(text.substr(at + word.size())))};
    }
};

struct CellStep {
    // When it begins: the sum of these.
    Span wait = {};
    Span waitPerRow = {};             // from the floor
    Span waitPerColumn = {};          // from the middle two
    Span waitPerColumnFromPiece = {}; // from the piece that locked last
    Span waitByChance = {};           // at most

    // How it goes. Without a length it is a jump to its end.
    Span length = {};
    Easing ease = {};
    std::optional<Curve> curve = {}; // over the eased progress

    // What changes.
    std::optional<Change<Shade>> color = {};
    std::optional<Change<Vector3>> scale = {};
    bool moves = false; // from where the view stands to the cell's point

    // What happens as it begins.
    Ref<ParticleSystem> effect = {}; // from its pool
    bool effectInLetterColor = false;
    std::string trigger = {}; // of the cell's animator

    static void Fields(FieldList& f);
    void Finish() const;
};

using CellSteps = std::vector<CellStep>;

} // namespace Quarrow::Vexa::Theme
