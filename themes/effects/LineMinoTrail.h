// The streak behind a hard-dropped piece: a line from where it landed up to where it came from, which fades or
// retracts.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/LineRenderer.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa::Theme {

/// Call Setup, SetWidth and SetPoints before each use. They replace everything from the last use.
class LineMinoTrail : public Component {
public:
    /// Template fields: lineRend (default the line on the same object), animationDuration
    static void Fields(FieldList& f);

    void Setup(const Gradient& gradient, float duration);
    void SetWidth(float value);
    /// The positions are in the world.
    void SetPoints(Vector2 startPosition, Vector2 endPosition);

    /// Plays the particles all over the line if `isCentered` is true, and otherwise across its start.
    void HardDropImpactVFX(ParticleSystem& vfx, bool isCentered) const;

    // These can't be cancelled. The callback runs even if the line has been destroyed by then.
    void ShrinkTrail(Action onComplete);
    void FadeTrail(Action onComplete);

private:
    Ref<LineRenderer> lineRend;
    float animationDuration = 0.6f;
    Vector2 startPos, endPos;
};

} // namespace Quarrow::Vexa::Theme
