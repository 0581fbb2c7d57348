/*
 * Writes points as text in the form (x, y), the same way for both point types.
 */
#include "engine/Point.h"

#include <sstream>

namespace Quarrow::Vexa::Engine {

namespace {
template <class Point>
std::string Write(Point point) {
    std::ostringstream text;
    // Keeps the decimal point and digit grouping independent of the global locale.
    text.imbue(std::locale::classic());
    text << '(' << point.x << ", " << point.y << ')';
    return text.str();
}
} // namespace

std::string ToString(Point2Int point) {
    return Write(point);
}
std::string ToString(Point2 point) {
    return Write(point);
}

} // namespace Quarrow::Vexa::Engine
