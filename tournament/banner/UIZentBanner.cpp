#include "tournament/banner/UIZentBanner.h"

#include "app/core/AppManager.h"
#include "runtime/scene/FieldList.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {

const Registered<UIZentBanner> registeredUIZentBanner;

void UIZentBanner::Fields(FieldList& f) {
    f("lockLayer", &UIZentBanner::lockLayer)("zentButton", &UIZentBanner::zentButton);
    f("defaultBannerInfo", &UIZentBanner::defaultBannerInfo);
}

void UIZentBanner::InitializeBanner() {
    zentButton->OnClick.Add(this, [this] {
        if (eventInfo && !eventInfo->LobbyClosed())
            OnBannerClicked(*eventInfo);
    });
    defaultBannerInfo->Initialize([this] { OnZtSubscribeClicked(true); }, [this] { OnZtSubscribeClicked(false); });
    Lock(false);
}

void UIZentBanner::ShowZentEvent() {
    eventInfo = App().ZentideManager()->EventToEnter();
    Object().SetActive(eventInfo.has_value());
    defaultBannerInfo->RefreshState(BannerPhase::PreviewDate, eventInfo);
}

void UIZentBanner::Lock(bool isLocked) {
    if (lockLayer)
        lockLayer->SetActive(isLocked);
}

} // namespace Quarrow::Vexa
