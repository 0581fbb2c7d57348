/*
 * Puts drawables and sorting groups into one flat list of entries, sorts it once, then unfolds it
 * into the final order. Each entry names the innermost group that holds it. Since that is the
 * first sort key, the members of a group lie side by side, and Unfold can find them by binary
 * search and put them where the group itself stands.
 */
#include "runtime/drawing/DrawOrder.h"

#include "runtime/drawing/Camera.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace Quarrow::Runtime {
namespace {

/// A drawable or a group, inside a group or at the top.
struct Entry {
    std::int32_t within; // the instance id of the group's object
    SortingLayer layer;
    int order;
    float nearness;
    std::int32_t instanceId;
    const Sorted* component;
    Drawable* drawable; // null for a group
};

constexpr std::int32_t atTop = std::numeric_limits<std::int32_t>::min();

std::size_t IndexOnObject(const Component& component) {
    const auto components = component.Object().Components();
    return std::size_t(std::ranges::find(components, &component, &std::unique_ptr<Component>::get)
                       - components.begin());
}

// Farther entries come first because nearness is the negated distance: 10 and 3 become -10 and -3.
// Only entries from the same object can tie on all keys, and then their place among its components
// decides.
bool Before(const Entry& a, const Entry& b) {
    const auto key = [](const Entry& e) { return std::tie(e.within, e.layer, e.order, e.nearness, e.instanceId); };
    const auto order = key(a) <=> key(b);
    return order != 0 ? order < 0 : IndexOnObject(*a.component) < IndexOnObject(*b.component);
}

// Walks up from the object itself. A drawable therefore belongs to a group on its own object,
// while a group must be looked up from its parent, or it would contain itself and Unfold would
// never end.
std::int32_t GroupFrom(const SceneObject* object, const SortingGroups& groups) {
    for (; object && !groups.empty(); object = object->PeekParent())
        if (groups.contains(object))
            return object->InstanceId();
    return atTop;
}

void Unfold(const std::vector<Entry>& entries, std::int32_t group, std::vector<Drawable*>& result) {
    for (const Entry& entry : std::ranges::equal_range(entries, group, {}, &Entry::within))
        if (entry.drawable)
            result.push_back(entry.drawable);
        else
            Unfold(entries, entry.instanceId, result);
}

} // namespace

std::vector<Drawable*> InDrawOrder(const std::vector<Drawable*>& drawables, const SortingGroups& groups,
                                   const Camera& camera) {
    const Vector3 eye = camera.Object().Position(), forward = camera.Object().Forward();
    const bool alongView = camera.transparencySort == TransparencySort::Automatic
                               ? camera.orthographic
                               : camera.transparencySort == TransparencySort::AlongView;
    std::vector<Entry> entries;
    entries.reserve(drawables.size() + groups.size());
    const auto add = [&](const Sorted& sorted, const SceneObject* inside, Drawable* drawable) {
        const Vector3 way = sorted.Object().Position() - eye;
        // With the eye at the origin looking along z, an object at (3, 0, 4) is 4 away along the
        // view but 5 in a straight line.
        const float distance = alongView ? glm::dot(way, forward) : glm::length(way);
        // NaN can't be ordered and would break the sort, so it counts as distance 0.
        entries.push_back({GroupFrom(inside, groups), sorted.sortingLayer, sorted.sortingOrder,
                           std::isnan(distance) ? 0 : -distance, sorted.Object().InstanceId(), &sorted, drawable});
    };
    for (Drawable* drawable : drawables)
        add(*drawable, &drawable->Object(), drawable);
    for (const auto& [object, group] : groups)
        add(*group, object->PeekParent(), nullptr);
    std::ranges::sort(entries, Before);

    std::vector<Drawable*> result;
    result.reserve(drawables.size());
    Unfold(entries, atTop, result);
    return result;
}

} // namespace Quarrow::Runtime
