/*
 * Describes the theme's effects as recipe steps and swaps the whole look after four rows. The
 * constructor sets the steps that need no template field, and StartHandler adds those that do
 * before the base starts. ClearLinesHandler hides the cleared cells and leaves the timing to the
 * base; MinoSwap then changes the board and the sprites together, so that they don't drift apart.
 */
#include "themes/ausnature/AusNatureThemeBehaviour.h"

#include "game/board/MonominoObject.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/ausnature/AusNatureBoardObject.h"

namespace Quarrow::Vexa::Theme::Aus {

const Registered<AusNatureThemeBehaviour> registeredAusNatureThemeBehaviour;

AusNatureThemeBehaviour::AusNatureThemeBehaviour() {
    // rest is what D leaves after share: with D = 0.5 and fD = 0.2, the collapse waits 0.2 and
    // then moves for 0.3, so it ends at 0.5.
    constexpr Span whole{.timesD = 1}, share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};
    constexpr Shade flash{Shade::Source::Flash}, black{.color = Color::Black()};

    lockFlashColor = {0.5f, 0.5f, 0.5f, 1};
    moveDownDelayFactor = 0.8f;
    beamInLetterColor = true;
    lock = {{.length = whole, .color = {{flash, black}}}};
    collapse = {{.wait = share, .length = rest, .ease = Ease::QuadIn, .moves = true}};
    garbage = WhiteFlash({.seconds = 0.1f});
}

void AusNatureThemeBehaviour::Fields(FieldList& f) {
    using Self = AusNatureThemeBehaviour;
    DualSpriteThemeBehaviour::Fields(f);
    f("minoFlashPrefab", &Self::minoFlashPrefab)("landingPrefab", &Self::landingPrefab);
    f("iTrailColor", &Self::iTrailColor)("jTrailColor", &Self::jTrailColor)("lTrailColor", &Self::lTrailColor);
    f("oTrailColor", &Self::oTrailColor)("sTrailColor", &Self::sTrailColor)("tTrailColor", &Self::tTrailColor);
    f("zTrailColor", &Self::zTrailColor);
}

void AusNatureThemeBehaviour::StartHandler(float duration) {
    // The order is I, O, S, Z, L, J, T, unlike that of the fields.
    letterColors = {iTrailColor, oTrailColor, sTrailColor, zTrailColor, lTrailColor, jTrailColor, tTrailColor};
    // Joins the flash that the constructor put into lock, rather than replacing it.
    lock.push_back({.effect = landingPrefab});
    clear = wipe = {{.effect = minoFlashPrefab}};
    DualSpriteThemeBehaviour::StartHandler(duration);
}

void AusNatureThemeBehaviour::ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines,
                                                Action finishCallback) {
    if (HasEnded())
        return;
    for (const Cell& cleared : CellsOf(monominos))
        cleared.view->Object().SetActive(false); // until it leaves its pool again
    DualSpriteThemeBehaviour::ClearLinesHandler(duration, monominos, lines, std::move(finishCallback));
    if (lines.size() > 3)
        MinoSwap();
}

void AusNatureThemeBehaviour::MinoSwap() {
    Delay(Board()->FlashDelay(), [this] {
        // Read when the delay is over, and negated to get the new state: by day UsesAltSprites()
        // is false, so isNight is true, the board gets false for daytime, and the cells take their
        // alternative sprites.
        const bool isNight = !UsesAltSprites();
        Board()->UpdateBoardStyle(!isNight);
        UseAltSprites(isNight);
    });
}

} // namespace Quarrow::Vexa::Theme::Aus
