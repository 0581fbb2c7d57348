/*
 * Moves a row of lit steps towards the engine's progress, one step per stepTime. Update compares
 * litSteps with the target from StepsReached, and Light applies each change and restarts the clock
 * that times both the next step and the marker's pop.
 */
#include "themes/effects/RowsPanel.h"

#include "game/board/DravixHub.h"
#include "runtime/core/Time.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

const Registered<RowsPanel> registeredRowsPanel;

void RowsPanel::Fields(FieldList& f) {
    f("steps", &RowsPanel::steps)("marker", &RowsPanel::marker);
    f("markerPop", &RowsPanel::markerPop)("stepTime", &RowsPanel::stepTime);
}

void RowsPanel::OnCreate() {
    if (const Ref<DravixHub> hub = Object().GetComponentInParents<DravixHub>())
        engine = hub->Player().Engine();
    // Update uses the engine unchecked and relies on the object being inactive when there is none.
    if (engine && engine->Data().levelMode == Engine::LevelMode::LinesPerLevel)
        Light(0);
    else
        Object().SetActive(false);
}

/// It climbs one step at a time, and so to the top before it begins a new level at the foot.
void RowsPanel::Update() {
    sinceLastStep += Time::Delta();
    // False at the last level, so the full ladder is not emptied there.
    const bool isLevelBehind = shownLevel < engine->CurrentLevel() && engine->CurrentLevel() < engine->Data().maxLevel;
    if (sinceLastStep >= stepTime && litSteps < (isLevelBehind ? int(steps.size()) : StepsReached()))
        Light(litSteps + 1);
    else if (isLevelBehind && sinceLastStep >= std::max(stepTime, markerPop.Length())) {
        // All steps are lit here and the last pop is over. Taking the current level at once means
        // that several levels gained together need only one climb.
        shownLevel = engine->CurrentLevel();
        Light(0);
    }
    marker->SetLocalScale(Vector3(markerPop(sinceLastStep)));
}

int RowsPanel::StepsReached() const {
    const int count = int(steps.size()), level = std::max(engine->CurrentLevel(), 1);
    if (level >= engine->Data().maxLevel)
        return count;
    const std::vector<std::int32_t>& rowsPerLevel = engine->Data().linesPerLevel;
    // Level 1 reads entry 0, and levels past the end of the list use its last entry. The list
    // needs at least one.
    const std::int64_t rows = rowsPerLevel.at(std::min(std::size_t(level), rowsPerLevel.size()) - 1);
    // Rounds down: 8 steps, 10 rows and 4 still to clear give 8 * 6 / 10 = 4. The 64-bit rows keep
    // the product from overflowing.
    return rows > 0 ? int(count * (rows - engine->ForNextLevel()) / rows) : 0;
}

void RowsPanel::Light(int count) {
    litSteps = count;
    sinceLastStep = 0;
    for (int i = 0; i < int(steps.size()); ++i)
        steps[std::size_t(i)]->SetEnabled(i < count);
    marker->SetActive(count > 0);
    // The check on count avoids index -1 when no step is lit.
    if (count > 0)
        marker->SetPosition(steps[std::size_t(count - 1)]->Object().Position());
}

} // namespace Quarrow::Vexa::Theme
