// Full rows go: their sound, their effects, the camera, and their cells.
#include "engine/Grid.h"
#include "game/board/MatrixView.h"
#include "game/board/MonominoObject.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/framework/DravixThemeAudio.h"
#include "themes/framework/recipe/RecipeBoardObject.h"
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

#include <numeric>

namespace Quarrow::Vexa::Theme {

// Needs at least one line: the lists are read at the number of lines less one, and AnchorOf
// divides by that number.
void RecipeThemeBehaviour::ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines,
                                             Action finishCallback) {
    if (HasEnded())
        return;
    const std::vector<Cell> cells = CellsOf(monominos);
    const std::vector<Band> bands = BandsOf(lines);
    RemoveCells(cells, bands, duration, std::move(finishCallback)); // first: a faulty effect must not keep them
    PlayClearSound(lines.size());
    PlayClearEffects(lines, bands, duration);
    ThrowConfetti(lines, cells);
    MoveCamera(EntryOrLast(clearCamera, lines.size() - 1));
    if (board)
        board->OnClearLines(int(lines.size()));
}

void RecipeThemeBehaviour::RemoveCells(const std::vector<Cell>& cells, const std::vector<Band>& bands, float duration,
                                       Action finishCallback) {
    const Timing timing{duration, moveDownDelayFactor};
    for (const Cell& cell : cells) {
        // The piece that filled the rows has only just begun to flash, which would bring its cells back into sight.
        motions.Complete(cell.view, CellAspect::Color);
        Play(clear, cell, timing);
    }
    if (rowsCloseTo)
        for (const Band& band : bands)
            CloseBand(band, cells, duration);

    // Holds its own copy of the cells, since it may run after the handler has returned. The
    // motions are dropped before the callback, so that none goes on with a view that the callback
    // may give away.
    const auto finish = [this, cells, finishCallback] {
        for (const Cell& cell : cells)
            motions.Drop(cell.view);
        finishCallback();
    };
    // With a clearEnd of zero the callback runs within this call, before the sound and the effects
    // of ClearLinesHandler. ThrowConfetti, which comes later, reads only the points and letters of
    // the cells, not their views.
    if (timing(clearEnd) <= 0)
        finish();
    else
        Delay(timing(clearEnd), finish);
}

// Rows 2, 3 and 5 have their anchor at height 3.33, which need not be the middle of a row. Across,
// it is the middle of the grid: 4.5 for ten columns.
Vector3 RecipeThemeBehaviour::AnchorOf(Rows lines) const {
    const float meanRow = float(std::accumulate(lines.begin(), lines.end(), 0)) / float(lines.size());
    return MatrixView()->Object().ToWorld({(Engine::GridWidth - 1) / 2.0f, meanRow, -0.5f});
}

// The index chooses the entry of lineRemovedPrefab. Four rows taken as one use index 3, the entry
// that the fourth row would have on its own; otherwise each row has a band, counted from 0.
std::vector<RecipeThemeBehaviour::Band> RecipeThemeBehaviour::BandsOf(Rows lines) const {
    if (fourRowsAsOne && lines.size() > 3)
        return {{.index = 3, .anchor = AnchorOf(lines), .isFourRows = true}};
    std::vector<Band> bands;
    for (std::size_t i = 0; i < lines.size(); ++i)
        bands.push_back({.index = i, .anchor = AnchorOf(lines.subspan(i, 1)), .isFourRows = false});
    return bands;
}

void RecipeThemeBehaviour::PlayClearSound(std::size_t rows) const {
    const DravixThemeAudio& sounds = Sounds();
    PlaySound(rows == 2   ? sounds.clear2LinesAudio
              : rows == 3 ? sounds.clear3LinesAudio
              : rows == 4 ? sounds.clear4LinesAudio
                          : sounds.clear1LineAudio);
}

void RecipeThemeBehaviour::PlayClearEffects(Rows lines, const std::vector<Band>& bands, float duration) {
    // Both ends of the particles' lifetime are raised to this. With a least life of 0.4, a range
    // from 0.2 to 0.6 becomes 0.4 to 0.6.
    const float leastLife = Timing{duration, moveDownDelayFactor}(rowEffectLength);
    float delay = 0;
    for (const Band& band : bands) {
        if (const Effect prefab = EntryOrLast(lineRemovedPrefab, band.index)) {
            ParticleSystem& effect = TakeEffect(prefab, band.anchor);
            effect.startDelay += delay;
            effect.lifetime = {std::max(effect.lifetime.from, leastLife), std::max(effect.lifetime.to, leastLife)};
            effect.Play();
        }
        // Grows even for a band without an effect, so the later bands keep their places: a stagger
        // of 0.05 gives 0, 0.05, 0.1 and 0.15.
        delay += rowEffectStagger;
    }
    const bool hasOwn = lines.size() > 3 && dravixTextPrefab;
    if (const Effect prefab = hasOwn ? dravixTextPrefab : EntryOrLast(rowClearedPrefab, lines.size() - 1)) {
        ParticleSystem& effect = TakeEffect(prefab, AnchorOf(lines));
        // This is the colour that LockTetrominoHandler stored for the piece that locked last.
        if (middleEffectInPieceColor)
            effect.SetStartColor(lastLock.color);
        effect.Play();
    }
}

void RecipeThemeBehaviour::ThrowConfetti(Rows lines, const std::vector<Cell>& cells) {
    const Effect prefab = EntryOrLast(confettiPrefab, lines.size() - 1);
    if (!prefab || cells.empty())
        return;
    // One instance serves all cells, so the pool gives up one effect for each clear and not one
    // for each cell.
    ParticleSystem& confetti = TakeEffect(prefab, AnchorOf(lines));
    for (const Cell& cell : cells)
        confetti.EmitAt(MatrixView()->MapGridToWorld(cell.point), confetti.count, int(cell.letter));
}

// Hangs the cells on a container that stands at the anchor and scales it, which draws them
// together towards that point. Outside a band of four rows, a cell belongs to the band if its view
// stands at the anchor's height, with a small tolerance for rounding. The views must therefore
// still be in their rows when this runs.
void RecipeThemeBehaviour::CloseBand(const Band& band, const std::vector<Cell>& cells, float duration) {
    const std::string suffix = band.isFourRows ? "Dravix" : std::to_string(band.index);
    const Ref<SceneObject> container = containers.Take("MinoScaleContainer_" + suffix, band.anchor);
    for (const Cell& cell : cells)
        if (SceneObject& object = cell.view->Object();
            band.isFourRows || std::abs(object.Position().y - band.anchor.y) < 0.001f)
            object.SetParent(container, Keep::World);
    TweenScale(Vector3(1), *rowsCloseTo, duration, Ease::CubicIn, container).Then([this, container] {
        containers.GiveBack(container);
    });
}

} // namespace Quarrow::Vexa::Theme
