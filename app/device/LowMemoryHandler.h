// Frees assets when the system runs short of memory, and when the game is paused. It works only in a scene that
// contains it.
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
