/*
 * Fills rows from left to right and stacks new ones upwards, taking the first row that suits.
 */
#include "runtime/drawing/Shelves.h"

#include <algorithm>
#include <utility>

namespace Quarrow::Runtime {

std::optional<glm::ivec2> Shelves::Reserve(glm::ivec2 size) {
    auto shelf = std::ranges::find_if(shelves, [&](const Shelf& s) {
        // A place must fill more than two thirds of the height: a shelf of 90 takes heights from
        // 61 to 90.
        return size.y <= s.height && size.y * 3 > s.height * 2 && s.used + size.x <= side;
    });
    if (shelf == shelves.end()) {
        const int y = shelves.empty() ? 0 : shelves.back().y + shelves.back().height;
        if (size.x > side || y + size.y > side)
            return std::nullopt;
        // An eighth is added for slightly taller places, so 80 opens a shelf of 90, unless the
        // texture ends sooner.
        shelf = shelves.insert(shelf, {y, std::min(size.y + size.y / 8, side - y), 0});
    }
    return glm::ivec2(std::exchange(shelf->used, shelf->used + size.x), shelf->y);
}

} // namespace Quarrow::Runtime
