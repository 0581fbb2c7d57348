// Draws the path of a finger, or a circle around a touch, and lets it fade: an aid for tuning the gestures.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/LineRenderer.h"

namespace Quarrow::Vexa {

class UITouchRenderer : public Component {
public:
    static constexpr float MinAlpha = 0.2f;

    /// Seconds until the object switches itself off.
    float TTL() const { return ttl; }
    float InitialTTL() const { return initialTTL; }

    void DrawLine(std::vector<Vector3> points, Curve widthCurve, float timeToLive);
    /// The circle has the radius 1, and goes clockwise from its top unless it is reversed.
    void DrawCircle(float x, float y, float timeToLive, float widthStart = 0.2f, float widthEnd = 0.2f,
                    bool reverse = false);

private:
    void OnCreate() override;
    void Update() override;

    Ref<LineRenderer> line;
    float ttl = 0, initialTTL = 0;
    Color startColor, endColor;
};

} // namespace Quarrow::Vexa
