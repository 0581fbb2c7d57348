// The Base theme's board: its meteors race after four rows, and a wave of light greets a new level.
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
    void Celebrate(BoardEvent event, const Ref<ParticleSystem>& burst, ValueRun run);

    std::vector<Ref<ParticleSystem>> backgroundMeteors;
    Ref<ParticleSystem> backgroundMeteorBurst;
    Curve meteorSpeedCurve; // over seconds; its first key is their speed at rest
    Ref<SpriteRenderer> waveHighlight;
    Curve waveHighlightCurve; // its alpha over seconds
    Ref<ParticleSystem> waveBurst;
};

} // namespace Quarrow::Vexa::Theme
