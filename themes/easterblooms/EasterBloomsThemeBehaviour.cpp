/*
 * Describes the theme's animations as steps, which RecipeThemeBehaviour carries out. The
 * constructor sets those that need only constants. StartHandler builds the collapse, because its
 * curves are template fields, and does so before it calls the base. EndHandler also stops the
 * flowers of the board.
 */
#include "themes/easterblooms/EasterBloomsThemeBehaviour.h"

#include "themes/easterblooms/EasterBloomsBoardObject.h"

namespace Quarrow::Vexa::Theme::RetroLCD {

const Registered<EasterBloomsThemeBehaviour> registeredEasterBloomsThemeBehaviour;

EasterBloomsThemeBehaviour::EasterBloomsThemeBehaviour() {
    const Vector3 nothing(0), full(1);
    constexpr Shade black{.color = Color::Black()}, white{.color = Color::White()};

    clear = {{.length = {.timesFD = 1}, .ease = Ease::CubicOut, .scale = {{full, nothing}}}};
    clearEnd = {.seconds = 0.1f, .timesD = 1};
    rowEffectStagger = 0.05f;
    impactPlace = ImpactPlace::Start;
    wipe = {{.length = {.seconds = 0.2f}, .color = {{black, white}}}};
    wipeEnd = {.seconds = 0.2f};
}

void EasterBloomsThemeBehaviour::Fields(FieldList& f) {
    using Self = EasterBloomsThemeBehaviour;
    RecipeThemeBehaviour::Fields(f);
    f("moveDownScaleCurve", &Self::moveDownScaleCurve)("moveDownTranslateCurve", &Self::moveDownTranslateCurve);
}

void EasterBloomsThemeBehaviour::StartHandler(float duration) {
    // Wait and length add up to one D, whatever FD is: with D = 1 and FD = 0.5, the fall waits
    // 0.33, lasts 0.67 and ends at 1.
    CellStep fall{.wait = {.timesFD = 0.66f},
                  .length = {.timesD = 1, .timesFD = -0.66f},
                  .ease = Ease::CubicInOut,
                  .curve = moveDownTranslateCurve,
                  .clamped = true,
                  .moves = true};
    // A copy, so that the scale keeps the same timing as the fall. It must not move the cells a
    // second time.
    CellStep breath = fall;
    breath.curve = moveDownScaleCurve;
    breath.scale = {{Vector3(0), Vector3(1)}};
    breath.moves = false;
    collapse = {fall, breath};
    RecipeThemeBehaviour::StartHandler(duration);
}

void EasterBloomsThemeBehaviour::EndHandler(float duration) {
    RecipeThemeBehaviour::EndHandler(duration);
    if (const Ref<EasterBloomsBoardObject> board = Board())
        board->Teardown();
}

} // namespace Quarrow::Vexa::Theme::RetroLCD
