/*
 * Plays a closing video for a win or a loss, with a banner about an upcoming tournament, until the
 * player continues to the home screen. The view binds its video player once in Initialize, which
 * has to come before the controller's Play in OnShowStart. The button is listened to from
 * OnShowEnd on, and the video ends as soon as hiding starts.
 */
#include "tournament/results/UIZentideEndGameVideoPopupController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "backend/ConfigManager.h"
#include "backend/video/VideoManager.h"
#include "tournament/ZentideManager.h"
#include "ui/screens/Navigation.h"
#include "ui/video/VideoBehaviour.h"

namespace Quarrow::Vexa {

const Registered<UIZentideEndGameVideoPopupView> registeredUIZentideEndGameVideoPopupView;

void UIZentideEndGameVideoPopupView::Fields(FieldList& f) {
    using View = UIZentideEndGameVideoPopupView;
    f("continueButton", &View::continueButton)("uIZentBannerInfo", &View::uIZentBannerInfo);
    f("videoBehaviour", &View::videoBehaviour);
}

void UIZentideEndGameVideoPopupView::Initialize() {
    Relay(continueButton, OnClickContinueButton);
    videoBehaviour->Init(App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::ZentideEndPlayer));
    uIZentBannerInfo->Initialize({}, {});
}

void UIZentideEndGameVideoPopupController::OnShowStart() {
    UIController::OnShowStart();
    ZentideManager::ZentEvent next = App().ZentideManager()->EventToEnter();
    // The event to enter is used just while it is in its preview. If it is null or further on, the
    // next one in preview takes its place.
    if (!next || next->phase != EventPhase::Preview)
        next = ZentideManager::GetNextZentEvent(EventPhase::Preview);
    View()->BannerInfo()->RefreshState(BannerPhase::PreviewDate, next);
    // Music such as the victory theme of the loading popup would otherwise run on under the video.
    App().Audio()->StopMusic();
    const Config::Settings& settings = ConfigManager::Active().settings.value();
    const bool hasWon = Model()->VideoSelectionType == UIZentideEndModel::VideoType::WinVideo;
    VideoBehaviour& video = *View()->VideoBehaviour();
    video.SetCurrentVideoSelectionMode(VideoSelectionMode::FirstVideoLoop);
    video.Play(hasWon ? settings.ZTWinVideosUrl : settings.ZTLoseVideosUrl);
}

void UIZentideEndGameVideoPopupController::OnShowEnd() {
    Listen(View()->OnClickContinueButton, &UIZentideEndGameVideoPopupController::ContinueHandler);
}

void UIZentideEndGameVideoPopupController::OnHideStart() {
    UIController::OnHideStart();
    // The player is fetched by id from VideoManager and can be handed out again, so it is reset as
    // well as stopped.
    View()->VideoBehaviour()->Stop();
    View()->VideoBehaviour()->ResetPlayer();
}

void UIZentideEndGameVideoPopupController::ContinueHandler() {
    Close();
    ShowHomeScreen();
}

} // namespace Quarrow::Vexa
