/*
 * Fills one banner panel from an event and a phase. RefreshState is the centre: without an event
 * it hides the panel, and otherwise it writes the texts, clears what an earlier phase left behind
 * and turns on a local date or a countdown to match the new one. The date and countdown formats
 * are localized strings with named placeholders, which ShowDate and ShowCountdown replace.
 * Initialize comes first, since it prepares the text for the prize amount and connects the
 * subscribe button.
 */
#include "tournament/banner/UIZentBannerInfo.h"

#include "app/log/L.h"
#include "app/notifications/NotificationsManager.h"
#include "app/polling/LocalizedDateTime.h"
#include "app/time/CountdownTimerDisplayWithText.h"
#include "config/LocalizedText.h"
#include "runtime/core/Time.h"
#include "runtime/text/RichText.h"
#include "tournament/prizes/PrizeMoney.h"
#include "ui/widgets/LocationWidget.h"

namespace Quarrow::Vexa {

const Registered<UIZentBannerInfo> registeredUIZentBannerInfo;

const Config::LocalizedString UIZentBannerInfo::DATE_PREVIEW_DATE =
    Config::Create("DATE_PREVIEW_DATE", "{date} {time}");
const Config::LocalizedString UIZentBannerInfo::DATE_PREVIEW_WEEK =
    Config::Create("DATE_PREVIEW_WEEK", "Next {weekdayName}, {time}");
const Config::LocalizedString UIZentBannerInfo::DATE_PREVIEW_TODAY =
    Config::Create("DATE_PREVIEW_TODAY", "Today, {time}");
const Config::LocalizedString UIZentBannerInfo::DATE_PREVIEW_COUNTDOWN =
    Config::Create("DATE_PREVIEW_COUNTDOWN", "Lobby opens in {countdown}");
const Config::LocalizedString UIZentBannerInfo::DATE_PREVIEW_OPEN =
    Config::Create("DATE_PREVIEW_OPEN", "Starting in {countdown}");

namespace {

void Show(const Ref<SceneObject>& part, bool shown) {
    if (part)
        part->SetActive(shown);
}

// Takes components, and switches the scene object they sit on. A Ref<SceneObject> goes to the
// overload above, because a plain function wins over an equally good template.
void Show(const auto& part, bool shown) {
    if (part)
        part->Object().SetActive(shown);
}

void Write(const Ref<Text>& label, const std::string& text) {
    if (label)
        label->SetContent(text);
}

} // namespace

void UIZentBannerInfo::Fields(FieldList& f) {
    using Self = UIZentBannerInfo;
    f("title", &Self::title)("description", &Self::description)("amountTitle", &Self::amountTitle);
    f("startDate", &Self::startDate)("countDownTimer", &Self::countDownTimer)("urlText", &Self::urlText);
    f("mainGameStartedLabel", &Self::mainGameStartedLabel)("bannerEffects", &Self::bannerEffects);
    f("locationWidget", &Self::locationWidget);
    f("subscribeButton", &Self::subscribeButton)("bannedRegionLabel", &Self::bannedRegionLabel);
    f("backgroundImage", &Self::backgroundImage)("backgrounds", &Self::backgrounds);
}

// An empty action isn't added, so raising the button's event can't call it. Without a subscribe
// button both actions are dropped.
void UIZentBannerInfo::Initialize(Action onSubscribe, Action onUnsubscribe) {
    if (amountTitle)
        amountTitleText = FormattedTMPText(amountTitle, {"zentide.totalamount"});
    if (!subscribeButton)
        return;
    if (onSubscribe)
        subscribeButton->OnSubscribe.Add(this, std::move(onSubscribe));
    if (onUnsubscribe)
        subscribeButton->OnUnsubscribe.Add(this, std::move(onUnsubscribe));
    subscribeButton->Initialize();
}

void UIZentBannerInfo::RefreshState(BannerPhase phase, const std::optional<ZentEventInfo>& zentEvent) {
    // An event without a tournament of its own counts as none. The check below reads back the flag
    // set here, so after it both zentEvent and its zentideEvent can be dereferenced.
    Object().SetActive(zentEvent && zentEvent->zentideEvent);
    if (!Object().ActiveSelf())
        return L::Error("Error: NO EVENT");
    SetTexts(*zentEvent->zentideEvent);

    const bool isLobbyOpen = phase == BannerPhase::MainInLobby;
    // The panel is reused from phase to phase, so the date and the countdown are hidden before the
    // switch shows one of them. Otherwise a panel going from PreviewToday to PreviewCountDown
    // would show both.
    Show(startDate, false);
    Show(countDownTimer, false);
    Show(mainGameStartedLabel, false);
    Show(bannerEffects, isLobbyOpen);
    Show(subscribeButton, phase != BannerPhase::MainGameStarted);
    switch (phase) {
    case BannerPhase::PreviewDate:
        // The preview phases work with the event's endTime, which is taken as the opening of the
        // lobby. Once the lobby is open, the countdown runs to LobbyCloseDate instead.
        ShowDate(DATE_PREVIEW_DATE, zentEvent->endTime);
        break;
    case BannerPhase::PreviewWeekDay:
        ShowDate(DATE_PREVIEW_WEEK, zentEvent->endTime);
        break;
    case BannerPhase::PreviewToday:
        ShowDate(DATE_PREVIEW_TODAY, zentEvent->endTime);
        break;
    case BannerPhase::PreviewCountDown:
        ShowCountdown(DATE_PREVIEW_COUNTDOWN, zentEvent->endTime);
        break;
    case BannerPhase::MainInLobby:
        ShowCountdown(DATE_PREVIEW_OPEN, zentEvent->LobbyCloseDate());
        break;
    case BannerPhase::MainGameStarted:
        break;
    }
    // A template with a single background keeps it when the lobby opens: the index is then 1, 1 <
    // 1 fails, and no sprite is set.
    if (const std::size_t background = isLobbyOpen ? 1 : 0; backgroundImage && background < backgrounds.size())
        backgroundImage->SetSprite(backgrounds[background]);
    if (!subscribeButton)
        return;
    // Has to be set before the button's RefreshState, which reads it to choose the caption and to
    // decide whether a tap subscribes.
    subscribeButton->hasReminders = NotificationsManager::HasReminders(*zentEvent->zentideEvent);
    subscribeButton->RefreshState(phase);
}

// RefreshState doesn't touch this label, so it stays as it was last set here through changes of
// phase.
void UIZentBannerInfo::ShowRegionBanned(bool shown) {
    Show(bannedRegionLabel, shown);
}

void UIZentBannerInfo::OnShowStart() {
    if (locationWidget)
        locationWidget->SubscribeEvents();
}

void UIZentBannerInfo::OnShowEnd() {
    if (locationWidget)
        locationWidget->UnsubscribeEvents();
}

void UIZentBannerInfo::SetTexts(const Config::ZentideEvent& tournament) {
    Write(title, tournament.title);
    Write(description, tournament.description);
    SetupURL(tournament.rulesLink, tournament.rulesLabel);
    // amountTitleText was bound to a label in Initialize under this same condition, so it is only
    // used when the label exists.
    if (amountTitle)
        ShowTotalPrizeMoney(tournament.prizeDrawSetId, amountTitleText);
}

void UIZentBannerInfo::SetupURL(const std::string& url, const std::string& label) {
    Write(urlText, RichText::Link(url, label));
}

void UIZentBannerInfo::ShowDate(const Config::LocalizedString& format, Instant opening) {
    const LocalizedDateTime local(Time::ToLocal(opening));
    // The keys stand in the same order as the arguments of GetText below: date, time, weekday
    // name. Change both together, or a placeholder gets the wrong value. A format needn't use them
    // all; DATE_PREVIEW_TODAY names just the time.
    const FormattedText text(Config::LocalizedValue(format), {LocalizedDateTime::dateKey, LocalizedDateTime::timeKey,
                                                              LocalizedDateTime::weekdayNameKey});
    Write(startDate, text.GetText(local.GetDate(), local.GetTime(), local.GetDayName()));
    Show(startDate, true);
}

void UIZentBannerInfo::ShowCountdown(const Config::LocalizedString& format, Instant target) {
    if (!countDownTimer)
        return;
    // The timer fills in the time itself, so the named placeholder is only turned into {0} here:
    // "Starting in {countdown}" becomes "Starting in {0}".
    countDownTimer->formatString =
        FormattedText(Config::LocalizedValue(format), {LocalizedDateTime::countdownKey}).GetText("{0}");
    countDownTimer->SetupWithTargetDateTime(target);
    Show(countDownTimer, true);
}

} // namespace Quarrow::Vexa
