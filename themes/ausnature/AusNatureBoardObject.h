// The board of the AusNature theme: an outback scene with a day and a night. A kangaroo jumps at every new level.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class AusNatureBoardObject : public RecipeBoardObject {
public:
    static void Fields(FieldList& f);

    void Initialize() override;
    /// Takes the times from the effects, and begins with the day.
    void Setup();
    void UpdateBoardStyle(bool daytime);
    /// Plays the flash that hides the change between day and night. The change itself is due after FlashDelay.
    void OnDravix() override;
    void OnLevelUp() override;
    float FlashDelay() const { return flashDelay * 0.5f; }

private:
    Routine DoKangarooJump();

    Ref<ParticleSystem> levelUpRings;
    Ref<SceneObject> daytimeObjects, nighttimeObjects;
    Ref<ParticleSystem> daytimeFlash, nighttimeFlash;
    std::vector<Ref<SpriteRenderer>> birdSprites;
    Color birdDarkenTint{0.5f, 0.5f, 0.5f, 1};
    Ref<ParticleSystem> kangarooIdle, kangarooJump;

    bool isDay = true;
    float jumpDuration = 0, flashDelay = 0;
};

} // namespace Quarrow::Vexa::Theme
