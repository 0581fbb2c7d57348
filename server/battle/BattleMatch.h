// The match of a battle: a lobby that fills within seconds, and then the battle.
#pragma once

#include "server/match/Match.h"

namespace Quarrow::Local {

class BattleMatch final : public Match {
public:
    BattleMatch(std::string gameSessionId, std::shared_ptr<const Config::Data> config, const MatchSettings& settings,
                Matchmaker& matchmaker, Outbox& outbox);

private:
    void TickLobby() override;
    void Joined(Seat& seat) override;
    void Left(const RealTimePlayer& player) override;
    void TellCountdown(const Seat& seat) const override;

    void StartCountdown();

    Matchmaker& matchmaker;
    std::optional<Ticks> lobbyCloses{}; // while the countdown runs
};

} // namespace Quarrow::Local
