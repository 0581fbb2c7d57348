/*
 * Draws a two-point line and then removes it with a tween. Point 0 is the start and point 1 the
 * end, and the particles, the shrinking and the fading all rely on that order. Setup comes first,
 * as it finds the line renderer that the other methods use unchecked.
 */
#include "themes/effects/LineMinoTrail.h"

#include "runtime/motion/Tween.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<LineMinoTrail> registeredLineMinoTrail;

void EndTrail(Tween tween, Action onComplete) {
    tween.Eased(Ease::CubicInOut);
    // An empty callback is not attached, so callers may pass none.
    if (onComplete)
        tween.Then(std::move(onComplete));
}

} // namespace

void LineMinoTrail::Fields(FieldList& f) {
    f("lineRend", &LineMinoTrail::lineRend)("animationDuration", &LineMinoTrail::animationDuration);
}

void LineMinoTrail::Setup(const Gradient& gradient, float duration) {
    if (!lineRend)
        lineRend = Object().GetComponent<LineRenderer>();
    animationDuration = duration;
    lineRend->gradient = gradient;
}

void LineMinoTrail::SetWidth(float value) {
    lineRend->SetWidths(value, value);
}

void LineMinoTrail::SetPoints(Vector2 startPosition, Vector2 endPosition) {
    startPos = startPosition;
    endPos = endPosition;
    lineRend->points = {Vector3(startPos, 0), Vector3(endPos, 0)};
}

void LineMinoTrail::HardDropImpactVFX(ParticleSystem& vfx, bool isCentered) const {
    // at() throws if SetPoints has not yet given the line its two points.
    const Vector3 foot = lineRend->points.at(0), head = lineRend->points.at(1);
    const float width = std::max(lineRend->width(0), lineRend->width(1)), height = head.y - foot.y;
    if (isCentered) {
        // The middle is taken in y only, as the line is expected to be vertical. From y 2 to y 10
        // the height is 8 and the centre 6.
        vfx.Object().SetPosition({head.x, foot.y + height * 0.5f, 0});
        vfx.shapeScale = {width, height, 0};
    } else {
        vfx.Object().SetPosition(foot);
        vfx.shapeScale.x = width;
    }
    vfx.Play();
}

void LineMinoTrail::ShrinkTrail(Action onComplete) {
    // The lambda holds the line and not this component, and tests it at each step because the line
    // can go before the tween ends.
    const auto moveEnd = [line = lineRend](Vector2 end) {
        if (line)
            line->points.at(1) = Vector3(end, 0);
    };
    EndTrail(Tween::Value(endPos, startPos, animationDuration, moveEnd), std::move(onComplete));
}

void LineMinoTrail::FadeTrail(Action onComplete) {
    // Each step takes its share of what the last one left, so the trail is gone well before the time is up.
    const auto fade = [line = lineRend](float share) {
        // Shares of 0.25 and then 0.5 leave 0.75 * 0.5 = 0.375 of the alpha. The keys themselves
        // are changed, so the next use needs a new gradient from Setup.
        if (line)
            for (Gradient::AlphaKey& key : line->gradient.alphaKeys)
                key.alpha *= 1 - share;
    };
    EndTrail(Tween::Progress(animationDuration, fade), std::move(onComplete));
}

} // namespace Quarrow::Vexa::Theme
