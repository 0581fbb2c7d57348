// One panel of a tournament's banner: what the tournament is called, what can be won, and when its lobby opens.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "backend/ZentEventInfo.h"
#include "runtime/canvas/Image.h"
#include "tournament/banner/ZentideSubscribeButton.h"

namespace Quarrow::Vexa {

class CountdownTimerDisplayWithText;
class LocationWidget;

/// A template may leave out any of the parts.
class UIZentBannerInfo : public Component {
public:
    static const Config::LocalizedString DATE_PREVIEW_DATE, DATE_PREVIEW_WEEK, DATE_PREVIEW_TODAY,
        DATE_PREVIEW_COUNTDOWN, DATE_PREVIEW_OPEN;

    static void Fields(FieldList& f);

    /// Must be called once. The actions are for the button that switches reminders on and off, and may be empty.
    void Initialize(Action onSubscribe, Action onUnsubscribe);
    /// Hides the panel when there is no event.
    void RefreshState(BannerPhase phase, const std::optional<ZentEventInfo>& zentEvent);
    /// Tells a player who can't win prizes.
    void ShowRegionBanned(bool shown);
    void OnShowStart();
    void OnShowEnd();

private:
    void SetTexts(const Config::ZentideEvent& tournament);
    void SetupURL(const std::string& url, const std::string& label);
    void ShowDate(const Config::LocalizedString& format, Instant opening);
    void ShowCountdown(const Config::LocalizedString& format, Instant target);

    Ref<Text> title, description, amountTitle, startDate;
    Ref<Text> urlText; // needs a UIHyperLink to open the link
    Ref<CountdownTimerDisplayWithText> countDownTimer;
    Ref<SceneObject> mainGameStartedLabel, bannerEffects, bannedRegionLabel;
    Ref<ZentideSubscribeButton> subscribeButton;
    Ref<LocationWidget> locationWidget;
    Ref<Image> backgroundImage;
    std::vector<std::shared_ptr<Sprite>> backgrounds; // before the lobby opens, and while it is open
    FormattedTMPText amountTitleText;
};

} // namespace Quarrow::Vexa
