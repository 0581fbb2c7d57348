// Asks the server at the configured interval whether the profile has changed, while home or the inbox is shown.
#pragma once

#include "app/polling/IPollingModule.h"

namespace Quarrow::Vexa {

/// The interval is in scaled time and begins at the end of the last poll. A poll that fails isn't repeated and shows no
/// error.
class PlayerPoll : public IPollingModule {
public:
    void Initialize() override;
    void Update(Component& source, std::string_view scene) override;
    void Reset(Component& source) override;
    void ForcePoll() override;
    void ConfigChanged() override {}

private:
    bool IsPolling() const { return pollRoutine.IsRunning(); }
    bool IsDue() const;
    Routine Poll();

    bool forcePoll = false;
    double lastPollTime = 0;
    RoutineHandle pollRoutine;
};

} // namespace Quarrow::Vexa
