// The first winners of a tournament, who stand apart from the list of the others.
#pragma once

#include "ui/widgets/WinnerAvatarWidget.h"

namespace Quarrow::Vexa {

class WinnersHighlightWidget : public Component {
public:
    static void Fields(FieldList& f) { f("avatarWidgets", &WinnersHighlightWidget::avatarWidgets); }

    /// The first place has the index 0.
    const Ref<WinnerAvatarWidget>& GetWinner(int index) const { return avatarWidgets.at(std::size_t(index)); }
    /// Fills in a figure and activates it. The delay has no effect: whoever calls this plays the animation.
    const Ref<WinnerAvatarWidget>& ShowWinner(const Protocol::Leaderboard::LeaderboardPositionInfo& row,
                                              int positionIndex, bool showLocation, float showDelay);
    void HideAllAvatars();

private:
    std::vector<Ref<WinnerAvatarWidget>> avatarWidgets;
};

} // namespace Quarrow::Vexa
