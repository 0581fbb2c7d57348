/*
 * Keeps flags and times for the lock phase, the fall steps and the level, which are set only by
 * calls from outside.
 */
#include "ui/playing/GameTimersWidget.h"

namespace Quarrow::Vexa {

const Registered<GameTimersWidget> registeredGameTimersWidget;

void GameTimersWidget::Fields(FieldList& f) {
    using Self = GameTimersWidget;
    f("root", &Self::root)("lockdownLabel", &Self::lockdownLabel)("fallspeedLabel", &Self::fallspeedLabel);
    f("levelsLabel", &Self::levelsLabel)("fingerToggle", &Self::fingerToggle);
}

void GameTimersWidget::StartLockdown() {
    lockdownTimer = true;
    lockdownTime = 0;
}

void GameTimersWidget::StartFallspeed() {
    fallspeedTimer = true;
    // Each start appends an entry; the earlier ones stay until ResetFallspeed.
    fallspeedTimes.push_back(0);
}

} // namespace Quarrow::Vexa
