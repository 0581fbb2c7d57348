// The match of a cup: its lobby is open until the cup's game starts, at the time that the configuration says.
#pragma once

#include "server/battle/Match.h"
#include "server/cup/CupGame.h"

namespace Quarrow::Local {

class CupMatch final : public Match {
public:
    /// As many bots have come as at this time of the lobby. Throws when the configured rules can't be played.
    CupMatch(Cup cup, const BattleSettings& settings, Outbox& outbox);

    bool IsLobby() const override { return !game; }
    bool IsDeserted() const override;
    bool IsStoring() const override { return game && game->IsStoring(); }
    void Tick() override;

private:
    void Joined(Seat& seat) override { Returned(seat); }
    void Returned(Seat& seat) override;
    void Left(Seat& seat) override;
    bool HasStarted() const override { return game && game->HasStarted(); }
    void Play(Seat& seat, const RealTime::PlayEventPayload& input) override;

    Ticks TimeLeft() const;
    void FollowServerTime();
    void PushNews();
    void LetBotsReact();

    const Cup cup;
    Ticks lobbyCloses, nextNews{};
    std::optional<CupGame> game{};
};

} // namespace Quarrow::Local
