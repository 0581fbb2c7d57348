// Automatic layout. Requests are collected over a frame. Each of them lays out the tree below the topmost group around
// it: widths are measured from the children up and given out from the parents down, and then heights.
#pragma once

#include "runtime/canvas/ILayoutElement.h"
#include "runtime/core/Service.h"
#include "runtime/scene/SceneObject.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Quarrow::Runtime {

/// What all running elements of one object together want along an axis.
struct MeasuredSizes {
    struct Size {
        float value = 0; // also if no element has a preference
        bool fromGroup = false;
    };
    Size min, preferred, flexible;

    float Wanted() const { return std::max(min.value, preferred.value); }
};

class Layout : public Service<Layout> {
public:
    static MeasuredSizes Measure(SceneObject& object, Axis axis);
    /// The size that one of the object's own controllers gives it.
    static std::optional<float> DrivenSize(const SceneObject& object, Axis axis);
    /// Whether the child is active, not doomed, and doesn't ignore the layout.
    static bool TakesPart(const SceneObject& child);

    /// Lays the object out at once, so that sizes and positions can be read. During a layout this is only a request.
    static void RebuildNow(SceneObject& object);
    /// Requests a layout from an OnResized hook, unless the layout itself has resized the object.
    static void NoteResized(SceneObject& object);
    /// The number of trees that have been laid out so far. It stays the same while nothing changes.
    static std::int64_t PassCount() { return Current().passCount; }

    /// The Loop calls this once in each frame.
    void MeetRequests();
    bool HasRequests() const { return !requests.empty(); }

private:
    friend void RequestLayout(SceneObject& object);
    class Pass;

    void Rebuild(SceneObject& root);

    std::vector<Ref<SceneObject>> requests;
    Pass* pass = nullptr; // the one in progress
    std::int64_t passCount = 0;
};

} // namespace Quarrow::Runtime
