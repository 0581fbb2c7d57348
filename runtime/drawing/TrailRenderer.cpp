/*
 * Records where the object has been as marks, each with the times at which it was reached and
 * left. LateUpdate adds, moves and drops marks, and Path turns them into points from the object
 * backwards, shortening the end by those times so that it moves evenly.
 */
#include "runtime/drawing/TrailRenderer.h"

#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

#include <ranges>

namespace Quarrow::Runtime {
namespace {

constexpr std::size_t mostMarks = 512;

const Registered<TrailRenderer> registeredTrailRenderer;

} // namespace

void TrailRenderer::Fields(FieldList& f) {
    Ribbon::Fields(f);
    f("time", &TrailRenderer::time)("spacing", &TrailRenderer::spacing)("worldSpace", &TrailRenderer::worldSpace);
    f.Operation("Clear", &TrailRenderer::Clear);
}

void TrailRenderer::LateUpdate() {
    const Vector3 position = worldSpace ? Object().Position() : Object().LocalPosition();
    const double now = Time::Now();
    // While the object rests, only the leaving time moves on, so the trail catches up with it
    // after it starts again.
    if (!marks.empty() && marks.back().position == position)
        marks.back().left = now;
    else if (marks.size() > 1 && glm::distance(marks.back().position, marks[marks.size() - 2].position) < spacing)
        marks.back() = {position, now, now};
    else
        marks.push_back({position, now, now});
    // The first mark goes once the second is too old as well. So one mark beyond the time remains,
    // for the end to glide towards.
    while (marks.size() > mostMarks || (marks.size() > 1 && marks[1].reached <= now - time))
        marks.erase(marks.begin());
}

void TrailRenderer::OnDisable() {
    Ribbon::OnDisable();
    Clear();
}

std::vector<Vector3> TrailRenderer::Path() const {
    const double oldest = Time::Now() - time;
    const SceneObject* space = worldSpace ? nullptr : Object().PeekParent();
    const Matrix4 toWorld = space ? space->LocalToWorld() : Matrix4(1);
    std::vector<Vector3> path{Object().Position()};
    double reached = Time::Now();
    // With the oldest time at 9.5, a mark left at 9.4 and the next one reached at 9.6, the share
    // is 0.5 and the trail ends halfway between them. For marks further back it is negative, and
    // the limit of 0 repeats the last point.
    for (const Mark& mark : marks | std::views::reverse) {
        // The end glides from mark to mark.
        const double share = mark.left < oldest && mark.left < reached ? (reached - oldest) / (reached - mark.left) : 1;
        path.push_back(Lerp(path.back(), TransformPoint(toWorld, mark.position), float(std::max(0.0, share))));
        reached = mark.reached;
    }
    return path;
}

} // namespace Quarrow::Runtime
