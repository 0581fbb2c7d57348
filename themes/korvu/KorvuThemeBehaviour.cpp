/*
 * Describes the theme's clear, collapse and garbage as lists of timed colour steps, which the
 * recipe base class plays.
 */
#include "themes/korvu/KorvuThemeBehaviour.h"

#include "themes/korvu/KorvuBoardObject.h"

namespace Quarrow::Vexa::Theme::Tinkrel {

const Registered<KorvuThemeBehaviour> registeredKorvuThemeBehaviour;

KorvuThemeBehaviour::KorvuThemeBehaviour() {
    // The two spans add up to exactly one timesD, so a fade of one followed by a fade of the other
    // fills the whole time.
    constexpr Span share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};
    constexpr Shade own{Shade::Source::Own}, faded{Shade::Source::Own, Color::White().WithAlpha(0)};
    constexpr Shade white{.color = Color::White()}, clearWhite{.color = Color::White().WithAlpha(0)};

    moveDownDelayFactor = 0.8f;
    lockFlashColor = Color::White().WithAlpha(0.25f);

    clear = {{.length = share, .ease = Ease::CubicIn, .color = {{white, clearWhite}}}};
    clearEnd = {.seconds = 0.1f, .timesD = 1};
    middleEffectInPieceColor = true;

    // The middle step moves the stack when the fade-out has ended and the fade-in is about to
    // begin. With another wait, the jump would be seen.
    collapse = {{.length = share, .ease = Ease::CubicOut, .color = {{own, faded}}},
                {.wait = share, .moves = true},
                {.wait = share, .length = rest, .ease = Ease::CubicIn, .color = {{faded, own}}}};

    // The first step has no length and hides the new cells at once, so that they don't show before
    // their fade begins.
    garbage = {{.color = {{clearWhite, clearWhite}}},
               {.wait = rest, .length = rest, .ease = Ease::CubicIn, .color = {{clearWhite, white}}}};
}

} // namespace Quarrow::Vexa::Theme::Tinkrel
