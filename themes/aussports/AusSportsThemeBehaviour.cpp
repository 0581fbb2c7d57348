/*
 * Replaces cleared cells with pooled balls and punches the camera's zoom. StartHandler readies the
 * pool, and ClearLinesHandler takes a ball for each cleared cell and files the balls of one clear
 * as one batch in the deque. A delay later returns the oldest batch, and EndHandler returns those
 * still out before it prunes the pool.
 */
#include "themes/aussports/AusSportsThemeBehaviour.h"

#include "app/pools/VexaPoolManager.h"
#include "game/board/MatrixView.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/aussports/AusSportsBoardObject.h"
#include "themes/camera/CameraVisualEffects.h"
#include "themes/framework/RenderAhead.h"

namespace Quarrow::Vexa::Theme::Aus {

const Registered<AusSportsThemeBehaviour> registeredAusSportsThemeBehaviour;

AusSportsThemeBehaviour::AusSportsThemeBehaviour() {
    lockFlashColor = {0.6f, 0.6f, 0.6f, 1};
    // An empty span, so that the clear doesn't hold up what follows it.
    clearEnd = {};
    garbage = WhiteFlash();
    beamInLetterColor = true;
}

void AusSportsThemeBehaviour::Fields(FieldList& f) {
    using Self = AusSportsThemeBehaviour;
    RecipeThemeBehaviour::Fields(f);
    f("minoBouncePrefab", &Self::minoBouncePrefab)("iColor", &Self::iColor)("jColor", &Self::jColor);
    f("lColor", &Self::lColor)("oColor", &Self::oColor)("sColor", &Self::sColor)("tColor", &Self::tColor);
    f("zColor", &Self::zColor)("gColor", &Self::gColor)("moveDownBounceCurve", &Self::moveDownBounceCurve);
    f("punchZoomFactor", &Self::punchZoomFactor)("punchZoomDuration", &Self::punchZoomDuration);
}

void AusSportsThemeBehaviour::StartHandler(float duration) {
    constexpr int readyBalls = 10;
    // Seven letters in the order I, O, S, Z, L, J, T, then gColor, and last a colour that can't be
    // seen.
    letterColors = {iColor, oColor, sColor, zColor, lColor, jColor, tColor, gColor, Color::Clear()};
    collapse = {{.length = {.timesD = 1}, .curve = moveDownBounceCurve, .moves = true}};
    // Keeps the factor 1 - punchZoomFactor between 0 and 1: 0.05 gives 0.95, while 1.5 would give
    // -0.5 if it weren't limited.
    punchZoomFactor = std::clamp(punchZoomFactor, 0.0f, 1.0f);
    RecipeThemeBehaviour::StartHandler(duration);
    PoolManager()->AddNewPool(minoBouncePrefab, readyBalls);
    RenderAhead(minoBouncePrefab);
}

void AusSportsThemeBehaviour::EndHandler(float duration) {
    while (!balls.empty())
        GiveBackOldestBalls();
    RecipeThemeBehaviour::EndHandler(duration);
    PoolManager()->Prune(minoBouncePrefab);
}

void AusSportsThemeBehaviour::ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines,
                                                Action finishCallback) {
    constexpr float timeOfBalls = 2;
    if (HasEnded())
        return;
    CameraEffects().PunchZoom(1 - punchZoomFactor, punchZoomDuration);
    RecipeThemeBehaviour::ClearLinesHandler(duration, monominos, lines, std::move(finishCallback));

    // Added even if there are no monominos, so that the delay below has a batch of its own to
    // remove.
    std::vector<Effect>& thrown = balls.emplace_back();
    for (const Engine::Monomino* monomino : monominos) {
        ParticleSystem& ball = TakeEffect(minoBouncePrefab, MatrixView()->MapGridToWorld(monomino->Point()));
        // The colour must be set before Play, or the first particles could start in the old one.
        ball.SetStartColor(GetMinoColor(monomino->Letter()));
        ball.Play();
        thrown.emplace_back(ball);
    }
    // The wait is the same for every clear, so the batches fall due in the order in which they
    // were added: clears at 0 and 1.5 seconds give theirs back at 2 and 3.5.
    Delay(timeOfBalls, [this] { GiveBackOldestBalls(); });
}

void AusSportsThemeBehaviour::GiveBackOldestBalls() {
    for (const Effect& ball : balls.front())
        PoolManager()->Push(ball);
    balls.pop_front();
}

} // namespace Quarrow::Vexa::Theme::Aus
