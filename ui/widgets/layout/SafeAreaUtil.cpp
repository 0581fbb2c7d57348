/*
 * Turns the device's safe area into insets, first as fractions of the screen and then in reference
 * units. The fractions are computed at the first request and kept in the singleton; the lengths
 * and the positioning guides are derived from them.
 */
#include "ui/widgets/layout/SafeAreaUtil.h"

#include "app/log/L.h"
#include "runtime/core/Screen.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

namespace {

Vector2 FittedSize(Vector2 size, Vector2 screen) {
    if (glm::distance(size, screen) < 0.01f)
        return size;
    L::Class("SafeArea may need adjustment");
    // An area of 1080 by 2340 on a screen of 720 by 1560 has the same proportions, so it is taken
    // as the whole screen in another resolution.
    if (std::abs(size.y / size.x - screen.y / screen.x) < 0.01f) {
        L::ClassFormat("SafeArea adjusted to screen size ({0}, {1}) due to matching aspect ratio", screen.x, screen.y);
        return screen;
    }
    if (size.x > screen.x)
        L::ClassFormat("SafeArea clamped to screen width {0}", screen.x);
    if (size.y > screen.y)
        L::ClassFormat("SafeArea clamped to screen height {0}", screen.y);
    return glm::min(size, screen);
}

} // namespace

Insets SafeAreaUtil::Normalize(Rect safeArea, Vector2 screen) {
    safeArea.size = FittedSize(safeArea.size, screen);
    // An area that has grown may reach beyond the screen, which must not push anything off it.
    const Vector2 low = safeArea.min / screen, high = glm::max(1.0f - safeArea.Max() / screen, 0.0f);
    // An area of 1080 by 2100 at (0, 100) on a screen of 1080 by 2340 gives a bottom of 100 /
    // 2340, about 0.043, and a top of 1 - 2200 / 2340, about 0.06.
    return {.left = low.x, .top = high.y, .right = high.x, .bottom = low.y};
}

Insets SafeAreaUtil::GetNormalizedInsets() {
    std::optional<Insets>& insets = Instance().deviceNormalizedInsets;
    if (!insets) {
        // Must be stored before the log call: DebugString comes back to this method and would
        // recurse without end if the insets were still empty.
        insets = Normalize(Screen::SafeArea(), Screen::Size());
        L::ClassFormat("Initialized SafeArea: {0}", DebugString());
    }
    return *insets;
}

Insets SafeAreaUtil::GetInsets() {
    const Insets shares = GetNormalizedInsets();
    return {.left = shares.left * kReferenceWidth,
            .top = shares.top * kReferenceHeight,
            .right = shares.right * kReferenceWidth,
            .bottom = shares.bottom * kReferenceHeight};
}

SafeAreaUtil::TopPositioningGuide SafeAreaUtil::GetTopPositioning(float hudHeight, float navHeight) {
    const float top = GetInsets().top;
    // An inset of 40 with bars of 60 and 50 gives 40, 100, -60 and -50. A hidden bar lies its own
    // height beyond the edge, whatever the inset.
    return {top, top + hudHeight, -hudHeight, -navHeight};
}

SafeAreaUtil::BottomPositioningGuide SafeAreaUtil::GetBottomPositioning(float tabHeight) {
    const float bottom = GetInsets().bottom;
    return {bottom + tabHeight, bottom, -tabHeight};
}

std::string SafeAreaUtil::DebugString() {
    const Insets units = GetInsets(), shares = GetNormalizedInsets();
    // The area is printed as left, right, bottom, top, but the insets as top, bottom, left, right.
    const Rect area = Screen::SafeArea();
    // The game always draws in the resolution of its window, so that is the current one too.
    return Format("SafeInsets ({0}, {1}, {2}, {3})\nSafeNormalized ({4}, {5}, {6}, {7})\nScreen ({8}, {9})\n"
                  "Current Res ({10}, {11})\nSafeArea ({12}, {13}, {14}, {15})",
                  units.top, units.bottom, units.left, units.right, shares.top, shares.bottom, shares.left,
                  shares.right, Screen::Width(), Screen::Height(), Screen::Width(), Screen::Height(), area.min.x,
                  area.Max().x, area.min.y, area.Max().y);
}

} // namespace Quarrow::Vexa
