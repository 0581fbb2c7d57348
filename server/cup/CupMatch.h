// The match of a cup: its lobby is open until the cup's game starts, at the time that the configuration says.
#pragma once

#include "server/cup/CupSettings.h"
#include "server/match/Match.h"

namespace Quarrow::Local {

class CupMatch final : public Match {
public:
    /// As many bots have come as at this time of the lobby. Throws when the configured rules can't be played.
    CupMatch(Cup cup, const MatchSettings& settings, const CupSettings& cupSettings, Outbox& outbox);

private:
    void TickLobby() override;
    void Joined(Seat& seat) override { TellCountdown(seat); }
    void TellCountdown(const Seat& seat) const override { room.Send(seat, LobbyCountdown(TimeLeft())); }

    Ticks TimeLeft() const;
    void FollowServerTime();
    void PushNews();
    void LetBotsReact();

    const CupSettings& cupSettings;
    const Cup cup;
    Ticks lobbyCloses, nextNews{};
};

} // namespace Quarrow::Local
