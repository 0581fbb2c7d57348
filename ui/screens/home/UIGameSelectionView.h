// The view of the home screen: the player, the video feed, and the buttons that start a game or open another screen.
#pragma once

#include "app/views/UIView.h"
#include "base/Instant.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Button.h"
#include "ui/widgets/UIMiniLeaderboardItem.h"

namespace Quarrow::Vexa {

class CountdownTimerDisplayWithText;
class ShareButtonWidget;
class ToggleImage;
class UIZentBanner;
class VideoBehaviour;

class UIGameSelectionView : public UIView {
public:
    Event<> OnClickSinglePlayer, OnClickVantor, OnClickTheme, OnClickSettings, OnClickLeaderboard, OnClickProfile,
        OnClickInbox, OnEndCountdown;

    static void Fields(FieldList& f);

    const Ref<Vexa::ShareButtonWidget>& ShareButtonWidget() const { return shareButtonWidget; }
    const Ref<UIZentBanner>& ZentBanner() const { return zentBanner; }
    const Ref<Vexa::VideoBehaviour>& VideoBehaviour() const { return videoBehaviour; }

    void SetPlayerAvatar(std::shared_ptr<Sprite> sprite) { playerAvatar->SetSprite(std::move(sprite)); }
    void SetPlayerName(const std::string& name) { playerName->SetContent(name); }
    /// The badge is hidden for a count below 1.
    void SetUnreadBadge(int count);

    // These are for the small leaderboard.
    void ShowFirstPositionItem(const UIMiniLeaderboardItem::Row& row, std::int64_t position);
    void EnableFirstPosition(bool on);
    void ShowPlayerVantorItem(const UIMiniLeaderboardItem::Row& row, std::int64_t position);
    void EnablePlayerVantor(bool on);
    void EnableLeaderboard(bool on);
    void EnableLoadingLeaderboard(bool on) { loadingContainer->SetActive(on); }
    void StartCountdown(Instant closeTime);

private:
    void Initialize() override;
    /// Mutes the video, or lets it be heard again.
    void OnClickMuteButton();

    Ref<Vexa::VideoBehaviour> videoBehaviour;
    Ref<Button> playVantorButton, singlePlayerButton, themeSelectionButton, settingsButton, leaderboardButton,
        inboxButton, muteButton, profileButton;
    Ref<ToggleImage> muteIcon; // on while the video can be heard
    Ref<Image> playerAvatar;
    Ref<Text> playerName;
    Ref<SceneObject> inboxBadge;
    Ref<UIZentBanner> zentBanner;
    Ref<UIMiniLeaderboardItem> firstLeaderboardItem, playerLeaderboardItem;
    Ref<SceneObject> leaderboardContainer, noLeaderboardContainer, playerVantorContainer, playerNoVantorContainer;
    Ref<SceneObject> loadingContainer;
    Ref<CountdownTimerDisplayWithText> countDownTimerDisplay;
    Ref<Vexa::ShareButtonWidget> shareButtonWidget;
    bool isMuted = false;
};

} // namespace Quarrow::Vexa
