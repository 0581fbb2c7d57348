/*
 * Builds the default steps and ties each setting to its template name. The steps are kept as
 * shares of D and fD, not as seconds, so a theme that changes only moveDownDelayFactor also shifts
 * the default collapse. WhiteFlash makes a second set of garbage steps, which a theme can assign
 * in place of the default ones.
 */
#include "themes/framework/recipe/ThemeRecipe.h"

#include "runtime/particles/ParticleSystem.h"
#include "themes/effects/LineMinoTrail.h"

namespace Quarrow::Vexa::Theme {

void CameraMove::Fields(FieldList& f) {
    f("dip", &CameraMove::dip)("zoom", &CameraMove::zoom)("duration", &CameraMove::duration);
}

ThemeRecipe::ThemeRecipe() {
    // With D = 1 and f = 0.75 these are 1, 0.75 and 0.25 seconds. The last two add up to D for
    // every f.
    constexpr Span whole{.timesD = 1}, share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};
    constexpr Shade flash{Shade::Source::Flash}, own{Shade::Source::Own};
    const Vector3 nothing(0), full(1);

    lock = {{.length = whole, .ease = Ease::CubicIn, .color = {{flash, own}}}};
    // Wait and slide together fill the event, so a larger f makes the stack start later and fall
    // faster, but land at the same time.
    collapse = {{.wait = share, .length = rest, .ease = Ease::CubicOut, .moves = true}};
    rise = {{.length = share, .ease = Ease::ElasticOut, .moves = true}};
    // The first step holds the cells at zero scale until the second takes over. With D = 1 and f =
    // 0.8 they are hidden for 0.2 seconds and have grown to full size at 0.4, while the stack is
    // still rising until 0.8.
    garbage = {{.scale = {{nothing, nothing}}},
               {.wait = rest, .length = rest, .ease = Ease::CubicIn, .scale = {{nothing, full}}}};
}

CellSteps ThemeRecipe::WhiteFlash(Span waitPerRow) {
    constexpr Shade white{.color = Color::White()}, black{.color = Color::Black()};
    // Each step starts and ends in the same colour, so it switches the colour instead of blending
    // it. With D = 1 and f = 0.8, white comes at 0.2 seconds and black at 0.4. Both need the same
    // waitPerRow, or the flash would last longer in some rows than in others.
    return {
        {.wait = {.timesD = 1, .timesFD = -1}, .waitPerRow = waitPerRow, .color = {{white, white}}},
        {.wait = {.seconds = 0.2f, .timesD = 1, .timesFD = -1}, .waitPerRow = waitPerRow, .color = {{black, black}}}};
}

void ThemeRecipe::Fields(FieldList& f) {
    using R = ThemeRecipe;
    f("moveDownDelayFactor", &R::moveDownDelayFactor)("letterColors", &R::letterColors);
    f("bouncesCamera", &R::bouncesCamera);

    f("lockFlashColor", &R::lockFlashColor)("lock", &R::lock);

    f("clear", &R::clear)("clearEnd", &R::clearEnd)("rowsCloseTo", &R::rowsCloseTo)("fourRowsAsOne", &R::fourRowsAsOne);
    f("lineRemovedPrefab", &R::lineRemovedPrefab)("rowEffectStagger", &R::rowEffectStagger);
    f("rowEffectLength", &R::rowEffectLength)("dravixTextPrefab", &R::dravixTextPrefab);
    f("rowClearedPrefab", &R::rowClearedPrefab)("middleEffectInPieceColor", &R::middleEffectInPieceColor);
    f("confettiPrefab", &R::confettiPrefab)("clearCamera", &R::clearCamera);

    f("collapse", &R::collapse)("collapseEnd", &R::collapseEnd);

    f("garbageIntroDuration", &R::garbageIntroDuration)("garbageIntroMoveFactor", &R::garbageIntroMoveFactor);
    f("rise", &R::rise)("garbage", &R::garbage)("garbageCamera", &R::garbageCamera);

    f("minoTrailPrefab", &R::minoTrailPrefab)("trailAnimDuration", &R::trailAnimDuration)("trailEnd", &R::trailEnd);
    f("iTrailGradient", &R::iTrailGradient)("jTrailGradient", &R::jTrailGradient)("lTrailGradient", &R::lTrailGradient);
    f("oTrailGradient", &R::oTrailGradient)("sTrailGradient", &R::sTrailGradient)("tTrailGradient", &R::tTrailGradient);
    f("zTrailGradient", &R::zTrailGradient)("trailGradient", &R::trailGradient);
    f("hardDropImpactPrefab", &R::hardDropImpactPrefab)("impactPlace", &R::impactPlace);
    f("hardDropEffectPrefab", &R::hardDropEffectPrefab)("beamInLetterColor", &R::beamInLetterColor);

    f("vantorClearDuration", &R::vantorClearDuration)("vantorClearMinimum", &R::vantorClearMinimum);
    f("vantorClearStagger", &R::vantorClearStagger)("vantorMinoBurstPrefab", &R::vantorMinoBurstPrefab);
    f("wipe", &R::wipe)("wipeEnd", &R::wipeEnd)("wipeCamera", &R::wipeCamera);
}

} // namespace Quarrow::Vexa::Theme
