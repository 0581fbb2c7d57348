#include "realtime/connection/GameLiftConnection.h"

#include "protocol/dravixgesture.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

const Registered<GameLiftConnection> registeredGameLiftConnection;

void GameLiftConnection::Destroy() {
    Object().Destroy();
}

void GameLiftConnection::ConnectToServer(const Protocol::MatchMaker::MatchMakerInfo&,
                                         const Protocol::RealTime::PlayerAnalyticsInfo&, std::int32_t, Action,
                                         Action failCallback) {
    Tween::Delay(1, std::move(failCallback)).OwnedBy(*this);
}

} // namespace Quarrow::Vexa
