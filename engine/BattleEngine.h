// The engines of all players of one game, stepped together.
#pragma once

#include "engine/DravixEngine.h"

#include <memory>
#include <span>
#include <vector>

namespace Quarrow::Vexa::Engine {

class DravixPlayer {
public:
    DravixPlayer(std::int32_t position, std::int32_t seed, std::shared_ptr<const DravixData> data,
                 DravixEngineOptions options)
        : position(position), engine(std::make_shared<DravixEngine>(std::move(data), seed, options)) {}

    std::int32_t ArrayPosition() const { return position; }
    std::int32_t PrettyPosition() const { return position + 1; }
    DravixEngine& Engine() const { return *engine; }

private:
    std::int32_t position;
    std::shared_ptr<DravixEngine> engine;
};

/// Every slot has its own engine, built from the same rules and seed, so all players are dealt the same pieces. Slot 0
/// is the local player.
///
/// A handler may drop the shared pointer that holds this container: it lives until the step or input is done.
class BattleEngine : public Trackable, public std::enable_shared_from_this<BattleEngine> {
public:
    /// Raised for every input that the local player's engine has applied.
    Event<const DravixEvent&> OnApplyDravixEvent;

    BattleEngine(std::int32_t players, std::int32_t seed, std::shared_ptr<const DravixData> data,
                 DravixEngineOptions options);

    /// Steps every engine whose game goes on.
    void AdvanceStep();
    void ApplyEventToPlayer(std::int32_t playerPosition, DravixEventType dravixEventType);

    /// The number of steps in which at least one engine advanced.
    std::int32_t Step() const { return step; }
    std::span<const DravixPlayer> Players() const { return players; }
    const DravixPlayer& GetPlayer(std::int32_t playerPosition) const {
        return players.at(static_cast<std::size_t>(playerPosition));
    }
    const DravixPlayer& CurrentPlayer() const { return players.front(); }

private:
    std::vector<DravixPlayer> players;
    std::int32_t step = 0;
};

} // namespace Quarrow::Vexa::Engine
