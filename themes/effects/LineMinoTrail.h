// The streak behind a hard-dropped piece: a line from where it landed up to where it came from, which fades or
// retracts.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/LineRenderer.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa::Theme {

/// Each use begins with Setup, SetWidth and SetPoints, which leave nothing of the last one.
class LineMinoTrail : public Component {
public:
    /// lineRend (without it, the line on the same object), animationDuration
    static void Fields(FieldList& f);

    void Setup(const Gradient& gradient, float duration);
    void SetWidth(float value);
    /// In the world.
    void SetPoints(Vector2 startPosition, Vector2 endPosition);

    /// Plays the effect all over the line when it is centred, and else across its start.
    void HardDropImpactVFX(ParticleSystem& vfx, bool isCentered) const;

    // Nothing cancels these: the completion comes even when the line is gone by then.
    void ShrinkTrail(Action onComplete);
    void FadeTrail(Action onComplete);

private:
    Ref<LineRenderer> lineRend;
    float animationDuration = 0.6f;
    Vector2 startPos, endPos;
};

} // namespace Quarrow::Vexa::Theme
