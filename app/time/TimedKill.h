// Sends "Kill" to the components of its object some seconds after its start, in scaled time.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class TimedKill : public Component {
public:
    float seconds = 1;

    static void Fields(FieldList& f);

protected:
    void OnStart() override { StartRoutine(KillLater()); }

private:
    Routine KillLater();
};

} // namespace Quarrow::Vexa
