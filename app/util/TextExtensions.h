// The room that a label's text needs.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

#include <cmath>

namespace Quarrow::Vexa::TextExtensions {

/// At the width of its rect, with a unit to spare for each time that the text fills the rect's height.
inline float CalculateMaxHeight(Text& text) {
    const Vector2 size = text.Object().Size();
    const float height = text.PreferredHeight(size.x);
    return size.y > 0 ? height + std::ceil(height / size.y) : height;
}

/// Without wrapping, in whole units.
inline float CalculateMaxWidth(Text& text, float minWidth, float maxWidth) {
    return glm::clamp(std::ceil(text.PreferredWidth()), minWidth, maxWidth);
}

} // namespace Quarrow::Vexa::TextExtensions
