// A hand-drawn summer day. Cleared cells pop one by one into dust, and landing pieces are squashed and stretched. In a
// tournament, it also sounds whenever the player works off a part of the pending penalty.
#pragma once

#include "themes/framework/recipe/RecipeThemeBehaviour.h"

namespace Quarrow::Vexa::Theme {
class AnimeBoardObject;
}

namespace Quarrow::Vexa::Theme::Vektra3d {

class AnimeThemeBehaviour : public WithBoard<AnimeBoardObject> {
public:
    AnimeThemeBehaviour();
    /// Template fields: minoDustEffectPrefab, minoShrinkDelayFactor
    static void Fields(FieldList& f);

protected:
    void StartHandler(float duration) override;
    void ClearLinesHandler(float duration, Engine::Monominos monominos, Rows lines, Action finishCallback) override;
    void StartGateHandler(int gateNumber, int totalGates, int level, int scoreGoal, float duration) override;
    void UpdateGatePenaltyMilestoneHandler(Engine::GatePenaltyType type, int amount) override;

private:
    // The inherited rowClearedPrefab begins with the effect of two rows.
    Effect minoDustEffectPrefab;        // where a cleared cell vanishes
    float minoShrinkDelayFactor = 0.5f; // the last cell vanishes after this share of fD, from 0 to 1
    int previousPenaltyAmount = 0;
};

} // namespace Quarrow::Vexa::Theme::Vektra3d
