// Advertises the tournament of the player's region. A tap on it opens the tournament.
#pragma once

#include "runtime/controls/Button.h"
#include "tournament/banner/UIZentBannerInfo.h"

namespace Quarrow::Vexa {

class UIZentBanner : public Component {
public:
    /// Raised while the event's lobby isn't closed.
    Event<const ZentEventInfo&> OnBannerClicked;
    /// Tells whether the player wants reminders from now on.
    Event<bool> OnZtSubscribeClicked;

    static void Fields(FieldList& f);

    /// Must be called once, by the screen that holds the banner.
    void InitializeBanner();
    /// Shows the event that is offered now.
    void ShowZentEvent();
    /// A locked banner takes no taps.
    void Lock(bool isLocked);

private:
    Ref<SceneObject> lockLayer;
    Ref<Button> zentButton;
    Ref<UIZentBannerInfo> defaultBannerInfo;
    std::optional<ZentEventInfo> eventInfo;
};

} // namespace Quarrow::Vexa
