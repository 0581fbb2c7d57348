#include "themes/effects/HiddenInBattle.h"

#include "game/board/DravixHub.h"

namespace Quarrow::Vexa::Theme {

const Registered<HiddenInBattle> registeredHiddenInBattle;

void HiddenInBattle::OnCreate() {
    if (const Ref<DravixHub> hub = Object().GetComponentInParents<DravixHub>())
        Object().SetActive(hub->Player().Engine().Data().gameMode != Engine::GameMode::Vantor);
}

} // namespace Quarrow::Vexa::Theme
