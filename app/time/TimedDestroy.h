// Gives its object back to its pool, so many seconds of scaled time after it was enabled.
#pragma once

#include "app/pools/PoolableObject.h"

#include <optional>

namespace Quarrow::Vexa {

class TimedDestroy : public PoolableObject {
public:
    /// Read when it is enabled. Back in its pool it has the template's again.
    float seconds = 1;

    static void Fields(FieldList& f);

    void ResetForPool() override { seconds = baseSeconds.value_or(seconds); }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Routine DestroyLater();

    std::optional<float> baseSeconds;
    RoutineHandle waiting;
};

} // namespace Quarrow::Vexa
