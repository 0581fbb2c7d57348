// Keeps track of the tweens on each cell's view, so that a later event can take over from an earlier one, and no tween
// goes on when the view is back in its pool.
#pragma once

#include "app/Names.h"
#include "runtime/motion/Tween.h"

#include <unordered_map>

namespace Quarrow::Vexa {
class MonominoObject;
}

namespace Quarrow::Vexa::Theme {

enum class CellAspect { Color, Scale, Place, Effect };

class CellMotions {
public:
    using View = Ref<MonominoObject>;

    /// `showEnd` must show the view as the tween would leave it.
    void Add(const View& view, CellAspect aspect, Tween tween, Action showEnd);
    /// The tweens that are running or waiting.
    std::vector<Tween> Of(const View& view, CellAspect aspect);
    /// Ends these tweens at once, and shows the view as they would leave it.
    void Complete(const View& view, CellAspect aspect);
    /// Cancels all tweens of the view where they stand, and forgets it.
    void Drop(const View& view);

private:
    struct Motion {
        CellAspect aspect;
        Tween tween;
        Action showEnd;

        bool IsUnderWay(CellAspect asked) const { return aspect == asked && tween.IsRunning(); }
    };

    std::unordered_map<View, std::vector<Motion>> motions;
};

} // namespace Quarrow::Vexa::Theme
