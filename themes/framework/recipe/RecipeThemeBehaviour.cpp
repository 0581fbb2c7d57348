// The start and the end, the pools, the plain sounds and the level.
#include "themes/framework/recipe/RecipeThemeBehaviour.h"

#include "app/media/AudioManager.h"
#include "app/pools/VexaPoolManager.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/camera/CameraVisualEffects.h"
#include "themes/effects/LineMinoTrail.h"
#include "themes/framework/DravixThemeAudio.h"
#include "themes/framework/RenderAhead.h"
#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

const Registered<RecipeThemeBehaviour> registeredRecipeThemeBehaviour;

void RecipeThemeBehaviour::Fields(FieldList& f) {
    SharedThemeBehaviour::Fields(f);
    ThemeRecipe::Fields(f);
}

/// With the number of instances that quick play has in use at once.
template <class Visit>
void RecipeThemeBehaviour::ForEachPool(Visit visit) const {
    constexpr int perEvent = 4, perCell = 40;
    // Empty prefabs are left out, but one that stands in several places is visited once for each.
    const auto offer = [&](const Ref<Component>& prefab, int count) {
        if (prefab)
            visit(prefab, count);
    };
    // StartHandler fills the pools from this list and EndHandler prunes them by it, so a prefab
    // that TakeEffect or DrawTrail gets from the pools has to be named here. The burst of the wipe
    // is missing because MakeBurst instantiates it directly.
    offer(minoTrailPrefab, perEvent);
    offer(hardDropImpactPrefab, perEvent);
    offer(hardDropEffectPrefab, perEvent);
    offer(dravixTextPrefab, perEvent);
    for (const std::vector<Effect>* effects : {&lineRemovedPrefab, &rowClearedPrefab, &confettiPrefab})
        for (const Effect& effect : *effects)
            offer(effect, perEvent);
    // Every cell that a step plays on takes an instance of its own, hence the larger count.
    for (const CellSteps* steps : {&lock, &clear, &collapse, &rise, &garbage, &wipe})
        for (const CellStep& step : *steps)
            offer(step.effect, perCell);
}

void RecipeThemeBehaviour::StartHandler(float duration) {
    SharedThemeBehaviour::StartHandler(duration);
    audioManager->PlayMusic(Sounds().music, /*playInLoop*/ true, 1, /*forceRestart*/ true);
    // Stays null if the theme's board is of another type, which is why each use of it is checked.
    board = BaseBoardObject().As<RecipeBoardObject>();
    if (board)
        board->Initialize();
    // Done here once, before the handlers of later events build a Timing from it.
    moveDownDelayFactor = std::clamp(moveDownDelayFactor, 0.0f, 1.0f);
    ForEachPool([&](const Ref<Component>& prefab, int count) {
        PoolManager()->AddNewPool(prefab, count);
        RenderAhead(prefab);
    });
    // One container for each band of a clear of up to four rows, and none if the rows don't close.
    containers.Prepare(Root(), rowsCloseTo ? 4 : 0);
}

void RecipeThemeBehaviour::EndHandler(float duration) {
    SharedThemeBehaviour::EndHandler(duration);
    ForEachPool([&](const Ref<Component>& prefab, int) { PoolManager()->Prune(prefab); });
}

// The caller sets up the instance and plays it. It is also noted in effectsInFront, so that the
// next spawn can move it behind the pieces.
ParticleSystem& RecipeThemeBehaviour::TakeEffect(const Effect& prefab, Vector3 position) {
    ParticleSystem& effect = *PoolManager()->Get(prefab);
    effect.Object().SetPosition(position);
    effectsInFront.push_back(effect);
    return effect;
}

void RecipeThemeBehaviour::SendEffectsBehindPieces() {
    // The light under the piece is at 20, ghosts are at 30, cells at 40, and effects at up to 60, which becomes 28.
    constexpr int lane = 20, ghost = 30, ordersPerStep = 4;
    // The division drops the remainder: an order of 30 becomes 21, and 45 becomes 24. All results
    // are below 30, so a part that has been moved isn't moved again by a second pass. An effect
    // may have been destroyed since it was noted, hence the check.
    for (const Effect& effect : effectsInFront)
        if (effect)
            for (const Ref<ParticleSystem>& part : effect->Object().GetComponentsInChildren<ParticleSystem>())
                if (part->sortingOrder >= ghost)
                    part->sortingOrder = lane + 1 + (part->sortingOrder - ghost) / ordersPerStep;
    effectsInFront.clear();
}

void RecipeThemeBehaviour::MoveCamera(const CameraMove& move) const {
    // A dip of 0 and a zoom of 1 mean no movement, so a theme can use either one alone.
    if (move.dip != 0)
        CameraEffects().BounceCamera(move.dip / Sprite::unitsPerWorldUnit, move.duration, {0, 1, 0});
    // The camera gets the inverse: a zoom of 1.25 is passed on as 0.8. A zoom of 0 would divide by
    // zero.
    if (move.zoom != 1)
        CameraEffects().PunchZoom(1 / move.zoom, move.duration);
}

Color RecipeThemeBehaviour::GetMinoColor(Engine::TetrominoLetter letter) const {
    // A negative letter value becomes a huge index here, so it ends up as white, just like a
    // letter beyond the end of the list.
    const auto index = std::size_t(letter);
    return index < letterColors.size() ? letterColors[index] : Color::White();
}

void RecipeThemeBehaviour::SpawnTetrominoHandler(Engine::Tetromino&) {
    // Until the next piece appears, the effects of the last one may stay in front of the cells.
    // From here on they would cover the new piece.
    SendEffectsBehindPieces();
    if (board)
        board->OnSpawn();
}

void RecipeThemeBehaviour::MoveLeftTetrominoHandler(Engine::Tetromino&) {
    PlaySound(Sounds().moveAudio);
}

void RecipeThemeBehaviour::MoveRightTetrominoHandler(Engine::Tetromino&) {
    PlaySound(Sounds().moveAudio);
}

void RecipeThemeBehaviour::RotateClockwiseTetrominoHandler(Engine::Tetromino&) {
    PlaySound(Sounds().rotateClockWiseAudio);
}

void RecipeThemeBehaviour::RotateCounterClockwiseTetrominoHandler(Engine::Tetromino&) {
    PlaySound(Sounds().rotateCounterClockWiseAudio);
}

void RecipeThemeBehaviour::CantMoveHorizontallyHandler(Engine::Tetromino& tetromino,
                                                       Engine::HorizontalDirection direction, Engine::HitType hitType) {
    // Without the camera's bounce, a blocked move does nothing here, not even make a sound.
    if (bouncesCamera)
        SharedThemeBehaviour::CantMoveHorizontallyHandler(tetromino, direction, hitType);
}

void RecipeThemeBehaviour::CantRotateHandler(Engine::Tetromino&, Engine::RotationDirection) {
    PlaySound(Sounds().failedMoveAudio);
}

void RecipeThemeBehaviour::HoldHandler(float /*duration*/, Engine::Tetromino&) {
    PlaySound(Sounds().holdAudio);
}

void RecipeThemeBehaviour::AchieveTSpinHandler(Engine::TSpinType type, int /*clearedLines*/) {
    if (type != Engine::TSpinType::NoTSpin)
        PlaySound(type == Engine::TSpinType::MiniTSpin ? Sounds().miniTSpinAudio : Sounds().tSpinAudio);
}

void RecipeThemeBehaviour::ChangeLevelHandler(int level, int fallSteps) {
    if (gameMode == Engine::GameMode::Zentide)
        return; // there the label follows the gates
    SharedThemeBehaviour::ChangeLevelHandler(level, fallSteps);
    // Level 1 still reaches the base class above, but only from level 2 on are there a sound and a
    // reaction of the board.
    if (level <= 1)
        return;
    PlaySound(Sounds().levelUpAudio);
    if (board)
        board->OnLevelUp();
}

} // namespace Quarrow::Vexa::Theme
