/*
 * Stores tweens by view and aspect, each with an action that shows its end. A finished tween stays
 * in the list until the next Add for its view, so readers check that it still runs.
 */
#include "themes/framework/recipe/CellMotions.h"

namespace Quarrow::Vexa::Theme {

void CellMotions::Add(const View& view, CellAspect aspect, Tween tween, Action showEnd) {
    std::vector<Motion>& own = motions[view];
    std::erase_if(own, [](const Motion& motion) { return !motion.tween.IsRunning(); });
    own.push_back({aspect, std::move(tween), std::move(showEnd)});
}

std::vector<Tween> CellMotions::Of(const View& view, CellAspect aspect) {
    std::vector<Tween> tweens;
    for (const Motion& motion : motions[view])
        if (motion.IsUnderWay(aspect))
            tweens.push_back(motion.tween);
    return tweens;
}

void CellMotions::Complete(const View& view, CellAspect aspect) {
    for (const Motion& motion : motions[view])
        if (motion.IsUnderWay(aspect)) {
            // Cancelled first, so that the tween can't write over the end that is shown next.
            motion.tween.Cancel();
            motion.showEnd();
        }
}

void CellMotions::Drop(const View& view) {
    for (const Motion& motion : motions[view])
        motion.tween.Cancel();
    motions.erase(view);
}

} // namespace Quarrow::Vexa::Theme
