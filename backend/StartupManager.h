// Applies the settings under which the game runs: its frame rate, and a screen that stays on.
#pragma once

#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

class StartupManager : public Singleton<StartupManager> {
public:
    /// Also waits up to three frames for the advertising id. It needs no instance.
    static Routine ApplyRunSettings();
    /// Makes the instance, which applies the settings when it starts, and waits until that is done.
    static Routine WaitForStartup();

    bool IsStartupCompleted() const { return isStartupCompleted; }
    bool SafeMode() const { return safeMode; }
    void SetSafeMode(bool value) { safeMode = value; }

private:
    void OnStart() override { StartRoutine(Start()); }
    Routine Start();

    bool isStartupCompleted = false, safeMode = false;
};

} // namespace Quarrow::Vexa
