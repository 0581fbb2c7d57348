// Completes the work of a routine, however the routine ends. It may be stopped, and ends with its object's
// deactivation:
//
//     Routine Flash() {
//         const AtEnd dark(*this, [this] { lamp->SetAlpha(0); });
//         lamp->SetAlpha(1);
//         co_await Seconds(0.2f);
//     }
#pragma once

#include "base/Ref.h"
#include "runtime/core/Log.h"

#include <functional>

namespace Quarrow::Runtime {

/// A variable of a routine. The action runs when the routine ends, unless its owner is gone by then. It can't start
/// another routine on an object that is being deactivated.
class [[nodiscard]] AtEnd {
public:
    AtEnd(const Trackable& owner, std::function<void()> action) : owner(&owner), action(std::move(action)) {}
    AtEnd(const AtEnd&) = delete;
    ~AtEnd() {
        if (owner)
            Guarded("the end of a routine", action);
    }

private:
    Ref<const Trackable> owner;
    std::function<void()> action;
};

} // namespace Quarrow::Runtime
