#include "app/util/MethodExtensions.h"

#include "app/util/Util.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa {

namespace {

float HueOf(Color color, float max, float spread) {
    const auto distance = [&](float channel) { return ((max - channel) / 6 + spread / 2) / spread; };
    const float r = distance(color.r), g = distance(color.g), b = distance(color.b);
    const float hue = color.r == max ? b - g : color.g == max ? 1 / 3.0f + r - b : 2 / 3.0f + g - r;
    return hue < 0 ? hue + 1 : hue > 1 ? hue - 1 : hue;
}

void Collect(SceneObject& object, const ObjectFilter& filter, const ObjectFilter& doNotRecurse,
             std::vector<Ref<SceneObject>>& found) {
    if (filter(object))
        found.emplace_back(object);
    if (doNotRecurse && doNotRecurse(object))
        return;
    for (int i = 0; i < object.ChildCount(); ++i)
        Collect(object.Child(i), filter, doNotRecurse, found);
}

} // namespace

Vector4 GetHSL(Color color) {
    const auto [min, max] = std::minmax({color.r, color.g, color.b});
    const float spread = max - min, lightness = (max + min) / 2;
    if (spread == 0)
        return {0, 0, lightness, color.a};
    return {HueOf(color, max, spread), spread / (lightness < 0.5f ? max + min : 2 - max - min), lightness, color.a};
}

Color HueShift(Color color, Color target) {
    Vector4 hsla = GetHSL(color);
    hsla.x = GetHSL(target).x;
    return Util::ColorFromHSL(hsla);
}

std::vector<Ref<SceneObject>> DFS(SceneObject& root, const ObjectFilter& filter, const ObjectFilter& doNotRecurse) {
    std::vector<Ref<SceneObject>> found;
    Collect(root, filter, doNotRecurse, found);
    return found;
}

double SecondsSinceEpoch(Instant time) {
    return std::chrono::duration<double>(time - Util::EPOCH_START).count();
}

std::int64_t MillisecondsSinceEpoch(Instant time) {
    return std::chrono::round<std::chrono::milliseconds>(time - Util::EPOCH_START).count();
}

void EnableEmission(ParticleSystem& system, bool enabled) {
    system.emitting = enabled;
}

} // namespace Quarrow::Vexa
