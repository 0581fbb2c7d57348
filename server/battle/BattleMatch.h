// The match of a battle: a lobby that fills within seconds, and then the battle.
#pragma once

#include "server/battle/Battle.h"
#include "server/battle/Match.h"

namespace Quarrow::Local {

class BattleMatch final : public Match {
public:
    BattleMatch(std::string gameSessionId, const BattleSettings& settings, Matchmaker& matchmaker, Outbox& outbox);

    bool IsLobby() const override { return !battle; }
    bool IsDeserted() const override;
    bool IsStoring() const override { return battle && battle->IsStoring(); }
    void Tick() override;

private:
    void Joined(Seat& seat) override;
    void Returned(Seat& seat) override;
    void Left(Seat& seat) override;
    bool HasStarted() const override { return battle && battle->HasStarted(); }
    void Play(Seat& seat, const RealTime::PlayEventPayload& input) override;

    void StartCountdown();
    ServerMessage Countdown() const { return LobbyCountdown(*lobbyCloses - settings.elapsed()); }

    Matchmaker& matchmaker;
    std::optional<Ticks> lobbyCloses{}; // while the countdown runs
    std::optional<Battle> battle{};
};

} // namespace Quarrow::Local
