// The button on a tournament's banner that switches the reminders on. While they are on, or the lobby is open, it only
// says what a tap on the banner does, and lets that tap through.
#pragma once

#include "app/Names.h"
#include "protocol/config.h"
#include "runtime/controls/Button.h"
#include "runtime/text/Text.h"
#include "tournament/banner/BannerPhase.h"

namespace Quarrow::Vexa {

/// A template may leave out any of the parts.
class ZentideSubscribeButton : public Component {
public:
    static constexpr std::string_view ClassName = "ZentideSubscribeButton";
    static const Config::LocalizedString ZT_BANNER_BUTTON_REMIND_ME, ZT_BANNER_BUTTON_SEE_DETAILS,
        ZT_BANNER_BUTTON_JOIN_LOBBY;

    Event<> OnSubscribe, OnUnsubscribe;
    bool hasReminders = true; // of this tournament. Or else none are offered.

    static void Fields(FieldList& f);

    void Initialize();
    /// Without a phase, the last one stays.
    void RefreshState(std::optional<BannerPhase> phase = {});

private:
    void Offer(bool canSubscribe, const Config::LocalizedString& caption);

    Ref<Button> subscribeButton, unsubscribeButton;
    Ref<Text> text;
    BannerPhase bannerPhase = BannerPhase::PreviewDate;
};

} // namespace Quarrow::Vexa
