#include "runtime/drawing/SmoothShapes.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <array>
#include <span>

namespace Quarrow::Runtime {

namespace {

/// Convex. Each cut adds one corner at most, and a triangle is cut twice.
struct Polygon {
    std::array<Vertex, 8> corners;
    int count = 0;

    void Add(const Vertex& corner) { corners.at(count++) = corner; }
};

float DepthIn(const HalfPlane& side, const Vertex& vertex) {
    return glm::dot(Vector2(vertex.position) - side.point, side.inward);
}

HalfPlane Opposite(const HalfPlane& side) {
    return {side.point, -side.inward};
}

HalfPlane MovedInward(const HalfPlane& side, float distance) {
    return {side.point + side.inward * distance, side.inward};
}

/// The same to the last bit from either side of the line, so that pieces meet without cracks.
Vertex Crossing(const Vertex& a, const Vertex& b, const HalfPlane& side) {
    if (std::pair(b.position.x, b.position.y) < std::pair(a.position.x, a.position.y))
        return Crossing(b, a, side);
    const float share = DepthIn(side, a) / (DepthIn(side, a) - DepthIn(side, b));
    return {Lerp(a.position, b.position, share), Lerp(a.uv, b.uv, share), Lerp(a.color, b.color, share),
            Lerp(a.uv2, b.uv2, share)};
}

Polygon Within(const Polygon& polygon, const HalfPlane& side) {
    Polygon kept;
    for (int index = 0; index < polygon.count; ++index) {
        const Vertex &corner = polygon.corners[index], &next = polygon.corners[(index + 1) % polygon.count];
        const bool inside = DepthIn(side, corner) > 0;
        if (inside)
            kept.Add(corner);
        if (inside != (DepthIn(side, next) > 0))
            kept.Add(Crossing(corner, next, side));
    }
    return kept;
}

void AddPolygon(Mesh& mesh, const Polygon& polygon) {
    for (int last = 2; last < polygon.count; ++last)
        for (const int corner : {0, last - 1, last})
            mesh.indices.push_back(std::uint16_t(mesh.vertices.size() + corner));
    mesh.vertices.insert(mesh.vertices.end(), polygon.corners.begin(), polygon.corners.begin() + polygon.count);
}

/// Adds the part of the source that is on this side. It fades out over `softness`, about the line.
void AddPart(Mesh& mesh, const Mesh& source, const HalfPlane& side, float softness = 0) {
    const HalfPlane solid = MovedInward(side, softness / 2), faint = MovedInward(side, -softness / 2);
    for (std::size_t first = 0; first < source.indices.size(); first += 3) {
        Polygon triangle;
        for (const std::size_t corner : {first, first + 1, first + 2})
            triangle.Add(source.vertices[source.indices[corner]]);
        AddPolygon(mesh, Within(triangle, solid));
        if (softness <= 0)
            continue;
        Polygon rim = Within(Within(triangle, Opposite(solid)), faint);
        for (Vertex& corner : std::span(rim.corners).first(rim.count))
            corner.color.a *= std::clamp(DepthIn(faint, corner) / softness, 0.0f, 1.0f);
        AddPolygon(mesh, rim);
    }
}

Mesh PartOf(const Mesh& source, const HalfPlane& side) {
    Mesh part;
    AddPart(part, source, side);
    return part;
}

void AddSmoothPart(Mesh& mesh, const Mesh& source, const HalfPlane& side, Vector2 pixel) {
    AddPart(mesh, source, side, glm::length(side.inward * pixel));
}

Vector2 Heading(float degrees) {
    return {std::sin(glm::radians(degrees)), std::cos(glm::radians(degrees))};
}

} // namespace

void AddSmoothQuad(Mesh& mesh, const Rect& place, const Rect& uv, Vector2 pixel) {
    // An inner quad, and a rim from it to a clear outer one. What is thinner than a pixel gets fainter instead.
    const Vector2 drawnSize = glm::max(place.size, pixel), coverage = place.size / drawnSize;
    const auto around = [&](Vector2 size) { return Rect{place.Center() - size / 2.0f, size}; };
    const auto uvOf = [&](Vector2 size) {
        const Vector2 part = uv.size * size / drawnSize;
        return Rect{uv.Center() - part / 2.0f, part};
    };
    const std::size_t inner = mesh.vertices.size(), outer = inner + 4;
    mesh.AddQuad(around(drawnSize - pixel), uvOf(drawnSize - pixel), Color().WithAlpha(coverage.x * coverage.y));
    mesh.AddQuad(around(drawnSize + pixel), uvOf(drawnSize + pixel), Color().WithAlpha(0));
    mesh.indices.resize(mesh.indices.size() - 6);
    for (std::size_t corner = 0; corner < 4; ++corner) {
        const std::size_t next = (corner + 1) % 4;
        for (const std::size_t index :
             {inner + corner, outer + corner, outer + next, inner + corner, outer + next, inner + next})
            mesh.indices.push_back(std::uint16_t(index));
    }
}

void CutTo(Mesh& mesh, const HalfPlane& side, Vector2 pixel) {
    const Mesh whole = mesh;
    mesh.Clear();
    AddSmoothPart(mesh, whole, side, pixel);
}

void CutTo(Mesh& mesh, const Rect& rect, Vector2 pixel) {
    for (const Vector2& inward : {Vector2(1, 0), Vector2(0, 1)}) {
        CutTo(mesh, HalfPlane{rect.min, inward}, pixel);
        CutTo(mesh, HalfPlane{rect.Max(), -inward}, pixel);
    }
}

void CutToSector(Mesh& mesh, Vector2 center, float start, float sweep, Vector2 pixel) {
    const float width = std::abs(sweep), middle = start + sweep / 2;
    const auto facing = [&](float degrees) { return HalfPlane{center, Heading(degrees)}; };
    Mesh source = mesh;
    mesh.Clear();
    // The lines of the two edges run on beyond the centre, where they would show as hairs.
    if (width < 90)
        source = PartOf(source, facing(middle));
    else if (width > 270) {
        AddPart(mesh, source, facing(middle));
        source = PartOf(source, Opposite(facing(middle)));
    }
    // Each half is at most a half circle: the part of one side of the middle line that is within its own edge.
    const HalfPlane laterHalf = facing(middle + 90);
    AddSmoothPart(mesh, PartOf(source, Opposite(laterHalf)), facing(middle - width / 2 + 90), pixel);
    AddSmoothPart(mesh, PartOf(source, laterHalf), facing(middle + width / 2 - 90), pixel);
}

} // namespace Quarrow::Runtime
