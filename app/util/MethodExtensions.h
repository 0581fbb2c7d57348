// Small operations on vectors, colours, trees of objects, instants and components.
#pragma once

#include "app/Names.h"
#include "base/Instant.h"
#include "runtime/core/Color.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa {

inline Vector3 ComponentWiseMultiply(Vector3 a, Vector3 b) {
    return a * b;
}
inline Vector3 Reciprocal(Vector3 vector) {
    return 1.0f / vector;
}
constexpr bool InRange(int i, int lowerInclusive, int upperInclusive) {
    return lowerInclusive <= i && i <= upperInclusive;
}
/// The height divided by the width.
inline float GetAspectRatio(const Rect& rect) {
    return rect.size.y / rect.size.x;
}

/// Hue, saturation, lightness and alpha, all from 0 to 1.
Vector4 GetHSL(Color color);
/// The colour with the target's hue.
Color HueShift(Color color, Color target);
constexpr Color Alpha(Color color, float alpha) {
    return color.WithAlpha(alpha);
}

using ObjectFilter = std::function<bool(SceneObject&)>;
/// Finds the objects that pass the filter, from the root down, each before its children and whether active or not. The
/// search doesn't go below objects that pass `doNotRecurse`.
std::vector<Ref<SceneObject>> DFS(SceneObject& root, const ObjectFilter& filter, const ObjectFilter& doNotRecurse = {});

/// Whether the value is a number. Enumerations count as numbers, but truth values and characters don't.
template <class T>
constexpr bool IsNumericType(const T&) {
    constexpr auto isOneOf = []<class... Types>(Types...) { return (std::is_same_v<T, Types> || ...); };
    return (std::is_arithmetic_v<T> || std::is_enum_v<T>) && !isOneOf(true, 'c', u8'c', u'c', U'c', L'c');
}

double SecondsSinceEpoch(Instant time);
/// Rounds halves to the even neighbour.
std::int64_t MillisecondsSinceEpoch(Instant time);

/// Existing particles live on when the emission stops.
void EnableEmission(ParticleSystem& system, bool enabled);

/// Does the same as SceneObject::GetOrAddComponent, on the component's object.
template <class T>
Ref<T> GetOrAddComponent(const Component& component) {
    return component.Object().GetOrAddComponent<T>();
}

} // namespace Quarrow::Vexa
