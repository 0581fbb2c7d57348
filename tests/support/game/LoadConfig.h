// Loads the server's configuration, for tests that don't launch the application.
#pragma once

#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "tests/support/game/ScriptedGame.h"

namespace Quarrow::Testing {

/// Begins to load the configuration that the server offers now.
inline Runtime::RoutineHandle BeginToLoadConfig(ScriptedGame& game, Vexa::ConfigManager::BucketIds testBuckets = {}) {
    auto& manager = Vexa::ConfigManager::Instance();
    return manager.StartRoutine(manager.Init(game.server.ConfigUrl(), game.server.ConfigVersion(), testBuckets));
}

/// Plays until the configuration has been loaded.
inline void LoadConfig(ScriptedGame& game, Vexa::ConfigManager::BucketIds testBuckets = {}) {
    const Runtime::RoutineHandle loading = BeginToLoadConfig(game, std::move(testBuckets));
    game.PlayUntil([&] { return !loading.IsRunning(); });
}

} // namespace Quarrow::Testing
