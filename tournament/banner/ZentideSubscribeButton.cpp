/*
 * Works out the button's state from three facts: the phase, whether reminders can be scheduled,
 * and whether this tournament has them. Clicks are relayed to OnSubscribe and OnUnsubscribe, and
 * RefreshState then works the state out again. The phase is remembered between calls, so a click
 * can refresh without knowing it.
 */
#include "tournament/banner/ZentideSubscribeButton.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/notifications/NotificationsManager.h"
#include "config/LocalizedText.h"
#include "runtime/canvas/Graphic.h"

namespace Quarrow::Vexa {

const Registered<ZentideSubscribeButton> registeredZentideSubscribeButton;

const Config::LocalizedString ZentideSubscribeButton::ZT_BANNER_BUTTON_REMIND_ME =
    Config::Create("ZT_BANNER_BUTTON_REMIND_ME", "REMIND ME");
const Config::LocalizedString ZentideSubscribeButton::ZT_BANNER_BUTTON_SEE_DETAILS =
    Config::Create("ZT_BANNER_BUTTON_SEE_DETAILS", "SEE DETAILS");
const Config::LocalizedString ZentideSubscribeButton::ZT_BANNER_BUTTON_JOIN_LOBBY =
    Config::Create("ZT_BANNER_BUTTON_JOIN_LOBBY", "JOIN LOBBY");

void ZentideSubscribeButton::Fields(FieldList& f) {
    using Self = ZentideSubscribeButton;
    f("subscribeButton", &Self::subscribeButton)("unsubscribeButton", &Self::unsubscribeButton)("text", &Self::text);
}

void ZentideSubscribeButton::Initialize() {
    L::Group(ClassName, "Initialized SubscribeButton " + Object().Name());
    // The click handler keeps the event by reference. That works because both events are members
    // and live as long as this component.
    const auto relay = [this](const Ref<Button>& button, const Event<>& event) {
        if (button)
            button->OnClick.Add(this, [this, &event] {
                // The listeners run first, as they may change the setting that RefreshState reads.
                event();
                RefreshState();
            });
    };
    relay(subscribeButton, OnSubscribe);
    relay(unsubscribeButton, OnUnsubscribe);
    RefreshState();
}

void ZentideSubscribeButton::RefreshState(std::optional<BannerPhase> phase) {
    bannerPhase = phase.value_or(bannerPhase);
    const bool remindersOn = App().NotificationsManager()->CanScheduleZentideNotifications();
    if (unsubscribeButton)
        unsubscribeButton->Object().SetActive(remindersOn && hasReminders);
    // An open lobby wins over the reminders. Otherwise REMIND ME appears in one case only,
    // reminders off and hasReminders true, and the button takes taps in just that case.
    if (bannerPhase == BannerPhase::MainInLobby)
        Offer(false, ZT_BANNER_BUTTON_JOIN_LOBBY);
    else
        Offer(!remindersOn && hasReminders,
              remindersOn || !hasReminders ? ZT_BANNER_BUTTON_SEE_DETAILS : ZT_BANNER_BUTTON_REMIND_ME);
}

void ZentideSubscribeButton::Offer(bool canSubscribe, const Config::LocalizedString& caption) {
    if (subscribeButton) {
        subscribeButton->SetInteractable(canSubscribe);
        // Follows the button's state, or else the graphic would go on catching taps meant for the
        // banner. The button's object needs a Graphic for this.
        subscribeButton->Object().GetComponent<Graphic>()->catchesTouches = canSubscribe;
    }
    if (text)
        text->SetContent(Config::LocalizedValue(caption));
}

} // namespace Quarrow::Vexa
