// The server's configuration for a test that doesn't launch the application.
#pragma once

#include "backend/ConfigManager.h"
#include "protocol/config.h"
#include "tests/support/game/ScriptedGame.h"

namespace Quarrow::Testing {

/// Begins to load the one that the server names now.
inline Runtime::RoutineHandle BeginToLoadConfig(ScriptedGame& game, Vexa::ConfigManager::BucketIds testBuckets = {}) {
    auto& manager = Vexa::ConfigManager::Instance();
    return manager.StartRoutine(manager.Init(game.server.ConfigUrl(), game.server.ConfigVersion(), testBuckets));
}

/// Plays until it is active.
inline void LoadConfig(ScriptedGame& game, Vexa::ConfigManager::BucketIds testBuckets = {}) {
    const Runtime::RoutineHandle loading = BeginToLoadConfig(game, std::move(testBuckets));
    game.PlayUntil([&] { return !loading.IsRunning(); });
}

} // namespace Quarrow::Testing
