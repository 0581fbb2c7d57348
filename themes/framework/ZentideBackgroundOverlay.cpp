/*
 * Switches a background sprite on and off and changes its colour or alpha, starting from the
 * colour that it had at its creation.
 */
#include "themes/framework/ZentideBackgroundOverlay.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<ZentideBackgroundOverlay> registeredZentideBackgroundOverlay;

void ZentideBackgroundOverlay::Fields(FieldList& f) {
    f("zentideSafeBackground", &ZentideBackgroundOverlay::zentideSafeBackground);
    f("isDark", &ZentideBackgroundOverlay::isDark);
}

void ZentideBackgroundOverlay::OnCreate() {
    safeBackgroundOriginalColor = zentideSafeBackground->color;
}

void ZentideBackgroundOverlay::ShowSafeBackground() {
    zentideSafeBackground->SetEnabled(true);
}

void ZentideBackgroundOverlay::HideSafeBackground() {
    zentideSafeBackground->SetEnabled(false);
}

void ZentideBackgroundOverlay::SetSafeBackgroundAlpha(float alpha) {
    // The alpha replaces the original one and doesn't scale it: with 0.6 in the template, a value
    // of 0.5 shows 0.5, not 0.3.
    zentideSafeBackground->color = safeBackgroundOriginalColor.WithAlpha(alpha);
}

void ZentideBackgroundOverlay::SetSafeBackgroundColor(Color targetColor) {
    // The stored original stays, so a later SetSafeBackgroundAlpha brings the old colour back.
    zentideSafeBackground->color = targetColor.WithAlpha(safeBackgroundOriginalColor.a);
}

} // namespace Quarrow::Vexa
