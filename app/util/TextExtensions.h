// Measures how much room a label's text needs.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

#include <cmath>

namespace Quarrow::Vexa::TextExtensions {

/// The text's height at the width of its rect, plus a unit for each time that it fills the rect's height.
inline float CalculateMaxHeight(Text& text) {
    const Vector2 size = text.Object().Size();
    const float height = text.PreferredHeight(size.x);
    return size.y > 0 ? height + std::ceil(height / size.y) : height;
}

/// The text's width without wrapping, in whole units.
inline float CalculateMaxWidth(Text& text, float minWidth, float maxWidth) {
    return glm::clamp(std::ceil(text.PreferredWidth()), minWidth, maxWidth);
}

} // namespace Quarrow::Vexa::TextExtensions
