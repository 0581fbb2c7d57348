/*
 * Fills a winner's place from a leaderboard record: the portrait, the score and the marks for the
 * local player and for one who isn't eligible. It ends by hiding the tooltip, which the template
 * can open and close through the two operations. The entrance animation is a separate call and
 * does nothing without an animator.
 */
#include "ui/widgets/WinnerAvatarWidget.h"

#include "app/profile/ProfileManager.h"
#include "protocol/protocol_leaderboard.h"
#include "runtime/format/Format.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa {

const Registered<WinnerAvatarWidget> registeredWinnerAvatarWidget;

void WinnerAvatarWidget::Fields(FieldList& f) {
    using Self = WinnerAvatarWidget;
    AvatarWidget::Fields(f);
    f("scoreLabel", &Self::scoreLabel)("player", &Self::player)("youLabel", &Self::youLabel);
    f("notEligiblePrizeIcon", &Self::notEligiblePrizeIcon)("toolTipContainer", &Self::toolTipContainer);
    f("animator", &Self::animator)("showTriggerName", &Self::showTriggerName);
    f.Operation("ShowToolTip", &Self::ShowToolTip).Operation("HideToolTip", &Self::HideToolTip);
}

void WinnerAvatarWidget::ShowPlayerAvatar(const Protocol::Leaderboard::LeaderboardPositionInfo& row,
                                          bool showLocation) {
    // A record without a player yields a default profile, so the widget is still filled in.
    const Profile::SocialBasicInfo winner = row.player.value_or(Profile::SocialBasicInfo());
    // The argument's type picks another overload, so this isn't a recursive call.
    ShowPlayerAvatar(winner, showLocation);
    if (scoreLabel)
        scoreLabel->SetContent(Format("{0:N0}", row.score));
    // The local player is recognised by gamerId, and the player's own basicInfo must be present.
    ShowPart(youLabel, winner.gamerId == ProfileManager::Player()->basicInfo.value().gamerId);
    ShowPart(notEligiblePrizeIcon, row.eligible == false);
    HideToolTip();
}

void WinnerAvatarWidget::PlayShowAnimation() {
    if (animator)
        animator->SetTrigger(showTriggerName);
}

} // namespace Quarrow::Vexa
