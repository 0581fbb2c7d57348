// Glyphs as distances to their outline, from which a shader draws a clean edge at any size and between pixels.
#pragma once

#include "runtime/text/Font.h"

namespace Quarrow::Runtime {

// The text shader counts on these two.
/// The distance between the values 0 and 1, in ems.
inline constexpr float fieldRange = 1.0f / 6;
/// The value on the outline. It rises inward.
inline constexpr float fieldEdge = 0.75f;

/// One byte a pixel. An empty outline gives an empty picture.
GlyphPicture MakeDistanceField(std::span<const Segment> outline, float pixelsPerEm);
/// The field of all that the shape covers while it moves down by some pixels.
GlyphPicture SweepDown(const GlyphPicture& field, int pixels);

} // namespace Quarrow::Runtime
