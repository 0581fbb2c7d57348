// What is under way on each cell view, so that a later event can take over from an earlier one, and no tween follows a
// view into its pool.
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

    /// `showEnd` gives the view what the tween would leave.
    void Add(const View& view, CellAspect aspect, Tween tween, Action showEnd);
    /// Those that run or wait.
    std::vector<Tween> Of(const View& view, CellAspect aspect);
    /// Jumps to their end.
    void Complete(const View& view, CellAspect aspect);
    /// Stops all of the view's where they stand, and forgets it.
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
