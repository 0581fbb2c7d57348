/*
 * Gathers the hits of all registered casters and sorts them, foremost first.
 */
#include "runtime/canvas/HitTest.h"

#include "runtime/core/Log.h"

#include <algorithm>
#include <tuple>

namespace Quarrow::Runtime {

std::vector<Hit> HitTest::At(Vector2 screenPoint) {
    std::vector<Hit> hits;
    // Loops over a copy, so that a cast may add or remove casters.
    for (const Ref<IRayCaster>& caster : std::vector(Current().casters))
        if (caster)
            Guarded("Cast", [&] { caster->Cast(screenPoint, hits); });
    // The order is descending, so distance and index are negated to put lower ones first.
    std::ranges::sort(hits, std::greater(), [](const Hit& hit) {
        return std::tuple(hit.caster ? hit.caster->CastPriority() : 0, hit.sortingLayer, hit.sortingOrder, hit.depth,
                          -hit.distance, -hit.index);
    });
    return hits;
}

void HitTest::Remove(const IRayCaster& caster) {
    // Also drops references that have become null.
    std::erase_if(Current().casters, [&](const Ref<IRayCaster>& other) { return !other || other.Get() == &caster; });
}

} // namespace Quarrow::Runtime
