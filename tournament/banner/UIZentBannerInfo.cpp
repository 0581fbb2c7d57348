#include "tournament/banner/UIZentBannerInfo.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<UIZentBannerInfo> registeredUIZentBannerInfo;

void UIZentBannerInfo::Fields(FieldList& f) {
    f("title", &UIZentBannerInfo::title)("startDate", &UIZentBannerInfo::startDate);
}

void UIZentBannerInfo::Initialize(Action, Action) {}

void UIZentBannerInfo::RefreshState(BannerPhase, const std::optional<ZentEventInfo>& zentEvent) {
    Object().SetActive(zentEvent && zentEvent->zentideEvent);
    if (Object().ActiveSelf())
        title->SetContent(zentEvent->zentideEvent->title);
}

} // namespace Quarrow::Vexa
