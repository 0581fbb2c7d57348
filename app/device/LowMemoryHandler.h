// Gives memory back when the system runs short of it, and at a pause. It works only where a scene holds it.
#pragma once

#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

class LowMemoryHandler : public Singleton<LowMemoryHandler> {
private:
    void OnStart() override;
    void OnPause(bool paused) override;
    void HandleLowMemory();
    Routine CleanUp();

    RoutineHandle cleanUp;
};

} // namespace Quarrow::Vexa
