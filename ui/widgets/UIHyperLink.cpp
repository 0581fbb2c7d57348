/*
 * Finds the link under a click, or takes the first one for a key, and opens its id as a URL. An id
 * that names customer support is replaced by that page's address.
 */
#include "ui/widgets/UIHyperLink.h"

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/device/Host.h"
#include "ui/widgets/CustomerSupportUtil.h"

namespace Quarrow::Vexa {

const Registered<UIHyperLink> registeredUIHyperLink;

namespace {

bool LeadsToSupport(std::string_view id) {
    constexpr std::string_view link = "customersupporturl";
    // Only the id is turned into lower case, so the constant must be written in lower case.
    return std::ranges::equal(id, link, {}, [](unsigned char c) { return char(std::tolower(c)); });
}

} // namespace

void UIHyperLink::OnCreate() {
    richTextLabel = Object().GetComponent<Text>();
}

void UIHyperLink::Update() {
    // The text can change at any time, so each frame decides anew whether keys can reach the
    // label.
    tabStop = richTextLabel->Content().find("<link") == std::string::npos ? TabStop::None : TabStop::InOrder;
}

void UIHyperLink::OnPointerClick(PointerEvent& event) {
    const std::optional<Vector2> point = ScreenToLocal(Object(), event.position);
    // Link 0 is valid, so -1 stands for a click that hits none.
    if (const int link = point ? richTextLabel->LinkAt(*point) : -1; link >= 0)
        Open(link);
}

void UIHyperLink::Open(int link) {
    const std::string id = richTextLabel->LinkId(link);
    Host::Current().OpenUrl(LeadsToSupport(id) ? CustomerSupportUtil::GetCustomerSupportURL() : id);
}

} // namespace Quarrow::Vexa
