/*
 * Holds an intensity for each vertex, which cells pull down and time lifts back to 1. OnCreate
 * works out once which vertices lie near each grid point. The update methods and the two routines
 * only change lists of cells, and LateUpdate turns all lists into intensities and then into vertex
 * colours. A cell therefore glows as long as it is in a list, and fades by itself once it has
 * left.
 */
#include "themes/vektra3d/GridVertexPaint.h"

#include "engine/Grid.h"
#include "engine/Tetromino.h"
#include "game/board/DravixHub.h"
#include "game/board/MatrixView.h"
#include "game/board/TetrominoObject.h"
#include "game/input/SwipeGestureControl.h"
#include "runtime/core/Time.h"
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/scene/AtEnd.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<GridVertexPaint> registeredGridVertexPaint;

// Lets a vertex count as a grid point in spite of small errors: 2.998 becomes 3, while 2.5 stays
// as it is and is passed over.
Vector2 Rounded(Vector2 point) {
    return glm::roundEven(point * 100.0f) / 100.0f;
}

GridVertexPaint::Points CellsOf(const Engine::Tetromino& piece) {
    const Engine::PointList cells = piece.GetMatrixPoints();
    return {cells.begin(), cells.end()};
}

} // namespace

void GridVertexPaint::Fields(FieldList& f) {
    f("radius", &GridVertexPaint::radius)("decaySpeed", &GridVertexPaint::decaySpeed);
}

// Compares each grid point with all vertices, which is too slow to repeat in each frame. With a
// radius of 2, a vertex at distance 1 gets 0.5, the grid point itself gets 0, and one at distance
// 2 gets no entry.
GridVertexData GridVertexPaint::BakeVerticesData(const Mesh& mesh, float radius) {
    GridVertexData baked;
    for (const Vertex& center : mesh.vertices) {
        const Vector2 key = Rounded(center.position);
        if (key != glm::round(key))
            continue;
        for (std::size_t i = 0; i < mesh.vertices.size(); ++i)
            if (const float distance = glm::distance(Vector2(mesh.vertices[i].position), Vector2(center.position));
                distance < radius)
                baked.verticesData.push_back({key, {int(i), distance / radius}});
    }
    return baked;
}

void GridVertexPaint::OnCreate() {
    grid = Object().GetComponent<MeshRenderer>();
    for (const auto& [key, data] : BakeVerticesData(grid->OwnMesh(), radius).verticesData)
        verticesMap[{int(key.x), int(key.y)}].push_back(data);
    intensities.assign(grid->OwnMesh().vertices.size(), 1);
}

void GridVertexPaint::UpdateBoardMinos(Engine::Monominos boardMonominos) {
    boardMinoPoints.clear();
    for (const Engine::Monomino* cell : boardMonominos)
        boardMinoPoints.push_back(cell->Point());
}

void GridVertexPaint::UpdateFallingMinos(const Engine::Tetromino& currentTetromino) {
    fallingMinoPoints = CellsOf(currentTetromino);
}

void GridVertexPaint::UpdateGhostMinos(const Engine::Tetromino& ghost) {
    ghostMinoPoints = CellsOf(ghost);
}

void GridVertexPaint::TrailHighlight(int start, int end, int column, float duration) {
    // Comes before the list is filled, because the old routine empties the same list when it ends.
    fade.Stop();
    trailPoints.clear();
    for (int row = end; row > start; --row)
        trailPoints.push_back({column, row});
    // From row 18 down to a start of 2, the rows 18 to 3 are lit, and each has 1/16 of the
    // duration. Without the condition, equal rows would divide by zero.
    if (start < end)
        fade = StartRoutine(FadeTrail(start, duration / float(end - start)));
}

Routine GridVertexPaint::FadeTrail(int start, float interval) {
    const AtEnd goOut(*this, [this] { trailPoints.clear(); });
    for (const double begin = Time::Now(); !trailPoints.empty();) {
        co_await NextFrame();
        // Counts from the beginning rather than by frames, so a slow frame puts out several rows
        // at once. With an interval of 0.01, the three rows above start are gone after 0.035
        // seconds.
        const int top = start + int((Time::Now() - begin) / double(interval));
        std::erase_if(trailPoints, [top](Engine::Point2Int cell) { return cell.y <= top; });
    }
}

void GridVertexPaint::StartHighlight() {
    StartRoutine(HighlightGrid());
}

Routine GridVertexPaint::HighlightGrid() {
    constexpr double interval = 0.02;
    const AtEnd goOut(*this, [this] { effectPoints.clear(); });
    const double begin = Time::Now();
    for (int row = 0; row < Vexa::MatrixView::HighestVisualRow;) {
        // Adds all rows that have come due since the last frame, so that none is left out when
        // frames are long.
        for (; row < Vexa::MatrixView::HighestVisualRow && row <= (Time::Now() - begin) / interval; ++row)
            for (int column = 0; column < Engine::GridWidth; ++column)
                effectPoints.push_back({column, row});
        // The rows must stay in the list until LateUpdate has seen them once. After that they can
        // go, as their glow fades without them.
        co_await NextFrame();
        effectPoints.clear();
    }
}

void GridVertexPaint::LateUpdate() {
    // Has to come before the layers are drawn, or the glow would trail the ghost by a frame.
    FollowGhost();
    for (const Points* cells : {&boardMinoPoints, &fallingMinoPoints, &ghostMinoPoints, &trailPoints, &effectPoints})
        UpdateLayer(*cells);
    UpdateIntensity();
}

void GridVertexPaint::FollowGhost() {
    const Ref<TetrominoObject> ghost = control ? control->Ghost() : nullptr;
    const auto hub = [](const Component& part) { return part.Object().GetComponentInParents<DravixHub>(); };
    if (ghost && hub(*ghost) == hub(*this))
        UpdateGhostMinos(*ghost->Tetromino());
    else
        ghostMinoPoints.clear();
}

void GridVertexPaint::UpdateLayer(const Points& cells) {
    using Engine::Point2Int;
    for (const Point2Int cell : cells)
        for (const Point2Int corner : {Point2Int::zero, Point2Int::right, Point2Int::one, Point2Int::up})
            DrawGlow(cell + corner);
}

void GridVertexPaint::DrawGlow(Engine::Point2Int gridPoint) {
    // Points beyond the mesh have no entry and are passed over. Where glows overlap, the nearest
    // point decides, so that crowded cells don't add up to more than full glow.
    if (const auto near = verticesMap.find(gridPoint); near != verticesMap.end())
        for (const auto& [index, intensity] : near->second)
            intensities[std::size_t(index)] = std::min(intensities[std::size_t(index)], intensity);
}

void GridVertexPaint::UpdateIntensity() {
    Mesh& mesh = grid->OwnMesh();
    // Picks the triangles before the loop below raises the intensities, so that they match the
    // colours written in this frame.
    DrawLitTriangles(mesh);
    for (std::size_t i = 0; i < mesh.vertices.size(); ++i) {
        float& intensity = intensities[i];
        mesh.vertices[i].color = {intensity, intensity, intensity};
        intensity = std::min(intensity + decaySpeed * Time::Delta(), 1.0f);
    }
}

void GridVertexPaint::DrawLitTriangles(Mesh& mesh) const {
    // Reads the full list from the mesh as it was loaded. The component's own list is rebuilt each
    // time, and a triangle left out of it could not be found there again.
    const std::span<const std::uint16_t> all = grid->mesh->indices;
    mesh.indices.clear();
    for (std::size_t i = 0; i < all.size(); i += 3)
        if (const auto triangle = all.subspan(i, 3);
            std::ranges::any_of(triangle, [this](std::uint16_t vertex) { return intensities[vertex] < 1; }))
            mesh.indices.insert(mesh.indices.end(), triangle.begin(), triangle.end());
}

} // namespace Quarrow::Vexa::Theme
