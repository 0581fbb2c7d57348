/*
 * Fills in, shows and hides the figures of a tournament's first places, which the template
 * supplies as a list.
 */
#include "ui/widgets/WinnersHighlightWidget.h"

namespace Quarrow::Vexa {

const Registered<WinnersHighlightWidget> registeredWinnersHighlightWidget;

const Ref<WinnerAvatarWidget>&
WinnersHighlightWidget::ShowWinner(const Protocol::Leaderboard::LeaderboardPositionInfo& row, int positionIndex,
                                   bool showLocation, float) {
    // A place without a figure throws here, before anything has changed.
    const Ref<WinnerAvatarWidget>& winner = GetWinner(positionIndex);
    winner->ShowPlayerAvatar(row, showLocation);
    // Activated last, so that a hidden figure appears with its new row.
    winner->Object().SetActive(true);
    return winner;
}

void WinnersHighlightWidget::HideAllAvatars() {
    for (const Ref<WinnerAvatarWidget>& winner : avatarWidgets)
        winner->Object().SetActive(false);
}

} // namespace Quarrow::Vexa
