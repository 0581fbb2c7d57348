// Sends "Kill" to the components of its object some seconds after its start, in scaled time. They begin anew when the
// object is activated again before that.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class TimedKill : public Component {
public:
    float seconds = 1;

    static void Fields(FieldList& f);

protected:
    void OnStart() override { waiting = StartRoutine(KillLater()); }
    void OnEnable() override;

private:
    Routine KillLater();

    RoutineHandle waiting;
    bool hasKilled = false;
};

} // namespace Quarrow::Vexa
