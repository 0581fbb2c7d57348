/*
 * Turns a path into a band of triangles that faces the camera. `DrawAlong` cleans and measures the
 * path, then walks it and calls `Start`, `Pass` and `End` of a `Band`, with extra calls between
 * the points where the width or the colour may change. They all end in `AddRow`, which joins each
 * row to the one before, so the calls have to follow the path.
 */
#include "runtime/drawing/Ribbon.h"

#include "runtime/drawing/Camera.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>
#include <numbers>

namespace Quarrow::Runtime {
namespace {

constexpr int stepsAlong = 16, stepsOfCap = 8;
constexpr float shortestStep = 1e-4f;
// This is a turn of 120 degrees, at which the corner reaches out to twice the radius. Sharper ones
// would grow into long spikes.
constexpr float sharpestMitre = -0.5f; // the cosine of the turn

/// A place along the band.
struct Joint {
    Vector3 center;
    float share, radius;
    Color color;
};

/// Lays rows of four vertices across the band; between the outer and the inner two it fades, over one pixel.
class Band {
public:
    Band(Mesh& mesh, Rect uv, Vector3 view, float pixel, Caps caps)
        : mesh(mesh), uv(uv), view(view), pixel(pixel), caps(caps) {}

    void Start(const Joint& joint, Vector3 way) {
        // The steps count down, from the outermost row to the one nearest the joint, so that the
        // rows run in the direction of the path.
        for (int step = CapSteps(); step >= 0; --step)
            AddCapRow(joint, SideOf(way), -way, step);
    }
    void End(const Joint& joint, Vector3 way) {
        for (int step = 0; step <= CapSteps(); ++step)
            AddCapRow(joint, SideOf(way), way, step);
    }
    void Pass(const Joint& joint, Vector3 wayIn, Vector3 wayOut) {
        const Vector3 in = SideOf(wayIn), out = SideOf(wayOut);
        // Dividing by 1 + turn keeps the band's width around the corner. Straight on, the offset
        // is the side itself; at a right angle turn is 0 and the offset is in + out, about 1.41
        // long.
        if (const float turn = glm::dot(in, out); turn > sharpestMitre)
            return AddRow(joint, (in + out) / (1 + turn), -(in + out) / (1 + turn));
        End(joint, wayIn);
        // Keeps the new start from being joined to the end just laid, so a sharp turn consists of
        // two bands that meet.
        joined = false;
        Start(joint, wayOut);
    }

private:
    int CapSteps() const { return caps == Caps::Round ? stepsOfCap : 1; }

    Vector3 SideOf(Vector3 way) const {
        const Vector3 side = glm::cross(view, way);
        // If the path runs along the view there is no side to speak of. Normalizing would divide
        // by almost nothing, so the row collapses to a point instead.
        return glm::length(side) > 1e-6f ? glm::normalize(side) : Vector3();
    }

    void AddCapRow(Joint joint, Vector3 side, Vector3 outward, int step) {
        if (caps == Caps::Flat) {
            // Step 0 lies half a pixel inside the end with full alpha, and step 1 half a pixel
            // outside with none, so the end fades over one pixel.
            joint.center += outward * pixel * (float(step) - 0.5f);
            joint.color.a *= float(1 - step);
            return AddRow(joint, side, -side);
        }
        // The steps divide a quarter circle. Step 0 lies straight across the joint, step 4 is at
        // 45 degrees, and at step 8 both sides meet at the tip.
        const float angle = std::numbers::pi_v<float> / 2 * float(step) / stepsOfCap;
        const Vector3 along = outward * std::sin(angle), across = side * std::cos(angle);
        AddRow(joint, along + across, along - across, std::cos(angle));
    }

    void AddRow(const Joint& joint, Vector3 left, Vector3 right, float spread = 1) {
        if (mesh.vertices.size() + 4 > Mesh::mostVertices)
            throw Exception("A line has too many points");
        // What is thinner than a pixel gets fainter instead.
        const float inner = std::max(0.0f, joint.radius - pixel / 2), outer = inner + pixel;
        // With a radius of a quarter pixel, inner is 0, outer is one pixel and the alpha is
        // halved. Two fades of one pixel then add up to the half pixel that the band should cover.
        const Color color = joint.color.WithAlpha(joint.color.a * std::min(1.0f, 2 * joint.radius / pixel));
        // The share across the band at which the inner vertices lie, so that the picture is not
        // distorted by the fading edge. The test also avoids a division by a radius of 0.
        const float innerSpread = inner > 0 ? spread * inner / joint.radius : 0;
        const auto add = [&](Vector3 offset, float across, Color shade) {
            const Vector2 share(joint.share, (1 + across) / 2);
            mesh.vertices.push_back({joint.center + offset, uv.At(share), shade, share});
        };
        // The cells come first and refer to the four vertices added below. At this point the last
        // row begins at size - 4. The first row after a break only sets the flag, as it has
        // nothing to join.
        if (std::exchange(joined, true))
            for (std::size_t cell = 0; cell < 3; ++cell)
                mesh.JoinCell(mesh.vertices.size() - 4 + cell, 4);
        add(left * outer, spread, color.WithAlpha(0));
        add(left * inner, innerSpread, color);
        add(right * inner, -innerSpread, color);
        add(right * outer, -spread, color.WithAlpha(0));
    }

    Mesh& mesh;
    Rect uv;
    Vector3 view;
    float pixel;
    Caps caps;
    bool joined = false; // whether the next row goes on from the last
};

// Running totals: steps of 3 and 4 give 0, 3 and 7.
std::vector<float> DistancesAlong(const std::vector<Vector3>& path) {
    std::vector<float> distances{0};
    for (std::size_t i = 1; i < path.size(); ++i)
        distances.push_back(distances.back() + glm::distance(path[i - 1], path[i]));
    return distances;
}

} // namespace

void Ribbon::Fields(FieldList& f) {
    PaintedDrawable::Fields(f);
    f("width", &Ribbon::width)("gradient", &Ribbon::gradient)("color", &Ribbon::color);
    f("sprite", &Ribbon::sprite)("caps", &Ribbon::caps);
}

/// The shares of the length at which the width or the colour needs vertices.
std::vector<float> Ribbon::Stops() const {
    std::vector<float> stops;
    // With fewer than two keys everywhere nothing changes along the band, so the rows at the
    // path's own points are enough.
    if (width.Keys().size() < 2 && gradient.colorKeys.size() < 2 && gradient.alphaKeys.size() < 2)
        return stops;
    // Even steps follow a curve between its keys. The keys are added as well, since the slope can
    // change abruptly there. Shares 0 and 1 are left out, because the path's ends have rows of
    // their own.
    for (int step = 1; step < stepsAlong; ++step)
        stops.push_back(float(step) / stepsAlong);
    const auto add = [&](const auto& keys) {
        for (const auto& key : keys)
            stops.push_back(key.time);
    };
    add(width.Keys());
    add(gradient.colorKeys);
    add(gradient.alphaKeys);
    std::ranges::sort(stops);
    return stops;
}

void Ribbon::DrawAlong(DrawList& list, std::vector<Vector3> path, bool closed) const {
    if (closed && !path.empty())
        path.push_back(path.front());
    // Points this close have no usable direction between them. The negated test also holds for a
    // distance that is not a number, so such a point is dropped too.
    const auto isSamePlace = [](Vector3 a, Vector3 b) { return !(glm::distance(a, b) > shortestStep); };
    path.erase(std::unique(path.begin(), path.end(), isSamePlace), path.end());
    if (path.size() < 2)
        return;

    // The size of a pixel in world units, measured at the first point and used for the whole band.
    const float pixel = 1 / list.PixelsPerUnit(Pose{path.front(), {}}.Matrix());
    const float widest = std::max({width(0), width(0.5f), width(1)});
    // The sprite's density follows from the width on screen: 20 pixels across a sprite with a
    // height of 2 ask for 10.
    const TextureRegion region =
        sprite ? sprite->Region(widest / pixel / sprite->Size().y) : TextureRegion{nullptr, {{}, {1, 1}}};
    Mesh& mesh = list.Scratch();
    Band band(mesh, region.uv, list.Viewer().Object().Forward(), pixel, caps);

    const std::vector<float> distances = DistancesAlong(path), stops = Stops();
    const float length = distances.back();
    const std::size_t last = path.size() - 1;
    const auto wayFrom = [&](std::size_t i) { return glm::normalize(path[i + 1] - path[i]); };
    const auto jointAt = [&](Vector3 center, float distance) {
        const float share = distance / length;
        return Joint{center, share, std::max(0.0f, width(share) / 2), gradient(share)};
    };
    // The band would fold at a stop that is too near to a corner.
    const auto roomAt = [&](std::size_t i) {
        // A corner's row slants along the band, so stops keep a full width away from it. An open
        // end needs only the half pixel of its flat cap.
        return closed || (i > 0 && i < last) ? std::max(widest, pixel) : pixel / 2;
    };
    const auto addStopsFrom = [&](std::size_t i) {
        for (const float stop : stops)
            if (const float at = stop * length; at > distances[i] + roomAt(i) && at < distances[i + 1] - roomAt(i + 1))
                band.Pass(jointAt(path[i] + wayFrom(i) * (at - distances[i]), at), wayFrom(i), wayFrom(i));
    };

    // In a closed path the last point repeats the first, and the remainders wrap the directions
    // around. With three corners last is 3, and both i = 0 and i = 3 come in along segment 2 and
    // leave along segment 0, so their rows coincide. Elsewhere the remainders change nothing.
    for (std::size_t i = 0; i <= last; ++i) {
        const Joint joint = jointAt(path[i], distances[i]);
        if (i == 0 && !closed)
            band.Start(joint, wayFrom(0));
        else if (i == last && !closed)
            band.End(joint, wayFrom(i - 1));
        else
            band.Pass(joint, wayFrom((i + last - 1) % last), wayFrom(i % last));
        if (i < last)
            addStopsFrom(i);
    }
    // The vertices are already in world space, hence the unit matrix.
    list.Add(mesh, Matrix4(1), color, region.texture, ShownMaterial());
}

} // namespace Quarrow::Runtime
