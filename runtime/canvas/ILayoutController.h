// Components that act when their object is laid out.
#pragma once

#include "runtime/core/Math.h"

#include <optional>

namespace Quarrow::Runtime {

/// Sizes its own object, or reacts to the size that the object was given.
class ILayoutController {
public:
    /// Called when the object's parents have been arranged along this axis. Its children come next.
    virtual void Arrange(Axis axis) = 0;
    /// The size that the controller gives its own object along this axis, if any. A group makes that much room for the
    /// object, and doesn't size it.
    virtual std::optional<float> DrivenSize(Axis) { return {}; }

protected:
    ~ILayoutController() = default;
};

/// Places its object's children, after the object's other controllers. A layout request for a child includes the group.
class ILayoutGroup : public ILayoutController {
protected:
    ~ILayoutGroup() = default;
};

} // namespace Quarrow::Runtime
