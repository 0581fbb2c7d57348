/*
 * Sets up a theme whose stack jumps to its new place unseen and then fades in. The constructor
 * holds the fixed steps; the clear needs a template field, so StartHandler builds it before the
 * base starts.
 */
#include "themes/aussydney/AusSydneyThemeBehaviour.h"

#include "themes/aussydney/AusSydneyBoardObject.h"

namespace Quarrow::Vexa::Theme::Aus {

namespace {

constexpr Shade black{.color = Color::Black()}, unseen{.color = {0, 0, 0, 0}};
constexpr Span share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};

} // namespace

const Registered<AusSydneyThemeBehaviour> registeredAusSydneyThemeBehaviour;

AusSydneyThemeBehaviour::AusSydneyThemeBehaviour() {
    moveDownDelayFactor = 0.5f;
    lockFlashColor = {0.6f, 0.6f, 0.6f, 1};
    clearEnd = share;
    // The first step has no length, so the cells move at once after share. The second fades them
    // in from that same moment; share and rest add up to D, so it ends there.
    collapse = {{.wait = share, .moves = true},
                {.wait = share, .length = rest, .ease = Ease::CubicOut, .color = {{unseen, black}}}};
    collapseEnd = {.timesD = 1, .timesFD = 1};
    garbage = WhiteFlash();
    trailEnd = TrailEnd::Shrink;
}

void AusSydneyThemeBehaviour::Fields(FieldList& f) {
    RecipeThemeBehaviour::Fields(f);
    f("lineClearFadeColor", &AusSydneyThemeBehaviour::lineClearFadeColor);
}

void AusSydneyThemeBehaviour::StartHandler(float duration) {
    clear = {{.length = share, .ease = Ease::SineInOut, .color = {{black, {.color = lineClearFadeColor}}}}};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::Aus
