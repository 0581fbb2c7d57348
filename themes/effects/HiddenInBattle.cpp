/*
 * Decides once, at creation, from the engine's game mode whether its object is active. Without a
 * hub the object stays as it is.
 */
#include "themes/effects/HiddenInBattle.h"

#include "game/board/DravixHub.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

const Registered<HiddenInBattle> registeredHiddenInBattle;

void HiddenInBattle::Fields(FieldList& f) {
    f("inTournaments", &HiddenInBattle::inTournaments);
}

void HiddenInBattle::OnCreate() {
    using enum Engine::GameMode;
    if (const Ref<DravixHub> hub = Object().GetComponentInParents<DravixHub>()) {
        const Engine::GameMode mode = hub->Player().Engine().Data().gameMode;
        // Vantor always hides the object. Zentide hides it only with inTournaments set.
        Object().SetActive(mode != Vantor && !(mode == Zentide && inTournaments));
    }
}

} // namespace Quarrow::Vexa::Theme
