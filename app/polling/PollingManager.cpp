/*
 * Owns the polling modules and drives them from the frame update, passing on new configurations
 * and forced polls as they come.
 */
#include "app/polling/PollingManager.h"

#include "app/core/AppManager.h"
#include "app/polling/EventChangePoll.h"
#include "app/polling/PlayerPoll.h"
#include "app/views/UIManager.h"
#include "backend/requests/ThriftServer.h"

namespace Quarrow::Vexa {

namespace {

std::string CurrentScene() {
    const Ref<UIBaseController> screen = App().UIManager()->GetCurrentUIController();
    return screen ? screen->BaseModel()->AssetId : "";
}

} // namespace

void PollingManager::OnCreate() {
    pollingModules.push_back(std::make_unique<PlayerPoll>());
    pollingModules.push_back(std::make_unique<EventChangePoll>());
}

void PollingManager::Update() {
    if (applicationQuitted || !App().ThriftServer() || !App().ThriftServer()->IsAuthenticated())
        return;
    // The flag stays set, so the modules are initialized once. If the session is lost, updates
    // merely pause and later continue without another Initialize.
    if (!std::exchange(isAuthenticated, true))
        for (const auto& module : pollingModules)
            module->Initialize();

    // The modules get a view of this string, so it must live until the loop ends.
    const std::string scene = CurrentScene();
    for (const auto& module : pollingModules)
        module->Update(*this, scene);
}

void PollingManager::ConfigChanged() {
    for (const auto& module : pollingModules)
        module->ConfigChanged();
}

void PollingManager::ForcePollAll() {
    for (const auto& module : pollingModules)
        module->ForcePoll();
}

} // namespace Quarrow::Vexa
