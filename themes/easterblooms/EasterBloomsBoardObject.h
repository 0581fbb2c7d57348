// The board of the EasterBlooms theme. Flowers open for a while whenever rows are cleared, and fireflies rise when a
// level begins.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class EasterBloomsBoardObject : public RecipeBoardObject {
public:
    /// Template fields: those below
    static void Fields(FieldList& f);

    /// Closes all flowers.
    void Initialize() override;
    /// Stops the flowers where they stand.
    void Teardown() const;
    void OnLevelUp() override;
    /// Each row opens a quarter of the flowers, chosen at random.
    void OnClearLines(int rows) override;

private:
    using Flowers = std::vector<Ref<SceneObject>>;

    Routine DoFireflyBurst();
    /// Each flower grows to a size of its own, and then goes back to the size that it had.
    void OpenFlowers(const Flowers& selection) const;

    std::vector<Ref<ParticleSystem>> fireflies;
    int fireflyBursts = 5, fireflyBurstCount = 6; // the latter for each emitter and burst
    float fireflyBurstInterval = 0.2f;
    float fireflyBurstGravity = -0.15f; // at the first burst; it weakens by half until the last one
    float fireflyBurstDuration = 2;     // seconds from the last interval until the fireflies only hover again

    Flowers flowers; // each with a sprite
    Vector2 flowerScaleRange{0.85f, 1.05f};
    float flowerRotationLimit = 30;    // how far a flower turns to a side, in degrees
    float flowerDelayInterval = 0.05f; // from one flower to the next
    float flowerGrowDuration = 1.5f;   // and as long to close
    Curve flowerGrowCurve;
};

} // namespace Quarrow::Vexa::Theme
