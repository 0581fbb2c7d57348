// A value that knows when it is stale, and how to fetch it anew.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

template <class T>
class RefreshableValue {
public:
    RefreshableValue(std::function<Routine()> refreshRoutine, std::function<T()> valueGetter)
        : refreshRoutine(std::move(refreshRoutine)), valueGetter(std::move(valueGetter)) {}

    T Value() const { return valueGetter(); }
    void ValueNeedsRefresh() { needsRefresh = true; }
    /// The refresh routine calls this when it has fetched the new value.
    void ValueDidRefresh() { needsRefresh = false; }

    /// Starts a refresh on the caller if one is needed. If not, the handle is empty, and waiting for it costs no frame.
    RoutineHandle WaitForRefreshRoutine(Component& caller) const {
        return needsRefresh ? caller.StartRoutine(refreshRoutine()) : RoutineHandle();
    }

private:
    std::function<Routine()> refreshRoutine;
    std::function<T()> valueGetter;
    bool needsRefresh = false;
};

} // namespace Quarrow::Vexa
