// The view of a tournament's lobby: a video, who is there, what there is to win, and how long it takes until the game.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "app/views/UIView.h"
#include "base/Instant.h"
#include "runtime/controls/Button.h"
#include "runtime/motion/AnimationPlayer.h"

namespace Quarrow::Vexa {

class ConnectivityIndicatorWidget;
class LobbyVideoBehaviour;
class PrizeDrawBag;
class ShareButtonWidget;
class UIAvatarWidgetSpawner;
class UIEmoticonWidgetSpawner;

/// In the template, {0} in the labels of the countdown and of the prizes stands for their values.
class UIZentLobbyView : public UIView {
public:
    Event<> OnLobbyBack, OnCickEmoticon;

    static void Fields(FieldList& f);

    void ShowConnectedPlayers(int count);
    void ShowLocalPlayersCount(int count);
    void ShowLikeCount(int count);
    /// Each of the last seconds beats once.
    void ShowLobbyCloseTime(Ticks left);
    /// Null hides the prizes.
    void ShowPrizes(const PrizeDrawBag* prizes);

    void HideRoomInfo();
    void SetRoomIdLabel(const std::string& roomId);
    void SetPing(int milliseconds);

    const Ref<UIAvatarWidgetSpawner>& AvatarSpawner() const { return avatarSpawner; }
    const Ref<UIEmoticonWidgetSpawner>& EmoticonSpawner() const { return emoticonSpawner; }
    const Ref<Vexa::ConnectivityIndicatorWidget>& ConnectivityIndicatorWidget() const {
        return connectivityIndicatorWidget;
    }
    const Ref<Vexa::LobbyVideoBehaviour>& LobbyVideoBehaviour() const { return lobbyVideoBehaviour; }
    const Ref<Vexa::ShareButtonWidget>& ShareButtonWidget() const { return shareButtonWidget; }

private:
    void Initialize() override;

    Ref<Button> cancelButton, backButtonLobby, emoticonButton;
    Ref<Text> roomIdLabel, pingLabel, playerConnectedLabel, locationCountLabel, lobbyPrizesLabel, lobbyCountDownLabel,
        likeCountLabel;
    std::string roomIdLabelFormat, pingLabelFormat, lobbyTimerTextFormat = "{0:00}:{1:00}";
    FormattedTMPText lobbyTimerFormattedText, lobbyPrizesFormattedText;
    Ref<SceneObject> prizeDisplay;
    Ref<AnimationPlayer> countDownBeat, likeBeat;
    Ref<Vexa::LobbyVideoBehaviour> lobbyVideoBehaviour;
    Ref<UIAvatarWidgetSpawner> avatarSpawner;
    Ref<UIEmoticonWidgetSpawner> emoticonSpawner;
    Ref<Vexa::ConnectivityIndicatorWidget> connectivityIndicatorWidget;
    Ref<Vexa::ShareButtonWidget> shareButtonWidget;
};

} // namespace Quarrow::Vexa
