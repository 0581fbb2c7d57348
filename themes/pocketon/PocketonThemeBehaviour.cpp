/*
 * Runs the lock flash and the spell of colour after four rows. ClearLinesHandler starts
 * DoColorFlash, whose tween switches the alternative sprites on and off, and UpdateStyle passes
 * that state on to the board and the cells. The flag isFlashing keeps a second tween from starting
 * while one runs.
 */
#include "themes/pocketon/PocketonThemeBehaviour.h"

#include "themes/pocketon/PocketonBoardObject.h"

namespace Quarrow::Vexa::Theme::Pocketon {

const Registered<PocketonThemeBehaviour> registeredPocketonThemeBehaviour;

PocketonThemeBehaviour::PocketonThemeBehaviour() {
    constexpr Span whole{.timesD = 1};

    lockFlashColor = {0.5f, 0.5f, 0.5f, 1};
    moveDownDelayFactor = 0.8f; // of no effect: the stack falls in one step
    trailEnd = TrailEnd::Shrink;
    collapse = {{.wait = whole, .moves = true}};
    garbage = WhiteFlash({.seconds = 0.1f});
}

void PocketonThemeBehaviour::Fields(FieldList& f) {
    using Self = PocketonThemeBehaviour;
    DualSpriteThemeBehaviour::Fields(f);
    f("lockFlashDuration", &Self::lockFlashDuration)("lockFlashCurve", &Self::lockFlashCurve);
}

void PocketonThemeBehaviour::StartHandler(float duration) {
    constexpr Shade flash{Shade::Source::Flash}, black{.color = Color::Black()};
    const Span flashTime{.seconds = lockFlashDuration};
    // Without keys in the curve the list stays empty, and the lock has no steps.
    lock.clear();
    // The first step follows the curve between black and the flash colour. The second begins when
    // the first ends and sets plain black, so no flash remains even if the curve doesn't end at 0.
    if (!lockFlashCurve.Keys().empty())
        lock = {{.length = flashTime, .curve = lockFlashCurve, .color = {{black, flash}}},
                {.wait = flashTime, .color = {{black, black}}}};
    DualSpriteThemeBehaviour::StartHandler(duration);
}

void PocketonThemeBehaviour::ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines,
                                               Action finishCallback) {
    // Once the theme has ended, no clear is started and finishCallback isn't passed on.
    if (HasEnded())
        return;
    DualSpriteThemeBehaviour::ClearLinesHandler(duration, monominos, lines, std::move(finishCallback));
    if (lines.size() > 3)
        DoColorFlash();
}

void PocketonThemeBehaviour::DoColorFlash() {
    if (isFlashing)
        return;
    // Switches only when the value crosses 0.5, not at each step of the tween. Going from 0.4 to
    // 0.6 switches once, and on to 0.9 not again.
    const auto show = [this](float value) {
        if (const bool useColor = value > 0.5f; useColor != UsesAltSprites())
            UseAltSprites(useColor);
    };
    // Goes back to the normal sprites even if the curve ends above 0.5, and lets the next four
    // rows flash again.
    const auto finish = [this] {
        isFlashing = false;
        UseAltSprites(false);
    };
    Board()->ColorIntro();
    // Without keys in the curve no tween starts, and only the screen flashes.
    isFlashing = Tween(0.0f, 1.0f, Board()->StyleSwapDuration(), Board()->StyleSwapCurve(), show, finish).IsRunning();
}

void PocketonThemeBehaviour::UpdateStyle() {
    Board()->UpdateBoardStyle(UsesAltSprites());
    DualSpriteThemeBehaviour::UpdateStyle();
}

} // namespace Quarrow::Vexa::Theme::Pocketon
