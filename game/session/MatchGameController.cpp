/*
 * Takes the seed from the room of the match and sees to it that the link is ended, either by
 * Finish or by TearDown, whichever comes first.
 */
#include "game/session/MatchGameController.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "realtime/match/MultiplayerManager.h"

namespace Quarrow::Vexa {

std::int32_t MatchGameController::GetEngineSeed() const {
    return App().MultiplayerManager()->MatchData().value().roomConfig.engineSeed;
}

void MatchGameController::RequireMatch(const MultiplayerSession* session) const {
    if (session && report.HasLink())
        return;
    if (!session || !session->IsDisconnected()) // else the player has been told
        App().MultiplayerManager()->ShowDisconnectPopup("", [] { App().ResetApp(); });
    // Thrown whether or not a popup was shown, so the caller can't go on without a match.
    throw VexaException("There is no match for this game");
}

void MatchGameController::HangUp() const {
    if (report.HasLink()) // a later link belongs to another match
        App().MultiplayerManager()->DestroyServerConnection();
}

void MatchGameController::Finish() {
    StopEngine();
    // Needs the engine, which Finish stops but doesn't destroy.
    LogEngineResults();
    HangUp();
}

void MatchGameController::TearDown() {
    HangUp();
    BaseGameController::TearDown();
}

} // namespace Quarrow::Vexa
