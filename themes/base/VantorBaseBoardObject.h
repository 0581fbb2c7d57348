// The board of the Base theme. Its meteors speed up when four rows are cleared, and a wave of light greets a new level.
#pragma once

#include "themes/framework/recipe/RecipeBoardObject.h"

namespace Quarrow::Vexa::Theme {

class VantorBaseBoardObject : public RecipeBoardObject {
public:
    static void Fields(FieldList& f);

    void Initialize() override;
    void SetMeteorSpeed(float speed);

private:
    ValueRun Hyperspeed() const;
    ValueRun Wave() const;

    std::vector<Ref<ParticleSystem>> backgroundMeteors;
    Ref<ParticleSystem> backgroundMeteorBurst;
    Curve meteorSpeedCurve; // the meteors' speed over seconds; the first key is their speed at rest
    Ref<SpriteRenderer> waveHighlight;
    Curve waveHighlightCurve; // the highlight's alpha over seconds
    Ref<ParticleSystem> waveBurst;
};

} // namespace Quarrow::Vexa::Theme
