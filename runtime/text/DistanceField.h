// Turns glyphs into distance fields: pictures of the distance to the outline, from which a shader draws a clean edge at
// any size and between pixels.
#pragma once

#include "runtime/text/Font.h"

namespace Quarrow::Runtime {

// The text shader relies on these two values.
/// The distance over which the field goes from 0 to 1, in ems.
inline constexpr float fieldRange = 1.0f / 6;
/// The field's value on the outline. It is higher inside the glyph.
inline constexpr float fieldEdge = 0.75f;

/// The picture has one byte per pixel. An empty outline gives an empty picture.
GlyphPicture MakeDistanceField(std::span<const Segment> outline, float pixelsPerEm);
/// The field of the area that the shape covers while it moves down by some pixels.
GlyphPicture SweepDown(const GlyphPicture& field, int pixels);

} // namespace Quarrow::Runtime
