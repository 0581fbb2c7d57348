/*
 * Stages the end of a player's game: Setup fills in the text and the avatar, fires the animator,
 * and after a delay has PullCameraBack move the camera through CameraRetreat. The theme is
 * optional; without one, the marker, the level label and the camera are left alone. The button is
 * wired once, in OnCreate, and runs the action that the last Setup stored.
 */
#include "tournament/game/ZentideBlockOutWidget.h"

#include "config/LocalizedText.h"
#include "protocol/profile.h"
#include "runtime/controls/Button.h"
#include "runtime/format/Format.h"
#include "runtime/motion/Animator.h"
#include "themes/framework/GarbageMarkerController.h"
#include "tournament/ZentideManager.h"
#include "tournament/game/CameraRetreat.h"
#include "ui/widgets/AvatarWidget.h"

namespace Quarrow::Vexa {

const Registered<ZentideBlockOutWidget> registeredZentideBlockOutWidget;

void ZentideBlockOutWidget::Fields(FieldList& f) {
    using Self = ZentideBlockOutWidget;
    f("blockOutController", &Self::blockOutController)("zoomOutCameraDuration", &Self::zoomOutCameraDuration);
    f("zoomOutTarget", &Self::zoomOutTarget)("zoomOutCurve", &Self::zoomOutCurve);
    f("panDownOffset", &Self::panDownOffset)("panDownCurve", &Self::panDownCurve);
    f("avatar", &Self::avatar)("scoreLabel", &Self::scoreLabel)("continueButton", &Self::continueButton);
}

void ZentideBlockOutWidget::OnCreate() {
    continueButton->OnClick.Add(this, [this] {
        // The action is taken out before it runs, so a second click does nothing.
        if (const Action onContinue = std::exchange(onContinueClicked, nullptr))
            onContinue();
    });
}

std::string ZentideBlockOutWidget::ScoreText(const std::string& location, int beatenPlayers, int totalPlayers) {
    using Manager = ZentideManager;
    // Tested first, since a lone player has beaten 0 as well. Thus 0 of 1 takes the first text, 0
    // of 8 the second, and 5 of 8 the third, with the 5 in it.
    if (totalPlayers == 1)
        return Format(Config::LocalizedValue(Manager::BLOCKOUT_ONLY_PLAYER_FORMAT), location);
    if (beatenPlayers == 0)
        return Format(Config::LocalizedValue(Manager::BLOCKOUT_FIRST_PLAYER_FORMAT), location);
    return Format(Config::LocalizedValue(Manager::BLOCKOUT_BEAT_PLAYERS_FORMAT), beatenPlayers, location);
}

void ZentideBlockOutWidget::Setup(const Profile::Player& player, const std::string& location, int beatenPlayers,
                                  int totalPlayers, bool isBlockOutWithGarbage, Action onContinue) {
    scoreLabel->SetContent(ScoreText(location, beatenPlayers, totalPlayers));
    Object().SetActive(true);
    avatar->ShowPlayerAvatar(player, /*showLocation*/ true);
    onContinueClicked = std::move(onContinue);
    if (const auto marker = themeBehaviour ? themeBehaviour->GarbageMarker() : nullptr)
        marker->Hide();
    if (themeBehaviour)
        themeBehaviour->HideLevelLabel();
    Tween::Delay(isBlockOutWithGarbage ? 2 : 1, [this] { PullCameraBack(); }).OwnedBy(*this);
    // The bool is set before the trigger, so that it already holds when BlockOut fires.
    blockOutController->SetBool("Garbage", isBlockOutWithGarbage);
    blockOutController->SetTrigger("BlockOut");
}

void ZentideBlockOutWidget::PullCameraBack() const {
    if (themeBehaviour)
        CameraRetreat{zoomOutCameraDuration, zoomOutTarget, zoomOutCurve, panDownOffset, panDownCurve}.Start(
            *themeBehaviour);
}

} // namespace Quarrow::Vexa
