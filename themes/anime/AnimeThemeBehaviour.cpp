#include "themes/anime/AnimeThemeBehaviour.h"

#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/anime/AnimeBoardObject.h"

namespace Quarrow::Vexa::Theme::Vektra3d {

const Registered<AnimeThemeBehaviour> registeredAnimeThemeBehaviour;

AnimeThemeBehaviour::AnimeThemeBehaviour() {
    moveDownDelayFactor = 0.66f;
    lock = {{.trigger = "lockMino"}};
    clearEnd = {.seconds = 1, .timesD = 1};
    trailAnimDuration = 0.35f;
    trailEnd = TrailEnd::Shrink;
}

void AnimeThemeBehaviour::Fields(FieldList& f) {
    RecipeThemeBehaviour::Fields(f);
    f("minoDustEffectPrefab", &AnimeThemeBehaviour::minoDustEffectPrefab);
    f("minoShrinkDelayFactor", &AnimeThemeBehaviour::minoShrinkDelayFactor);
}

void AnimeThemeBehaviour::StartHandler(float duration) {
    minoShrinkDelayFactor = std::clamp(minoShrinkDelayFactor, 0.0f, 1.0f);
    clear.push_back({.waitByChance = {.timesFD = minoShrinkDelayFactor},
                     .scale = {{Vector3(0), Vector3(0)}},
                     .effect = minoDustEffectPrefab,
                     .effectInLetterColor = true});
    rowClearedPrefab.insert(rowClearedPrefab.begin(), nullptr);
    rowClearedPrefab.resize(4);
    RecipeThemeBehaviour::StartHandler(duration);
}

void AnimeThemeBehaviour::ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines,
                                            Action finishCallback) {
    RecipeThemeBehaviour::ClearLinesHandler(duration, monominos, lines, std::move(finishCallback));
    if (const std::size_t count = lines.size(); count > 1 && !rowClearedPrefab.at(count - 1))
        L::Error("Anime Theme Cleared Lines", "Row clear prefab for " + std::to_string(count) + " rows is null");
}

void AnimeThemeBehaviour::StartGateHandler(int /*gateNumber*/, int /*totalGates*/, int /*level*/, int /*scoreGoal*/,
                                           float /*duration*/) {
    previousPenaltyAmount = 0;
}

void AnimeThemeBehaviour::UpdateGatePenaltyMilestoneHandler(Engine::GatePenaltyType, int amount) {
    if (amount >= 1 && amount < previousPenaltyAmount)
        PlaySound(audioManager->Constants().zentideReducePenalty);
    previousPenaltyAmount = amount;
}

} // namespace Quarrow::Vexa::Theme::Vektra3d
