// One thing that happens to every cell of an event. A theme's lock, clear, collapse and garbage are lists of such
// steps, in the order of their times. This collapse fades the cells out, puts them in their new rows, and then fades
// them in:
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

/// A colour of a cell: written as a colour, as "own" for the one that the cell has at rest, or as "flash" for the
/// theme's lockFlashColor. The two words may have an opacity, as in "own@0".
struct Shade {
    enum class Source { Given, Own, Flash };

    Source source = Source::Given;
    Color color = {}; // if the source isn't Given, a factor for its colour

    static Shade Parse(std::string_view text);

    Color Resolve(Color own, Color flash) const;
};

/// The start and the end of a change, written as "a to b", or as one value for both.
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
    // The step begins after the sum of these waits.
    Span wait = {};
    Span waitPerRow = {};             // for each row below the cell
    Span waitPerColumn = {};          // for each column away from the middle two
    Span waitPerColumnFromPiece = {}; // for each column away from the piece that locked last
    Span waitByChance = {};           // a random share of this

    // How the step goes. Without a length it jumps to its end.
    Span length = {};
    Easing ease = {};
    std::optional<Curve> curve = {}; // applied to the eased progress
    bool clamped = false;            // keeps the curve between 0 and 1

    // What the step changes.
    std::optional<Change<Shade>> color = {};
    std::optional<Change<Vector3>> scale = {};
    bool moves = false; // moves the view from where it stands to the cell's point

    // What happens as the step begins.
    Ref<ParticleSystem> effect = {}; // a template; a copy from its pool plays at the cell
    bool effectInLetterColor = false;
    std::string trigger = {}; // set on the cell's animator

    static void Fields(FieldList& f);
    void Finish() const;
};

using CellSteps = std::vector<CellStep>;

} // namespace Quarrow::Vexa::Theme
