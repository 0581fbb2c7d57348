// The game of a match against others: all players play on one seed, and the game server decides. The controller tells
// the server what the player does. It also ends the link, which the lobby has left to it: when the server has nothing
// more to tell, or the player leaves earlier.
#pragma once

#include "game/session/BaseGameController.h"
#include "game/session/MatchReport.h"

namespace Quarrow::Vexa {

class MultiplayerSession;

class MatchGameController : public BaseGameController {
public:
    /// Also hangs up.
    void TearDown() override;

protected:
    std::int32_t GetEngineSeed() const override;
    /// Throws when there is no session of this mode, or when its link is gone. The player is told, and comes home.
    void RequireMatch(const MultiplayerSession* session) const;
    /// Ends the link to the game server, if that hasn't happened yet.
    void HangUp() const;
    /// Ends the game, and hangs up.
    void Finish();

    MatchReport report;
};

} // namespace Quarrow::Vexa
