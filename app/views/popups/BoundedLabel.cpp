/*
 * Fits a text into limited room in two ways: Show cuts the text by its size in bytes, and Measure
 * caps the height that is asked of the layout.
 */
#include "app/views/popups/BoundedLabel.h"

#include "runtime/controls/ScrollView.h"
#include "runtime/core/Utf8.h"

namespace Quarrow::Vexa {

namespace {

const Registered<BoundedLabel> registeredBoundedLabel;

std::string Shortened(std::string_view text, std::size_t mostBytes) {
    // The ellipsis comes on top of the limit: with a limit of 120, a text of 120 bytes stays
    // whole, and one of 121 keeps at most 120 and gets the ellipsis.
    if (text.size() <= mostBytes)
        return std::string(text);
    return std::string(FirstBytes(text, mostBytes)) + "…";
}

} // namespace

void BoundedLabel::Fields(FieldList& f) {
    f("label", &BoundedLabel::label)("mostBytes", &BoundedLabel::mostBytes)("mostHeight", &BoundedLabel::mostHeight);
    f("fallback", &BoundedLabel::fallback)("more", &BoundedLabel::more);
}

void BoundedLabel::Show(std::string_view text) {
    label->SetContent(text.empty() ? fallback : Shortened(text, std::size_t(mostBytes)));
    Object().SetActive(!label->Content().empty());
    // The view may still be scrolled down from its last text, so a new text starts at the top,
    // which is 1.
    if (const Ref<ScrollView> scroll = Object().GetComponent<ScrollView>())
        scroll->SetNormalizedPosition(Vertical, 1);
    RequestLayout(Object());
}

LayoutSizes BoundedLabel::Measure(Axis axis) {
    if (axis == Horizontal || mostHeight <= 0)
        return {};
    // With mostHeight at 225, a text that needs 180 asks for 180, and one that needs 400 asks for
    // 225.
    return {.preferred = std::min(label->PreferredHeight(Object().Size().x), mostHeight)};
}

void BoundedLabel::LateUpdate() {
    // The label has to reach more than 1 unit below zero in its parent, so a tiny overhang doesn't
    // count as more text.
    if (more)
        more->SetActive(label->Object().RectInParent().min.y < -1);
}

} // namespace Quarrow::Vexa
