/*
 * Passes the steps, scores and inputs of a game on to the link that was present at construction.
 * The link is forgotten when the manager announces its end, and notices after that go nowhere.
 */
#include "game/session/MatchReport.h"

#include "app/core/AppManager.h"
#include "engine/DravixEngine.h"
#include "game/input/PlayerInputManager.h"
#include "protocol/dravixgesture.h"
#include "realtime/match/MultiplayerManager.h"

namespace Quarrow::Vexa {

MatchReport::MatchReport() : link(App().MultiplayerManager()->RealtimeServer()) {
    // Nothing sets the link again, so a report that has lost it stays silent, even if a new link
    // is opened.
    App().MultiplayerManager()->OnRealtimeServerDestroyed.Add(this, [this] { link = nullptr; });
}

void MatchReport::Follow(Engine::DravixEngine& engine) {
    using Link = IRealTimeServerConnection;
    Engine::DravixEngineObservables& bus = engine.Observables();
    bus.OnAdvanceStep.Add(this, [this](int step) { Notify(&Link::NotifyChangeStep, step); });
    bus.OnUpdateScore.Add(this,
                          [this](const Engine::ScoreEntry& entry) { Notify(&Link::NotifyScore, entry.totalScore); });
    App().PlayerInputManager()->OnDravixEvent.Add(
        this, [this](const auto& input, const auto& metadata) { Notify(&Link::NotifyPlayerInput, input, metadata); });
}

} // namespace Quarrow::Vexa
