// One look of a tournament's banner: what it is called, what can be won, and when it opens.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "backend/ZentEventInfo.h"
#include "runtime/canvas/Image.h"

namespace Quarrow::Vexa {

enum class BannerPhase { PreviewDate, PreviewWeekDay, PreviewToday, PreviewCountDown, MainInLobby, MainGameStarted };

class CountdownTimerDisplayWithText;

class UIZentBannerInfo : public Component {
public:
    static void Fields(FieldList& f);

    /// The actions are for the button that switches reminders on and off. They may be empty.
    void Initialize(Action onSubscribe, Action onUnsubscribe);
    /// Hides the panel when there is no event.
    void RefreshState(BannerPhase phase, const std::optional<ZentEventInfo>& zentEvent);
    void ShowRegionBanned(bool /*shown*/) {}
    void OnShowStart() {}
    void OnShowEnd() {}

private:
    Ref<Text> title, startDate;
};

} // namespace Quarrow::Vexa
