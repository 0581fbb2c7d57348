// Tells the game server what the player does in the game of a match.
#pragma once

#include "realtime/connection/IRealTimeServerConnection.h"

namespace Quarrow::Vexa {

namespace Engine {
class DravixEngine;
}

class MatchReport : public Trackable {
public:
    /// Takes the present link. There may be none.
    MatchReport();

    bool HasLink() const { return bool(link); }
    /// Reports each step, score and input of the engine from now on.
    void Follow(Engine::DravixEngine& engine);
    void GameOver(std::int32_t step, bool didWin) { Notify(&IRealTimeServerConnection::NotifyGameOver, step, didWin); }
    void Exit() { Notify(&IRealTimeServerConnection::NotifyGameDisconnect); }

private:
    /// Does nothing once the link has been destroyed, which may be long before the player leaves.
    template <class... Parameters, class... Arguments>
    void Notify(void (IRealTimeServerConnection::*notice)(Parameters...), const Arguments&... arguments) {
        if (link)
            (*link.*notice)(arguments...);
    }

    Ref<IRealTimeServerConnection> link;
};

} // namespace Quarrow::Vexa
