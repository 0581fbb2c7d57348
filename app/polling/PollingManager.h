// Keeps the game in step with the server once there is a session: asks for news of the profile while home or the inbox
// is shown, and tells analytics when the battle season changes.
#pragma once

#include "app/core/BaseManager.h"
#include "app/polling/IPollingModule.h"

#include <memory>
#include <vector>

namespace Quarrow::Vexa {

class PollingManager : public BaseManager<> {
public:
    /// Must be called when another configuration has become active.
    void ConfigChanged();
    /// Polls without waiting for the interval, as soon as a screen with polling is shown.
    void ForcePollAll();

private:
    void OnCreate() override;
    void Update() override;
    void OnQuit() override { applicationQuitted = true; }

    std::vector<std::unique_ptr<IPollingModule>> pollingModules;
    bool isAuthenticated = false, applicationQuitted = false;
};

} // namespace Quarrow::Vexa
