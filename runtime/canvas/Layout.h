// Automatic layout. Requests are gathered over a frame, and each is met from the top of the chain of groups around it,
// for everything below: widths are measured from the children up and given out from the parents down, then heights.
#pragma once

#include "runtime/canvas/ILayoutElement.h"
#include "runtime/core/Service.h"
#include "runtime/scene/SceneObject.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Quarrow::Runtime {

/// What the running elements of one object come to along an axis.
struct MeasuredSizes {
    struct Size {
        float value = 0; // also when no element says anything
        bool fromGroup = false;
    };
    Size min, preferred, flexible;

    float Wanted() const { return std::max(min.value, preferred.value); }
};

class Layout : public Service<Layout> {
public:
    static MeasuredSizes Measure(SceneObject& object, Axis axis);
    /// The size that one of the object's own controllers insists on.
    static std::optional<float> DrivenSize(const SceneObject& object, Axis axis);
    /// Active, not doomed, and not ignoring the layout.
    static bool TakesPart(const SceneObject& child);

    /// Does at once what RequestLayout asks for, so that sizes and places can be read. During a layout it only asks.
    static void RebuildNow(SceneObject& object);
    /// RequestLayout for an OnResized: it asks nothing when it is the layout that resizes.
    static void NoteResized(SceneObject& object);
    /// How many trees have been laid out. It stands still while nothing changes.
    static std::int64_t PassCount() { return Current().passCount; }

    /// The step of a frame.
    void MeetRequests();
    bool HasRequests() const { return !requests.empty(); }

private:
    friend void RequestLayout(SceneObject& object);
    class Pass;

    void Rebuild(SceneObject& root);

    std::vector<Ref<SceneObject>> requests;
    Pass* pass = nullptr; // the one that is under way
    std::int64_t passCount = 0;
};

} // namespace Quarrow::Runtime
