// All settings for a theme's answers to the engine's events. Each is a template field of the same name, and its default
// is what most themes do. Where a number picks an entry from a list, the last entry also stands for all higher numbers.
// An empty entry or list does nothing.
#pragma once

#include "themes/framework/recipe/CellStep.h"

namespace Quarrow::Vexa::Theme {

class LineMinoTrail;

/// The picture dips by some canvas units and grows by a factor, and then goes back.
struct CameraMove {
    float dip = 0, zoom = 1, duration = 0.3f;

    static void Fields(FieldList& f);
};

enum class TrailEnd { Fade, Shrink };

/// Where the impact's particles appear: across the trail's start, all over the trail, or under the piece.
enum class ImpactPlace { Start, Middle, Foot };

template <class T>
T EntryOrLast(const std::vector<T>& list, std::size_t index) {
    return list.empty() ? T() : list[std::min(index, list.size() - 1)];
}

struct ThemeRecipe {
    /// A template whose copies return to their pool by themselves. A copy that still plays when the next piece appears
    /// goes on behind all cells and the ghost.
    using Effect = Ref<ParticleSystem>;

    ThemeRecipe();
    static void Fields(FieldList& f);

    /// For `garbage`: cells that rest on black show at once, and flash white for a moment after the rise has begun.
    static CellSteps WhiteFlash(Span waitPerRow = {});

    /// The factor f for the spans of lock, clear, collapse and wipe, from 0 to 1. See Span.h.
    float moveDownDelayFactor = 0.75f;
    /// In the order I O S Z L J T G U.
    std::vector<Color> letterColors;
    /// Whether the camera bounces on hard drops, and when a piece can't move sideways.
    bool bouncesCamera = true;

    // A piece locks.
    Color lockFlashColor{0.33f, 0.33f, 0.33f, 1};
    CellSteps lock; // by default, from the flash to the cells' own colour

    // Rows are cleared. The number of rows picks the entry from each list but lineRemovedPrefab.
    CellSteps clear;
    Span clearEnd{.timesD = 1};            // when the cells' views go back to their pools
    std::optional<Vector3> rowsCloseTo;    // the scale to which each row shrinks as a whole
    bool fourRowsAsOne = false;            // four rows shrink as one, and only the fourth row's effect plays
    std::vector<Effect> lineRemovedPrefab; // on each row; its place among the cleared ones picks the entry
    float rowEffectStagger = 0;            // seconds from one row's effect to the next row's
    Span rowEffectLength;                  // the particles of a row's effect live at least for so long
    std::vector<Effect> rowClearedPrefab;  // in the middle of the rows
    Effect dravixTextPrefab;               // replaces it for four rows
    bool middleEffectInPieceColor = false;
    std::vector<Effect> confettiPrefab; // emits its count from every cell, in the look of the cell's letter
    std::vector<CameraMove> clearCamera;

    // The stack falls into the gap.
    CellSteps collapse; // by default, waits fD and slides for the rest
    Span collapseEnd{.timesD = 1};

    // Garbage comes. These two are the D and the f for the spans of rise and garbage.
    float garbageIntroDuration = 1, garbageIntroMoveFactor = 0.8f;
    CellSteps rise;    // the stack moves up; by default elastically, for fD
    CellSteps garbage; // the new cells; by default hidden for D-fD, and then growing for as long
    CameraMove garbageCamera;

    // A piece is dropped.
    Ref<LineMinoTrail> minoTrailPrefab;
    float trailAnimDuration = 0.6f;
    TrailEnd trailEnd = TrailEnd::Fade;
    Gradient iTrailGradient, jTrailGradient, lTrailGradient, oTrailGradient, sTrailGradient, tTrailGradient,
        zTrailGradient;
    std::optional<Gradient> trailGradient; // replaces the seven above
    Effect hardDropImpactPrefab;           // plays only with a trail
    ImpactPlace impactPlace = ImpactPlace::Middle;
    Effect hardDropEffectPrefab; // a beam over the piece's columns; a second system in it fills them with particles
    bool beamInLetterColor = false;

    // A battle wipes the board, row by row from the top.
    float vantorClearDuration = 1.5f;          // seconds for all rows, at most
    float vantorClearMinimum = 0.15f;          // seconds for each row, at most
    int vantorClearStagger = 1;                // a cell's turn varies at random by up to so many rows
    Ref<ParticleSystem> vantorMinoBurstPrefab; // not pooled: each cell makes a new copy
    CellSteps wipe;                            // begins at the cell's turn
    Span wipeEnd;                              // when the cell's view goes back to its pool, from its turn on
    CameraMove wipeCamera;                     // as the first row's turn comes
};

} // namespace Quarrow::Vexa::Theme
