/*
 * Sets the recipes for neon cubes and passes the events of the game on to the board's grid. The
 * falling piece and the stack replace their lists of cells there, and a hard drop adds a trail.
 * Clearing, dropping, wiping and bursts build on what the base class does, whereas the other
 * handlers only feed the grid.
 */
#include "themes/vektra3d/Vektra3dThemeBehaviour.h"

#include "app/log/L.h"
#include "game/board/MatrixView.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/vektra3d/GridVertexPaint.h"
#include "themes/vektra3d/VektraBoardObject.h"

namespace Quarrow::Vexa::Theme::NeonFuture {

namespace {

constexpr Span share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};
constexpr Shade black{.color = Color::Black()}, unseen{.color = {0, 0, 0, 0}};
constexpr Shade white{.color = Color::White()}, clearWhite{.color = {1, 1, 1, 0}};

} // namespace

const Registered<Vektra3dThemeBehaviour> registeredVektra3dThemeBehaviour;

Vektra3dThemeBehaviour::Vektra3dThemeBehaviour() {
    moveDownDelayFactor = 0.7f;
    lockFlashColor = {0.5f, 0.5f, 0.5f, 1};
    clearEnd = {.seconds = 0.1f, .timesD = 1};
    rowEffectStagger = 0.05f;
    rowEffectLength = rest;
    // Both steps wait for the same moment: the cells jump and turn invisible together, then appear
    // in their new place. If D is 0.5 and FD is 0.2, they fade in from 0.2 to 0.5 seconds.
    collapse = {{.wait = share, .moves = true}, {.wait = share, .length = rest, .color = {{unseen, black}}}};
    // The first step hides the new cells at once. Without it they would show until the second step
    // has waited.
    garbage = {{.color = {{clearWhite, clearWhite}}},
               {.wait = rest, .length = rest, .ease = Ease::CubicIn, .color = {{clearWhite, black}}}};
    trailEnd = TrailEnd::Shrink;
}

void Vektra3dThemeBehaviour::ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines,
                                               Action finishCallback) {
    RecipeThemeBehaviour::ClearLinesHandler(duration, monominos, lines, std::move(finishCallback));
    const std::string group = "Neon Theme Cleared Lines", end = std::to_string(lines.size()) + " rows is null";
    // The base class has already been called, so this stops nothing and only logs which prefab is
    // absent.
    for (std::size_t i = 0; i < lines.size(); ++i)
        if (!EntryOrLast(lineRemovedPrefab, i))
            L::Error(group, "Line Remove prefab for " + end);
    // Relies on at least one row, as size() - 1 would wrap round for an empty list.
    if (!EntryOrLast(rowClearedPrefab, lines.size() - 1))
        L::Error(group, "Rows Cleared prefab for " + end);
}

void Vektra3dThemeBehaviour::UpdateTetrominoHandler(Engine::Tetromino& tetromino) {
    Board()->Grid().UpdateFallingMinos(tetromino);
}

void Vektra3dThemeBehaviour::StartGateTransitionHandler(float /*duration*/) {
    // The grid isn't darkened at a stroke: the cells leave their list, and their glow decays.
    Board()->Grid().ClearFallingMinos();
}

void Vektra3dThemeBehaviour::ChangeBoardHandler(Engine::ChangeBoardReason, Engine::Monominos board) {
    Board()->Grid().UpdateBoardMinos(board);
}

void Vektra3dThemeBehaviour::HardDropTetrominoHandler(float duration, Engine::Tetromino& tetromino,
                                                      Point2Int startPoint, Point2Int dropPoint,
                                                      bool createsFullLines) {
    RecipeThemeBehaviour::HardDropTetrominoHandler(duration, tetromino, startPoint, dropPoint, createsFullLines);
    // The grid shows one trail at a time, so only that of the last cell would be seen.
    const Engine::PointList& cells = tetromino.MonominosPoints();
    // The points of the cells are relative to the piece. With a start of (4, 18), a drop to (4, 2)
    // and a cell at (1, 0), the trail lies in column 5 and covers the rows 18 to 3.
    const Point2Int cell = cells[cells.size() - 1], start = startPoint + cell;
    Board()->Grid().TrailHighlight((dropPoint + cell).y, start.y, start.x, trailAnimDuration / 2);
}

void Vektra3dThemeBehaviour::Wipe(Engine::Monomino& monomino, float wait, Timing timing) {
    const std::array cell{&monomino};
    // Lasts exactly as long as the wait, so that the cell is white when the wait is over.
    Play({{.length = {.seconds = wait}, .ease = Ease::CubicIn, .color = {{black, white}}}}, cell, timing);
    RecipeThemeBehaviour::Wipe(monomino, wait, timing);
}

Ref<ParticleSystem> Vektra3dThemeBehaviour::MakeBurst(Point2Int point) {
    const Ref<ParticleSystem> burst = RecipeThemeBehaviour::MakeBurst(point);
    const float height = float(point.y) / float(Vexa::MatrixView::HighestVisualRow);
    // If HighestVisualRow is 20, a burst in row 5 takes a quarter of the tint. Higher rows than
    // that limit stay at the full tint.
    burst->SetStartColor(Lerp(Color::White(), Board()->CurrentTint(), std::min(height, 1.0f)));
    return burst;
}

} // namespace Quarrow::Vexa::Theme::NeonFuture
