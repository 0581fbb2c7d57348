/*
 * Passes clicks and the end of the countdown to the controller as events, and gives it setters for
 * what the home screen shows. Initialize wires the buttons, the banner and the video player, and
 * it uses the references that Fields binds without a check, so those must be filled first. The
 * mute button is handled here from click to analytics, with its state in isMuted. The leaderboard
 * setters don't depend on each other's state, so the controller decides which panel shows and when
 * the countdown starts.
 */
#include "ui/screens/home/UIGameSelectionView.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/time/CountdownTimerDisplayWithText.h"
#include "backend/video/VideoManager.h"
#include "protocol/analytics_events.h"
#include "tournament/banner/UIZentBanner.h"
#include "ui/video/VideoBehaviour.h"
#include "ui/widgets/ShareButtonWidget.h"
#include "ui/widgets/ToggleImage.h"

namespace Quarrow::Vexa {

const Registered<UIGameSelectionView> registeredUIGameSelectionView;

void UIGameSelectionView::Fields(FieldList& f) {
    using Self = UIGameSelectionView;
    f("videoBehaviour", &Self::videoBehaviour)("shareButtonWidget", &Self::shareButtonWidget);
    f("zentBanner", &Self::zentBanner);
    f("playVantorButton", &Self::playVantorButton)("singlePlayerButton", &Self::singlePlayerButton);
    f("themeSelectionButton", &Self::themeSelectionButton)("settingsButton", &Self::settingsButton);
    f("leaderboardButton", &Self::leaderboardButton)("inboxButton", &Self::inboxButton);
    f("muteButton", &Self::muteButton)("muteIcon", &Self::muteIcon);
    f("profileButton", &Self::profileButton);
    f("playerAvatar", &Self::playerAvatar)("playerName", &Self::playerName)("inboxBadge", &Self::inboxBadge);
    f("firstLeaderboardItem", &Self::firstLeaderboardItem)("playerLeaderboardItem", &Self::playerLeaderboardItem);
    f("leaderboardContainer", &Self::leaderboardContainer)("noLeaderboardContainer", &Self::noLeaderboardContainer);
    f("playerVantorContainer", &Self::playerVantorContainer)("playerNoVantorContainer", &Self::playerNoVantorContainer);
    f("loadingContainer", &Self::loadingContainer)("countDownTimerDisplay", &Self::countDownTimerDisplay);
}

void UIGameSelectionView::Initialize() {
    Relay(singlePlayerButton, OnClickSinglePlayer);
    Relay(playVantorButton, OnClickVantor);
    Relay(themeSelectionButton, OnClickTheme);
    Relay(settingsButton, OnClickSettings);
    Relay(leaderboardButton, OnClickLeaderboard);
    Relay(inboxButton, OnClickInbox);
    Relay(profileButton, OnClickProfile);
    muteButton->OnClick.Add(this, &UIGameSelectionView::OnClickMuteButton);
    // The controller answers this event with another fetch of the leaderboard.
    countDownTimerDisplay->OnExpireTimer.Add(this, [this] { OnEndCountdown(); });

    zentBanner->InitializeBanner();
    // The player is asked for by its id, so one that exists already is taken up again.
    videoBehaviour->Init(App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::HomePlayer));
}

// A count of 3 shows the badge with "3". A count of 0 hides it and leaves the old text in the
// label, where nobody sees it.
void UIGameSelectionView::SetUnreadBadge(int count) {
    inboxBadge->SetActive(count > 0);
    // A badge without a text in it still appears, but without a number.
    if (const Ref<Text> label = inboxBadge->GetComponentInChildren<Text>(); label && count > 0)
        label->SetContent(std::to_string(count));
}

void UIGameSelectionView::OnClickMuteButton() {
    // The flag flips first, and the lines below read the new value. The first click makes it true:
    // the video is muted, the icon goes to Off and the mute event is logged.
    isMuted = !isMuted;
    videoBehaviour->MuteOrUnmute(isMuted);
    muteIcon->UpdateImage(isMuted ? ToggleImage::State::Off : ToggleImage::State::On);
    if (isMuted)
        App().Analytics()->LogEvent(VEXA::Analytics::Events::PLAYERHomeVideoMute());
    else
        App().Analytics()->LogEvent(VEXA::Analytics::Events::PLAYERHomeVideoUnMute());
}

void UIGameSelectionView::ShowFirstPositionItem(const UIMiniLeaderboardItem::Row& row, std::int64_t position) {
    firstLeaderboardItem->Setup(row, position);
}

void UIGameSelectionView::EnableFirstPosition(bool on) {
    firstLeaderboardItem->Object().SetActive(on);
}

void UIGameSelectionView::ShowPlayerVantorItem(const UIMiniLeaderboardItem::Row& row, std::int64_t position) {
    // The row is filled before its container is shown, so no earlier row appears in it.
    playerLeaderboardItem->Setup(row, position);
    EnablePlayerVantor(true);
}

// Switches two containers in opposite directions, so that one of them is always on and they never
// overlap.
void UIGameSelectionView::EnablePlayerVantor(bool on) {
    playerVantorContainer->SetActive(on);
    playerNoVantorContainer->SetActive(!on);
}

// The loading container isn't part of this pair. The caller has to switch it off separately.
void UIGameSelectionView::EnableLeaderboard(bool on) {
    leaderboardContainer->SetActive(on);
    noLeaderboardContainer->SetActive(!on);
}

// Takes the moment at which the countdown ends, not a duration.
void UIGameSelectionView::StartCountdown(Instant closeTime) {
    countDownTimerDisplay->SetupWithTargetDateTime(closeTime);
}

} // namespace Quarrow::Vexa
