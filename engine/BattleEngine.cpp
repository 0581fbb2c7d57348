/*
 * Creates one engine for each player and steps those whose game goes on, in order of position. An
 * input goes to a single engine, picked by position. Inputs applied by the first engine are raised
 * again for the whole battle.
 */
#include "engine/BattleEngine.h"

namespace Quarrow::Vexa::Engine {

BattleEngine::BattleEngine(std::int32_t playerCount, std::int32_t seed, std::shared_ptr<const DravixData> data,
                           DravixEngineOptions options) {
    // CurrentPlayer() reads the first element, which an empty list doesn't have.
    if (playerCount < 1)
        throw DravixEngineException("The player grid must contain at least one player.");
    for (std::int32_t position = 0; position < playerCount; ++position)
        players.emplace_back(position, seed, data, options);
    CurrentPlayer().Engine().Observables().OnApplyDravixEvent.Add(this, [this](const DravixEvent& dravixEvent) {
        const auto self = weak_from_this().lock();
        OnApplyDravixEvent(dravixEvent);
    });
}

void BattleEngine::AdvanceStep() {
    const auto self = weak_from_this().lock();
    bool hasAdvanced = false;
    for (const DravixPlayer& player : players) {
        if (player.Engine().IsGameOver())
            continue;
        player.Engine().AdvanceStep();
        hasAdvanced = true;
    }
    // Counted once however many engines advanced, and not at all when every game is over.
    if (hasAdvanced)
        ++step;
}

void BattleEngine::ApplyEventToPlayer(std::int32_t playerPosition, DravixEventType dravixEventType) {
    GetPlayer(playerPosition).Engine().ApplyEvent(dravixEventType);
}

} // namespace Quarrow::Vexa::Engine
