// The game modes and the controllers that play them.
#include "app/core/VexaException.h"
#include "game/session/MarathonGameController.h"
#include "game/session/VantorGameController.h"
#include "runtime/format/Format.h"
#include "tournament/game/ZentideGameController.h"

namespace Quarrow::Vexa {

// Each call makes a new controller, which the caller still has to initialize. A mode without a
// branch here throws with its name, so the result is never null, and a new mode needs its own
// branch.
std::shared_ptr<BaseGameController> BaseGameController::CreateController(Engine::GameMode gameMode) {
    if (gameMode == Engine::GameMode::Marathon)
        return std::make_shared<MarathonGameController>();
    if (gameMode == Engine::GameMode::Vantor)
        return std::make_shared<VantorGameController>();
    if (gameMode == Engine::GameMode::Zentide)
        return std::make_shared<ZentideGameController>();
    throw VexaException(Format("Game mode {0} not supported.", NameOf(gameMode)));
}

} // namespace Quarrow::Vexa
