// The match of a cup: its lobby is open until the cup's game starts, at the time that the configuration says.
#pragma once

#include "server/battle/Match.h"
#include "server/cup/CupGame.h"

namespace Quarrow::Local {

class CupMatch final : public Match {
public:
    CupMatch(Cup cup, const BattleSettings& settings, Outbox& outbox);

    bool IsLobby() const override { return !game; }
    bool IsDeserted() const override;
    bool IsStoring() const override { return game && game->IsStoring(); }
    void Tick() override;

private:
    void Joined(Seat&) override {}
    void Returned(Seat& seat) override;
    void Left(Seat& seat) override;
    bool HasStarted() const override { return game && game->HasStarted(); }
    void Play(Seat& seat, const RealTime::PlayEventPayload& input) override;

    void LetBotsIn();
    void PushLobbyStats();

    const Cup cup;
    std::vector<Instant> botArrivals{}; // the next one comes last
    Ticks nextStats{};
    std::optional<CupGame> game{};
};

} // namespace Quarrow::Local
