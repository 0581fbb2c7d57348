/*
 * Shows a line through the LineRenderer of its own object and fades it frame by frame, then
 * switches the object off. A circle is first turned into points and then takes the same way as a
 * path, so each drawing replaces the one before and restarts the time.
 */
#include "game/input/UITouchRenderer.h"

#include "runtime/core/Time.h"
#include "runtime/scene/SceneObject.h"

#include <glm/trigonometric.hpp>

namespace Quarrow::Vexa {
namespace {

const Registered<UITouchRenderer> registeredUITouchRenderer;

constexpr Color magenta{1, 0, 1}, green{0, 1, 0}, cyan{0, 1, 1};

} // namespace

void UITouchRenderer::OnCreate() {
    startColor = magenta.WithAlpha(0.6f);
    endColor = green.WithAlpha(0.6f);
    line = Object().GetOrAddComponent<LineRenderer>();
    line->SetColors(startColor, endColor);
    line->loop = false;
}

void UITouchRenderer::DrawLine(std::vector<Vector3> points, Curve widthCurve, float timeToLive) {
    Object().SetActive(true);
    ttl = initialTTL = timeToLive;
    startColor = green;
    endColor = cyan;
    line->SetColors(startColor, endColor);
    line->points = std::move(points);
    line->width = std::move(widthCurve);
}

void UITouchRenderer::DrawCircle(float x, float y, float timeToLive, float widthStart, float widthEnd, bool reverse) {
    std::vector<Vector3> points;
    for (int degrees = 0; degrees <= 360; degrees += 4) {
        const float angle = glm::radians(float(reverse ? -degrees : degrees));
        // Sine gives x and cosine y, so 0 degrees is the top (0, 1) and 90 degrees the right (1,
        // 0). The last point, at 360 degrees, falls on the first and closes the circle although
        // loop is off.
        points.emplace_back(x + std::sin(angle), y + std::cos(angle), -1);
    }
    DrawLine(std::move(points), Curve({{.time = 0, .value = widthStart}, {.time = 1, .value = widthEnd}}), timeToLive);
}

void UITouchRenderer::Update() {
    if (ttl > 0) {
        // Of 2 seconds, alpha is 0.5 after the first and stays at 0.2 from 1.6 seconds on.
        const float alpha = std::max(MinAlpha, ttl / initialTTL);
        line->SetColors(startColor.WithAlpha(alpha), endColor.WithAlpha(alpha));
        ttl -= Time::Delta();
    }
    if (ttl <= 0)
        Object().SetActive(false);
}

} // namespace Quarrow::Vexa
