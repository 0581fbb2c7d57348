/*
 * Puts the state of a tournament's lobby on screen: player and like counts, countdown, prize
 * total, room and ping. A controller pushes each value in through a Show or Set method, and
 * presses of the buttons travel back out through the events that Initialize relays. Initialize has
 * to run before the countdown or the prizes are shown, since it wraps their labels in the
 * formatted texts that those methods write through. Earlier values are kept nowhere but in the
 * labels, and whether a beat is due depends on comparing with them.
 */
#include "tournament/lobby/UIZentLobbyView.h"

#include "app/core/AppManager.h"
#include "app/util/NumberUtils.h"
#include "backend/video/VideoManager.h"
#include "tournament/PrizeDrawBag.h"
#include "tournament/TimeLeft.h"
#include "tournament/lobby/LobbyVideoBehaviour.h"
#include "tournament/prizes/PrizeMoney.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"
#include "ui/widgets/ShareButtonWidget.h"
#include "ui/widgets/flying/UIAvatarWidgetSpawner.h"
#include "ui/widgets/flying/UIEmoticonWidgetSpawner.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIZentLobbyView> registeredUIZentLobbyView;

constexpr Ticks beatingTime = std::chrono::seconds(10);

/// Writes the text, and tells whether it is another one than before.
bool Renew(const Ref<Text>& label, const std::string& text) {
    // The comparison has to come before the write, as the label's own content is the only record
    // of the old text.
    const bool isNew = label->Content() != text;
    label->SetContent(text);
    return isNew;
}

} // namespace

void UIZentLobbyView::Fields(FieldList& f) {
    using View = UIZentLobbyView;
    f("cancelButton", &View::cancelButton)("backButtonLobby", &View::backButtonLobby);
    f("emoticonButton", &View::emoticonButton)("likeCountLabel", &View::likeCountLabel)("likeBeat", &View::likeBeat);
    f("roomIdLabel", &View::roomIdLabel)("roomIdLabelFormat", &View::roomIdLabelFormat);
    f("pingLabel", &View::pingLabel)("pingLabelFormat", &View::pingLabelFormat);
    f("playerConnectedLabel", &View::playerConnectedLabel)("locationCountLabel", &View::locationCountLabel);
    f("prizeDisplay", &View::prizeDisplay)("lobbyPrizesLabel", &View::lobbyPrizesLabel);
    f("lobbyCountDownLabel", &View::lobbyCountDownLabel)("countDownBeat", &View::countDownBeat);
    f("lobbyVideoBehaviour", &View::lobbyVideoBehaviour);
    f("avatarSpawner", &View::avatarSpawner)("emoticonSpawner", &View::emoticonSpawner);
    f("connectivityIndicatorWidget", &View::connectivityIndicatorWidget);
    f("shareButtonWidget", &View::shareButtonWidget);
}

void UIZentLobbyView::Initialize() {
    Relay(cancelButton, OnLobbyBack);
    Relay(backButtonLobby, OnLobbyBack);
    Relay(emoticonButton, OnCickEmoticon);
    lobbyVideoBehaviour->Init(App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::ZentidePlayer));
    // The countdown label still has its authored text with {0} here. It is emptied only once the
    // wrapper has been made from it.
    lobbyTimerFormattedText = FormattedTMPText(lobbyCountDownLabel);
    lobbyPrizesFormattedText = FormattedTMPText(lobbyPrizesLabel);
    lobbyCountDownLabel->SetContent("");
}

void UIZentLobbyView::ShowConnectedPlayers(int count) {
    playerConnectedLabel->SetContent(NumberUtils::ToKMB(count));
}

void UIZentLobbyView::ShowLocalPlayersCount(int count) {
    locationCountLabel->SetContent(NumberUtils::ToKMB(count));
}

void UIZentLobbyView::ShowLikeCount(int count) {
    // The shortened text is compared, not the number, so a new like that leaves the text as it was
    // gives no beat. Renew stands first because a count of 0 must be written too, though it
    // doesn't beat.
    if (Renew(likeCountLabel, NumberUtils::ToKMB(count)) && count > 0)
        likeBeat->Play();
}

void UIZentLobbyView::ShowLobbyCloseTime(Ticks left) {
    const std::string text = lobbyTimerFormattedText.GetText(MinutesAndSeconds(left, lobbyTimerTextFormat));
    // Calls that yield the same text beat at most once between them. Both limits are exclusive: a
    // new text at exactly 10 seconds or at zero is written silently, one at 9 seconds beats.
    if (Renew(lobbyCountDownLabel, text) && left > Ticks() && left < beatingTime)
        countDownBeat->Play();
}

void UIZentLobbyView::ShowPrizes(const PrizeDrawBag* prizes) {
    // Prizes without a total are hidden like null, but a total of 0 is shown.
    prizeDisplay->SetActive(prizes && prizes->TotalAmount());
    if (prizes)
        ShowTotalPrizeMoney(*prizes, lobbyPrizesFormattedText);
}

void UIZentLobbyView::HideRoomInfo() {
    // This switches off the objects, while SetRoomIdLabel and SetPing write only texts, so they
    // don't bring the labels back.
    roomIdLabel->Object().SetActive(false);
    pingLabel->Object().SetActive(false);
}

void UIZentLobbyView::SetRoomIdLabel(const std::string& roomId) {
    // Without an id, the fixed words of the format are left out too.
    roomIdLabel->SetContent(roomId.empty() ? "" : Format(roomIdLabelFormat, roomId));
}

void UIZentLobbyView::SetPing(int milliseconds) {
    pingLabel->SetContent(Format(pingLabelFormat, milliseconds));
}

} // namespace Quarrow::Vexa
