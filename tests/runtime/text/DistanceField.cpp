/*
 * Tests the distance pictures made from glyph outlines, with polygons whose distances are easy to
 * work out by hand. Corners become closed outlines, outlines become a field, and DepthAt turns a
 * stored byte back into pixels.
 */
#include "runtime/text/DistanceField.h"

#include <gtest/gtest.h>

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

constexpr float pixelsPerEm = 96;

// Joins the last corner to the first, so callers list each corner once.
std::vector<Segment> Polygons(std::initializer_list<std::vector<Vector2>> polygons) {
    std::vector<Segment> outline;
    for (const std::vector<Vector2>& corners : polygons)
        for (std::size_t i = 0; i < corners.size(); ++i)
            outline.push_back({corners[i], corners[(i + 1) % corners.size()]});
    return outline;
}

GlyphPicture FieldOf(std::initializer_list<std::vector<Vector2>> polygons) {
    return MakeDistanceField(Polygons(polygons), pixelsPerEm);
}

/// In pixels, positive inside.
float DepthAt(const GlyphPicture& field, Vector2 point) {
    // Rows are stored from the top down, so y is flipped below. Points end in .5 to hit the middle
    // of a pixel, and they must lie within the picture.
    const glm::ivec2 pixel(point - field.corner);
    const float value = field.pixels.at(std::size_t((field.height - 1 - pixel.y) * field.width + pixel.x));
    return (value / 255 - fieldEdge) * fieldRange * pixelsPerEm;
}

TEST(DistanceField, HoldsTheDistanceToEdgesCornersAndHoles) {
    const GlyphPicture ring = FieldOf({{{0, 0}, {40, 0}, {40, 40}, {0, 40}}, {{10, 10}, {10, 30}, {30, 30}, {30, 10}}});
    EXPECT_NEAR(DepthAt(ring, {2.5f, 20.5f}), 2.5f, 0.04f);
    EXPECT_NEAR(DepthAt(ring, {-7.5f, 20.5f}), -7.5f, 0.04f);
    // Nearest to the corner at (40, 40), so the distance is 3.5 * √2 = 4.95.
    EXPECT_NEAR(DepthAt(ring, {43.5f, 43.5f}), -4.95f, 0.04f);
    EXPECT_NEAR(DepthAt(ring, {20.5f, 28.5f}), -1.5f, 0.04f);
}

TEST(DistanceField, OverlappingContoursLeaveNoSeam) {
    const GlyphPicture whole = FieldOf({{{0, 0}, {40, 0}, {40, 10}, {10, 10}, {10, 40}, {0, 40}}});
    const std::vector<Vector2> stem{{0, 0}, {10, 0}, {10, 40}, {0, 40}};
    // The bar shares the stem's whole width, part of it, or only its edge at x = 10. The bytes
    // must be equal in all three cases.
    for (const float barBegins : {0.0f, 4.0f, 10.0f})
        EXPECT_EQ(FieldOf({stem, {{barBegins, 0}, {40, 0}, {40, 10}, {barBegins, 10}}}).pixels, whole.pixels)
            << barBegins;
}

TEST(DistanceField, SweepingFillsTheWholeWay) {
    const GlyphPicture swept = SweepDown(FieldOf({{{0, 0}, {20, 0}, {20, 2}, {0, 2}}}), 13);
    // The slab is 2 high and moves 13, so drawing just its two ends would leave a gap from 0 to
    // -11.
    for (float y = 1.5f; y > -13; --y)
        EXPECT_GT(DepthAt(swept, {10.5f, y}), 0) << y;
    EXPECT_NEAR(DepthAt(swept, {10.5f, -14.5f}), -1.5f, 0.04f);
    EXPECT_NEAR(DepthAt(swept, {10.5f, 3.5f}), -1.5f, 0.04f);
}

} // namespace
} // namespace Quarrow::Testing
