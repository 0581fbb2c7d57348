// Returns its object to the pool some seconds after the component is enabled, in scaled time.
#pragma once

#include "app/pools/PoolableObject.h"

#include <optional>

namespace Quarrow::Vexa {

class TimedDestroy : public PoolableObject {
public:
    /// This is read when the component is enabled. An object that returns to its pool gets the template's value back.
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
