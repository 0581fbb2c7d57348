// All that a theme chooses about its answers to the engine. Each setting is a field of its name; what a theme leaves
// out is what most themes do. A list that is picked from by a number gives its last entry for any higher one, and an
// empty entry or list stands for nothing.
#pragma once

#include "themes/framework/recipe/CellStep.h"

namespace Quarrow::Vexa::Theme {

class LineMinoTrail;

/// The picture dips by so many canvas units and grows by a factor, there and back.
struct CameraMove {
    float dip = 0, zoom = 1, duration = 0.3f;

    static void Fields(FieldList& f);
};

enum class TrailEnd { Fade, Shrink };
constexpr std::string_view NamesOf(TrailEnd) {
    return "fade shrink";
}

/// Across the trail's start, all over the trail, or under the piece.
enum class ImpactPlace { Start, Middle, Foot };
constexpr std::string_view NamesOf(ImpactPlace) {
    return "start middle foot";
}

struct ThemeRecipe {
    using Effect = Ref<ParticleSystem>; // a template that returns to its pool by itself

    ThemeRecipe();
    static void Fields(FieldList& f);

    /// The f of the spans of lock, clear, collapse and wipe, from 0 to 1.
    float moveDownDelayFactor = 0.75f;
    /// For I O S Z L J T G U.
    std::vector<Color> letterColors;
    /// On hard drops and at walls.
    bool bouncesCamera = true;

    // A piece locks.
    Color lockFlashColor{0.33f, 0.33f, 0.33f, 1};
    CellSteps lock; // from the flash to their own colour

    // Rows are cleared. Lists are picked from by the number of rows, but for lineRemovedPrefab.
    CellSteps clear;
    Span clearEnd{.timesD = 1};            // when the cells' views go back to their pools
    std::optional<Vector3> rowsCloseTo;    // the scale to which each row shrinks as a whole
    bool fourRowsAsOne = false;            // they close as one, and have the fourth row effect alone
    std::vector<Effect> lineRemovedPrefab; // on each row, by its place among the cleared ones
    float rowEffectStagger = 0;            // seconds from one of those to the next
    std::vector<Effect> rowClearedPrefab;  // in the middle of the rows
    bool middleEffectInPieceColor = false;
    std::vector<Effect> confettiPrefab; // emits its count from every cell, in the look of the cell's letter
    std::vector<CameraMove> clearCamera;

    // The stack falls into the gap.
    CellSteps collapse; // waits fD, and slides for the rest
    Span collapseEnd{.timesD = 1};

    // Garbage comes. The first two are the D and the f of these steps.
    float garbageIntroDuration = 1, garbageIntroMoveFactor = 0.8f;
    CellSteps rise;    // the stack: elastic for fD
    CellSteps garbage; // the new cells: unseen for D-fD, then they grow for as long

    // A piece is dropped.
    Ref<LineMinoTrail> minoTrailPrefab;
    float trailAnimDuration = 0.6f;
    TrailEnd trailEnd = TrailEnd::Fade;
    Gradient iTrailGradient, jTrailGradient, lTrailGradient, oTrailGradient, sTrailGradient, tTrailGradient,
        zTrailGradient;
    std::optional<Gradient> trailGradient; // in the place of those seven
    Effect hardDropImpactPrefab;           // goes with a trail
    ImpactPlace impactPlace = ImpactPlace::Middle;
    Effect hardDropEffectPrefab; // a beam over the piece's columns
    bool beamInLetterColor = false;

    // A battle wipes the board, row by row from the top.
    float vantorClearDuration = 1.5f;          // of all rows, at most
    float vantorClearMinimum = 0.15f;          // of one row, at most
    int vantorClearStagger = 1;                // by how many rows a cell may be early
    Ref<ParticleSystem> vantorMinoBurstPrefab; // made anew for each cell
    CellSteps wipe;                            // these two count from the cell's turn
    Span wipeEnd;
};

} // namespace Quarrow::Vexa::Theme
