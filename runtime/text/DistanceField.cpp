/*
 * Turns an outline of straight segments into a picture whose bytes tell how far each pixel lies
 * inside or outside of it. MakeDistanceField sizes the picture, strips the outline to its outer
 * boundary, gathers the nearest distance for each pixel in Distances, and only then writes the
 * rows. The distances come from the stripped boundary, but the choice between inside and outside
 * comes from the winding of the full outline. SweepDown takes a finished field and stretches its
 * shape downwards.
 */
#include "runtime/text/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Quarrow::Runtime {

namespace {

/// Where an outline passes a level line, and in which direction.
struct Crossing {
    float x;
    int turn;
};

// An end exactly on the line counts as below it. So a contour that passes through a corner on the
// line crosses once, and level segments never cross, which keeps the division from meeting a zero
// height.
template <class Visit>
void VisitCrossings(std::span<const Segment> outline, float y, Visit visit) {
    for (const auto& [from, to] : outline)
        if ((from.y <= y) != (to.y <= y))
            visit(Crossing{from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y), to.y > from.y ? 1 : -1});
}

bool IsInside(std::span<const Segment> outline, Vector2 point) {
    int winding = 0;
    VisitCrossings(outline, point.y, [&](Crossing crossing) { winding += crossing.x < point.x ? crossing.turn : 0; });
    return winding != 0;
}

float Cross(Vector2 a, Vector2 b) {
    return a.x * b.y - a.y * b.x;
}

/// The shares of a segment's length at which it begins, meets others, and ends.
void FindCuts(const Segment& segment, std::span<const Segment> outline, std::vector<float>& cuts) {
    // Meetings this close to the segment's own ends add no cut, as 0 and 1 are there already. The
    // other segment is taken as slightly longer instead, so that a meeting at its very end isn't
    // missed.
    constexpr float slack = 1e-3f;
    const Vector2 way = segment.to - segment.from;
    const float low = std::min(segment.from.y, segment.to.y), high = std::max(segment.from.y, segment.to.y);
    cuts.assign({0, 1});
    for (const auto& [from, to] : outline) {
        if ((from.y < low && to.y < low) || (from.y > high && to.y > high))
            continue;
        const Vector2 otherWay = to - from, between = from - segment.from;
        const float slant = Cross(way, otherWay);
        // Parallel segments have no single meeting point. This also skips the segment itself,
        // which is part of the outline.
        if (slant == 0)
            continue;
        const float share = Cross(between, otherWay) / slant, otherShare = Cross(between, way) / slant;
        if (share > slack && share < 1 - slack && otherShare > -slack && otherShare < 1 + slack)
            cuts.push_back(share);
    }
    std::ranges::sort(cuts);
}

/// Without what lies buried where contours overlap, which would show as seams.
std::vector<Segment> Boundary(std::span<const Segment> outline) {
    constexpr float step = 0.01f;
    std::vector<Segment> boundary;
    std::vector<float> cuts;
    for (const Segment& segment : outline) {
        // Needs a segment with some length, as a zero vector has no direction. Flattener::LineTo
        // leaves out segments without length.
        const Vector2 aside = glm::normalize(Vector2(segment.from.y - segment.to.y, segment.to.x - segment.from.x));
        FindCuts(segment, outline, cuts);
        for (std::size_t i = 1; i < cuts.size(); ++i) {
            const Segment piece{Lerp(segment.from, segment.to, cuts[i - 1]), Lerp(segment.from, segment.to, cuts[i])};
            const Vector2 middle = Lerp(piece.from, piece.to, 0.5f);
            // Tests one point on either side of the middle, 0.01 pixels away. One test stands for
            // the whole piece, because FindCuts has split the segment where others cross it.
            const bool buried = IsInside(outline, middle + aside * step) && IsInside(outline, middle - aside * step);
            if (!buried && piece.from != piece.to)
                boundary.push_back(piece);
        }
    }
    return boundary;
}

/// Squared distances from the middle of each pixel to the nearest segment, up to a reach.
class Distances {
public:
    // Each pixel starts at the squared reach, so a pixel that no segment comes near ends up as
    // fully inside or fully outside.
    Distances(const GlyphPicture& picture, float reach)
        : width(picture.width),
          height(picture.height),
          first(picture.corner + 0.5f),
          reach(reach),
          squares(std::size_t(width * height), reach * reach) {}

    void Add(const Segment& segment) {
        const Vector2 from = segment.from - first, way = segment.to - segment.from;
        // Pixels outside this box are farther away than the reach and couldn't change. If the box
        // misses the picture, low exceeds high and the loops don't run.
        const glm::ivec2 low = glm::max(glm::ivec2(glm::min(from, from + way) - reach), 0);
        const glm::ivec2 high = glm::min(glm::ivec2(glm::max(from, from + way) + reach), {width - 1, height - 1});
        const float wayX = way.x, wayY = way.y, inverse = 1 / glm::dot(way, way), fromX = from.x;
        for (int y = low.y; y <= high.y; ++y) {
            float* row = squares.data() + y * width;
            const float dy = float(y) - from.y;
            for (int x = low.x, end = high.x; x <= end; ++x) {
                const float dx = float(x) - fromX, along = (dx * wayX + dy * wayY) * inverse;
                // For example, 2 gives (2 - 1 + 1) / 2 = 1, -1 gives (1 - 2 + 1) / 2 = 0, and 0.3
                // stays 0.3.
                const float share = (std::abs(along) - std::abs(along - 1) + 1) / 2; // clamped, without a branch
                const float offX = dx - wayX * share, offY = dy - wayY * share, square = offX * offX + offY * offY;
                row[x] = square < row[x] ? square : row[x];
            }
        }
    }

    /// Rows count from the bottom.
    const float* Row(int y) const { return squares.data() + y * width; }

private:
    int width, height;
    Vector2 first;
    float reach;
    std::vector<float> squares;
};

// Looking at the starts is enough, because in closed contours each end is the start of another
// segment. The corner is a whole number: with x from 3.2 to 10.5 and a margin of 4, it is -1 and
// the width is 15 + 1 = 16.
GlyphPicture PictureAround(std::span<const Segment> outline, float margin, float pixelsPerEm) {
    Vector2 low(std::numeric_limits<float>::max()), high = -low;
    for (const Segment& segment : outline) {
        low = glm::min(low, segment.from);
        high = glm::max(high, segment.from);
    }
    const Vector2 corner = glm::floor(low - margin);
    const glm::ivec2 size(glm::ceil(high + margin) - corner);
    return {size.x, size.y, std::vector<std::uint8_t>(std::size_t(size.x * size.y)), corner, pixelsPerEm};
}

void WriteRow(GlyphPicture& field, int y, const float* squares, std::span<const Segment> outline) {
    std::vector<Crossing> crossings;
    VisitCrossings(outline, field.corner.y + float(y) + 0.5f, [&](Crossing found) { crossings.push_back(found); });
    std::ranges::sort(crossings, {}, &Crossing::x);

    // The picture's rows run from the top down, while y counts from the bottom.
    std::uint8_t* row = field.pixels.data() + (field.height - 1 - y) * field.width;
    const float slope = 255 / (fieldRange * field.pixelsPerEm), left = field.corner.x + 0.5f;
    const Crossing *next = crossings.data(), *end = next + crossings.size();
    for (int x = 0, winding = 0, width = field.width; x < width; ++x) {
        // Moves through the sorted crossings once per row, so the winding at each pixel matches
        // what IsInside would sum up.
        for (; next != end && next->x < left + float(x); ++next)
            winding += next->turn;
        // At 32 pixels per em the slope is about 47.8 per pixel. The outline gets 191.25, a pixel
        // 4 outside gets 0, and 255 is reached 1.33 pixels inside. The cap on the distances keeps
        // the value from falling below 0.
        const float value = 255 * fieldEdge + std::sqrt(squares[x]) * (winding != 0 ? slope : -slope);
        row[x] = std::uint8_t(value < 255 ? value + 0.5f : 255);
    }
}

} // namespace

GlyphPicture MakeDistanceField(std::span<const Segment> outline, float pixelsPerEm) {
    if (outline.empty())
        return {};
    const float reach = fieldEdge * fieldRange * pixelsPerEm;
    GlyphPicture field = PictureAround(outline, reach, pixelsPerEm);
    Distances distances(field, reach);
    for (const Segment& segment : Boundary(outline))
        distances.Add(segment);
    for (int y = 0; y < field.height; ++y)
        WriteRow(field, y, distances.Row(y), outline);
    return field;
}

GlyphPicture SweepDown(const GlyphPicture& field, int pixels) {
    GlyphPicture swept = field;
    swept.height += pixels;
    swept.corner.y -= float(pixels);
    // The new rows are zero and come last, which is the bottom of the picture.
    swept.pixels.resize(std::size_t(swept.width * swept.height));
    // Each round lays what is done so far over itself, which doubles the way.
    for (int done = 0; done < pixels;) {
        // A step of more than done + 1 would leave gaps. For 5 pixels the steps are 1, 2 and 2.
        const int step = std::min(done + 1, pixels - done);
        std::uint8_t* const values = swept.pixels.data();
        // Runs backwards so that the value read from above is still the one from before this
        // round.
        for (int shift = step * swept.width, i = int(swept.pixels.size()) - 1; i >= shift; --i)
            values[i] = values[i] > values[i - shift] ? values[i] : values[i - shift];
        done += step;
    }
    return swept;
}

} // namespace Quarrow::Runtime
