// The lobby of a cup, with a link that never starts the game. The test plays the parts of the link and of the channel.
#pragma once

#include "protocol/protocol_common.h"
#include "tests/support/game/BattleLink.h"
#include "tests/support/game/ScriptedGame.h"

namespace Quarrow::Testing {

class CupLobby {
public:
    /// Asks the local server for a match, while a lobby of the quick cup is open. The lobby's screen appears once the
    /// server has answered.
    explicit CupLobby(ScriptedGame& game);
    CupLobby(const CupLobby&) = delete;

    /// A message of the channel: so many hearts with their total, and the players who have just come.
    static void Send(int hearts, int total, const std::vector<std::string>& arrivals = {});

    std::vector<std::string> notices; // what the game tells the link
    Ref<BattleLink> link;
};

} // namespace Quarrow::Testing
