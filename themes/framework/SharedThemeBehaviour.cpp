/*
 * Turns game events into camera bumps, level labels, frenzy time effects and the background of a
 * round break. StartHandler finds the camera effects and the board that the other handlers use, so
 * it has to come first; EndHandler resets the camera and removes what was made during the game.
 * The frenzy glow and the background overlay are made at their first use and then reused. Both
 * ends of a round break share one alpha and one tween handle, so a new fade goes on from where the
 * last one stood.
 */
#include "themes/framework/SharedThemeBehaviour.h"

#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/FieldList.h"
#include "themes/camera/CameraController.h"
#include "themes/camera/CameraVisualEffects.h"
#include "themes/framework/BoardObject.h"
#include "themes/framework/DravixThemeAudio.h"
#include "themes/framework/DravixThemeData.h"
#include "themes/framework/ThemeLook.h"
#include "themes/framework/ZentideBackgroundOverlay.h"

namespace Quarrow::Vexa::Theme {

void SharedThemeBehaviour::Fields(FieldList& f) {
    using Self = SharedThemeBehaviour;
    DravixThemeBehaviour::Fields(f);
    f("frenzyTimeBoardGlowPrefab", &Self::frenzyTimeBoardGlowPrefab);
    f("backgroundOverlayPrefab", &Self::backgroundOverlayPrefab);
    f("hardDropCameraForce", &Self::hardDropCameraForce);
    f("hardDropCameraAnimDuration", &Self::hardDropCameraAnimDuration);
    f("horizontalCollisionCameraAnimForce", &Self::horizontalCollisionCameraAnimForce);
    f("horizontalCollisionCameraAnimDuration", &Self::horizontalCollisionCameraAnimDuration);
}

void SharedThemeBehaviour::StartHandler(float /*duration*/) {
    cameraEffects = Camera()->Object().GetComponent<VisualEffects::CameraVisualEffects>();
    cameraEffects->ResetCamera();
    ThemedPart::Dress(Camera()->Object(), Data().Look());
    sharedBoardObject = BaseBoardObject().As<Theme::SharedBoardObject>();
}

// A game can end without a frenzy time or a round break, so each object is tested before use.
void SharedThemeBehaviour::EndHandler(float /*duration*/) {
    if (cameraEffects)
        cameraEffects->ResetCamera();
    if (backgroundOverlay)
        backgroundOverlay->Object().Destroy();
    if (frenzyTimeBoardGlow)
        frenzyTimeBoardGlow->Destroy();
    if (frenzyTimeVignette)
        frenzyTimeVignette->SetEnabled(false); // it is the camera's, which outlives the game
}

void SharedThemeBehaviour::HardDropTetrominoHandler(float /*duration*/, Engine::Tetromino&, Engine::Point2Int,
                                                    Engine::Point2Int, bool /*createsFullLines*/) {
    PlaySound(Sounds().hardDropAudio);
    cameraEffects->BounceCamera(hardDropCameraForce, hardDropCameraAnimDuration, {0, 1, 0});
}

void SharedThemeBehaviour::CantMoveHorizontallyHandler(Engine::Tetromino&, Engine::HorizontalDirection direction,
                                                       Engine::HitType) {
    // Right gives 1 and any other direction -1, so a bump on the left passes {-1, 0, 0}.
    const float side = direction == Engine::HorizontalDirection::Right ? 1 : -1;
    cameraEffects->BounceCamera(horizontalCollisionCameraAnimForce, horizontalCollisionCameraAnimDuration,
                                {side, 0, 0});
}

void SharedThemeBehaviour::ChangeLevelHandler(int level, int /*fallSteps*/) {
    // The qualified call skips virtual dispatch, so a derived theme's override of ChangeLevelLabel
    // isn't run from here.
    SharedThemeBehaviour::ChangeLevelLabel(level);
}

void SharedThemeBehaviour::ChangeLevelLabel(int level) {
    if (sharedBoardObject)
        sharedBoardObject->SetLevel(level);
}

void SharedThemeBehaviour::HideLevelLabel() {
    if (sharedBoardObject)
        sharedBoardObject->HideLevel();
}

void SharedThemeBehaviour::StartFrenzyTimeHandler() {
    if (!frenzyTimeBoardGlow && frenzyTimeBoardGlowPrefab)
        MakeFrenzyTimeGlow();
    ShowFrenzyTime(true);
}

void SharedThemeBehaviour::FinishFrenzyTimeHandler() {
    ShowFrenzyTime(false);
}

// Fills the four frenzy members together, so that ShowFrenzyTime has to test only the glow. The
// particles are started once, here; from then on only their emission is switched.
void SharedThemeBehaviour::MakeFrenzyTimeGlow() {
    frenzyTimeBoardGlow = frenzyTimeBoardGlowPrefab->Instantiate(BaseBoardObject()->Object());
    frenzyTimeBoardParticles = frenzyTimeBoardGlow->GetComponent<ParticleSystem>();
    frenzyTimeBoardParticles->Play();
    frenzyTimeBoardGlowSprite = frenzyTimeBoardGlow->GetComponentInChildren<SpriteRenderer>();
    frenzyTimeVignette = cameraEffects->DarkVignetteSprite();
}

// Does nothing for a theme without a glow template: the camera's vignette then stays as it is,
// too.
void SharedThemeBehaviour::ShowFrenzyTime(bool shown) {
    if (!frenzyTimeBoardGlow)
        return;
    frenzyTimeBoardParticles->emitting = shown;
    frenzyTimeBoardGlowSprite->SetEnabled(shown);
    frenzyTimeVignette->SetEnabled(shown);
}

void SharedThemeBehaviour::StartTransitionHighlights(float duration, float zoomOutTarget, const Curve& zoomOutCurve,
                                                     Vector2 panDownOffset, const Curve& panDownCurve) {
    cameraEffects->ZoomCamera(duration, zoomOutTarget, zoomOutCurve, /*isReset*/ false, /*isImportant*/ true);
    cameraEffects->MoveCamera(duration, panDownOffset, panDownCurve, /*isReset*/ false, /*isImportant*/ true);
    if (!backgroundOverlayPrefab)
        return;
    if (!backgroundOverlay)
        backgroundOverlay = Instantiate(backgroundOverlayPrefab, BaseBoardObject()->Object());
    backgroundOverlay->Object().SetActive(true);
    backgroundOverlay->ShowSafeBackground();
    // With a duration of 2, the background reaches full alpha after 1, halfway through the
    // camera's move.
    FadeSafeBackground(1, 0.5f * duration);
}

void SharedThemeBehaviour::FinishTransitionHighlights(float duration, const Curve& zoomInCurve,
                                                      const Curve& panUpCurve) {
    cameraEffects->ZoomCamera(duration, 0, zoomInCurve, /*isReset*/ true, /*isImportant*/ true);
    cameraEffects->MoveCamera(duration, {}, panUpCurve, /*isReset*/ true, /*isImportant*/ true);
    if (!backgroundOverlay)
        return;
    // With a duration of 2, the fade starts at 1.5 and ends at 2.5, which is 0.5 after the
    // camera's return. The background is hidden only at that end.
    const auto fadeOut = [this, duration] {
        FadeSafeBackground(0, 0.5f * duration, [this] { backgroundOverlay->HideSafeBackground(); });
    };
    // Stops a fade-in that still runs, so that the alpha holds its value during the wait. The
    // handle then stands for the wait itself, which lets a new StartTransitionHighlights cancel it
    // before it hides the background.
    backgroundFade.Cancel();
    backgroundFade = Delay(0.75f * duration, fadeOut);
}

void SharedThemeBehaviour::FadeSafeBackground(float alpha, float duration, Action completion) {
    const auto fade = [this](float value) {
        backgroundAlpha = value;
        backgroundOverlay->SetSafeBackgroundAlpha(value);
        if (backgroundOverlay->IsDark())
            ThemedPart::ShowOnDark(BaseBoardObject()->Object(), value);
    };
    backgroundFade.Cancel();
    // Shows the present alpha at once, so that the overlay doesn't appear with another one before
    // the tween's first step. After a fade that was interrupted at 0.4, the new one starts from
    // 0.4.
    fade(backgroundAlpha);
    backgroundFade = Tween(backgroundAlpha, alpha, duration, Ease::SineInOut, fade, std::move(completion));
}

} // namespace Quarrow::Vexa::Theme
