/*
 * Stretches one sprite per column from the underside of the falling piece to the top of its
 * landing place. OnCreate hides the strips and subscribes to the engine. From then on Follow lays
 * the strips out again at each update of the piece, and a lock, a destroyed piece or a hold hides
 * them until the next update.
 */
#include "themes/effects/GhostLane.h"

#include "game/board/DravixHub.h"
#include "game/board/MatrixView.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<GhostLane> registeredGhostLane;

struct CellsInColumn {
    // The row starts at the largest int so that the first cell found replaces it in std::min. A
    // count of 0 marks a column without cells.
    int lowestRow = std::numeric_limits<int>::max(), count = 0;
};

CellsInColumn CellsIn(int column, const Engine::PointList& cells) {
    CellsInColumn found;
    for (const Engine::Point2Int cell : cells)
        if (cell.x == column)
            found = {std::min(found.lowestRow, cell.y), found.count + 1};
    return found;
}

} // namespace

void GhostLane::Fields(FieldList& f) {
    f("strips", &GhostLane::strips)("colors", &GhostLane::colors);
}

void GhostLane::OnCreate() {
    Hide();
    hub = Object().GetComponentInParents<DravixHub>();
    if (!hub)
        return;
    Engine::DravixEngineObservables& bus = hub->Player().Engine().Observables();
    const auto hide = [this](auto&&...) { Hide(); };
    bus.OnUpdateTetromino.Add(this, &GhostLane::Follow);
    bus.OnLockTetromino.Add(this, hide);
    bus.OnDestroyTetromino.Add(this, hide);
    bus.OnHold.Add(this, hide);
}

void GhostLane::Follow(Engine::Tetromino& piece) {
    const Engine::PointList cells = piece.GetMatrixPoints();
    const int drop = piece.Point().y - hub->Player().Engine().CalculateDropPoint(piece).y;
    const auto letter = std::size_t(piece.Letter());
    int column = std::ranges::min(cells, {}, &Engine::Point2Int::x).x;
    for (const Ref<SpriteRenderer>& strip : strips) {
        const CellsInColumn own = CellsIn(column, cells);
        // The landed piece fills own.count rows of the drop itself. With the lowest cell at row
        // 10, a drop of 8 and 2 cells in the column, the ghost fills rows 2 and 3, and rows 4 to 9
        // remain: 8 - 2 = 6. Strips beyond the piece's width get 0 and are turned off.
        const int gap = own.count > 0 ? drop - own.count : 0;
        strip->SetEnabled(gap > 0);
        if (gap > 0) {
            // Cells are centred on whole rows, so the lower edge is half a row down: 9.5 for row
            // 10.
            const Vector3 underside(column, float(own.lowestRow) - 0.5f, 0);
            strip->Object().SetPosition(hub->MatrixView()->Object().ToWorld(underside));
            strip->size.y = float(gap);
            strip->color = letter < colors.size() ? colors[letter] : Color();
        }
        ++column;
    }
}

void GhostLane::Hide() {
    for (const Ref<SpriteRenderer>& strip : strips)
        strip->SetEnabled(false);
}

} // namespace Quarrow::Vexa::Theme
