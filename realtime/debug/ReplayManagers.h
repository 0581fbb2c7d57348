// The application object and the battle manager of a build that only replays games. No scene of the game uses them.
#pragma once

#include "app/core/AppManager.h"
#include "realtime/match/MultiplayerManager.h"

namespace Quarrow::Vexa {

/// A restart ends this object, and loads no scene in its place.
class ReplayAppManager : public AppManager {
protected:
    void LoadInitScene() override {}
};

class ReplayMultiplayerManager : public MultiplayerManager {};

} // namespace Quarrow::Vexa
