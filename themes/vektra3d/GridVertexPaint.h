// Makes the lines of a grid glow around the cells that matter, by darkening the vertices of its mesh. Where all is at
// rest, the mesh isn't drawn.
//
//     <MeshRenderer material="vektra3d/grid"> <mesh area="0 0 10 20" cells="10 20"/> </MeshRenderer>
//     <GridVertexPaint radius="2" decaySpeed="1"/>
//
// The point (x, y) of the mesh is the lower left corner of the cell (x, y).
#pragma once

#include "app/Names.h"
#include "engine/Monomino.h"
#include "runtime/scene/Component.h"
#include "themes/vektra3d/GridVertexData.h"

#include <unordered_map>

namespace Quarrow::Runtime {
class MeshRenderer;
struct Mesh;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {
class SwipeGestureControl;
namespace Engine {
class Tetromino;
}
} // namespace Quarrow::Vexa

namespace Quarrow::Vexa::Theme {

class GridVertexPaint : public Component {
public:
    using Points = std::vector<Engine::Point2Int>;

    /// Template fields: radius, decaySpeed
    static void Fields(FieldList& f);

    /// The vertices at whole numbers are the grid points. Each component does this once, for its own mesh.
    static GridVertexData BakeVerticesData(const Mesh& mesh, float radius);

    /// The control's ghost glows too, as long as it is on the same board as the grid.
    void SetEngine(Ref<SwipeGestureControl> controls) { control = std::move(controls); }
    // Each replaces the cells of its kind.
    void UpdateBoardMinos(Engine::Monominos boardMonominos);
    void UpdateFallingMinos(const Engine::Tetromino& currentTetromino);
    void ClearFallingMinos() { fallingMinoPoints.clear(); }
    void UpdateGhostMinos(const Engine::Tetromino& ghost);
    /// Lights a column from the row `end` down to the one above `start`, and lets it go out from the bottom. It
    /// replaces the trail before.
    void TrailHighlight(int start, int end, int column, float duration);
    /// Sweeps over the visible rows, from the bottom.
    void StartHighlight();

    /// The cells of the ghost in the last frame.
    const Points& GhostMinoPoints() const { return ghostMinoPoints; }

private:
    void OnCreate() override;
    void LateUpdate() override;

    void FollowGhost();
    void UpdateLayer(const Points& cells);
    void DrawGlow(Engine::Point2Int gridPoint);
    void UpdateIntensity();
    void DrawLitTriangles(Mesh& mesh) const;

    Routine FadeTrail(int start, float interval);
    Routine HighlightGrid();

    float radius = 2;     // how far a grid point shines, in units of the mesh
    float decaySpeed = 1; // how much of its glow a vertex loses in a second

    Ref<MeshRenderer> grid;
    Ref<SwipeGestureControl> control;
    std::unordered_map<Engine::Point2Int, std::vector<VertexGridPoint>> verticesMap;
    std::vector<float> intensities; // of each vertex, from 0 in full glow to 1 at rest
    Points boardMinoPoints, fallingMinoPoints, ghostMinoPoints, trailPoints, effectPoints;
    RoutineHandle fade;
};

} // namespace Quarrow::Vexa::Theme
