/*
 * Sets this theme's timing and flash colour in the constructor, and at the start copies its own
 * effect fields into the recipe's lists, from which the inherited handlers work.
 */
#include "themes/halloweencards/HalloweenCardsThemeBehaviour.h"

#include "runtime/particles/ParticleSystem.h"
#include "themes/halloweencards/HalloweenCardsBoardObject.h"

namespace Quarrow::Vexa::Theme::Halloween {

const Registered<HalloweenCardsThemeBehaviour> registeredHalloweenCardsThemeBehaviour;

HalloweenCardsThemeBehaviour::HalloweenCardsThemeBehaviour() {
    // With the default collapse, the stack now waits for half of D and slides for the other half.
    moveDownDelayFactor = 0.5f;
    lockFlashColor = {0.6f, 0.6f, 0.6f, 1};
}

void HalloweenCardsThemeBehaviour::Fields(FieldList& f) {
    using Self = HalloweenCardsThemeBehaviour;
    RecipeThemeBehaviour::Fields(f);
    f("lineRemoveEffectPrefab", &Self::lineRemoveEffectPrefab)("rowClearEffectPrefab", &Self::rowClearEffectPrefab);
    f("dravixTextEffectPrefab", &Self::dravixTextEffectPrefab);
}

void HalloweenCardsThemeBehaviour::StartHandler(float duration) {
    // Done here because the fields are still empty in the constructor, and before the base handler
    // so that it finds the lists filled.
    lineRemovedPrefab = {lineRemoveEffectPrefab};
    // The row count picks the entry, so the first effect is repeated to put the text in fourth
    // place.
    rowClearedPrefab = {rowClearEffectPrefab, rowClearEffectPrefab, rowClearEffectPrefab, dravixTextEffectPrefab};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::Halloween
