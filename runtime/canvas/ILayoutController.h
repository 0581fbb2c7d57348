// Components that act when their object is laid out.
#pragma once

#include "runtime/core/Math.h"

#include <optional>

namespace Quarrow::Runtime {

/// Sizes its own object, or follows the size that it was given.
class ILayoutController {
public:
    /// The object's parents have had their turn along this axis, and its children come next.
    virtual void Arrange(Axis axis) = 0;
    /// The size that it gives its own object along this axis, if any. A group makes that much room for the object, and
    /// doesn't size it.
    virtual std::optional<float> DrivenSize(Axis) { return {}; }

protected:
    ~ILayoutController() = default;
};

/// Places its object's children, after the object's other controllers. A request for a child is one for the group.
class ILayoutGroup : public ILayoutController {
protected:
    ~ILayoutGroup() = default;
};

} // namespace Quarrow::Runtime
