// One of the first three winners of a tournament, as a figure with the name and the score.
#pragma once

#include "ui/widgets/AvatarWidget.h"

namespace VEXA::Protocol::Leaderboard {
struct LeaderboardPositionInfo;
}

namespace Quarrow::Runtime {
class Animator;
}

namespace Quarrow::Vexa {

/// A template may leave out any part but the figure.
class WinnerAvatarWidget : public AvatarWidget {
public:
    static void Fields(FieldList& f);

    void ShowPlayerAvatar(const Protocol::Leaderboard::LeaderboardPositionInfo& row, bool showLocation);
    using AvatarWidget::ShowPlayerAvatar;
    void PlayShowAnimation();
    /// Puts the figure back to where it stands before the animation moves it.
    void ResetPlayerPosition() { player->SetLocalPosition({}); }

    // Templates may call these by name.
    void ShowToolTip() { ShowPart(toolTipContainer, true); }
    void HideToolTip() { ShowPart(toolTipContainer, false); }

private:
    Ref<Text> scoreLabel;
    Ref<SceneObject> player, youLabel, notEligiblePrizeIcon, toolTipContainer;
    Ref<Animator> animator;
    std::string showTriggerName = "Show";
};

} // namespace Quarrow::Vexa
