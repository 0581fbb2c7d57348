// Tells how far notches and system bars reach into the screen. This is measured once, at first use.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/canvas/Canvas.h"

#include <optional>

namespace Quarrow::Vexa {

enum class SafeAreaEdge { Top, Bottom };

/// Lengths are in the units of a reference screen of 320 by 692, whatever the height of the canvas.
class SafeAreaUtil : public Singleton<SafeAreaUtil> {
public:
    static constexpr float kReferenceWidth = Canvas::standardWidth, kReferenceHeight = 692;
    static constexpr float kReferenceWidthRecip = 1 / kReferenceWidth, kReferenceHeightRecip = 1 / kReferenceHeight;
    static constexpr float kTabBarContentHeight = 56;
    static constexpr Insets zeroInsets{};

    /// Distances from the top edge: the top and the bottom of the bar when it is visible, and the top of each bar when
    /// it is hidden.
    struct TopPositioningGuide {
        float hudTop, hudBottom, hudTopOut, navTopOut;
        bool operator==(const TopPositioningGuide&) const = default;
    };
    /// The same for the bottom edge.
    struct BottomPositioningGuide {
        float tabTop, tabBottom, tabBottomOut;
        bool operator==(const BottomPositioningGuide&) const = default;
    };

    static void Setup() { GetNormalizedInsets(); }
    /// The insets as fractions of the screen.
    static Insets GetNormalizedInsets();
    static Insets GetInsets();
    static float GetInset(SafeAreaEdge edge) {
        return edge == SafeAreaEdge::Top ? GetInsets().top : GetInsets().bottom;
    }
    static bool CanAccomodateStatusBar(float barHeight) { return barHeight <= GetInsets().top; }
    static TopPositioningGuide GetTopPositioning(float hudHeight, float navHeight);
    static BottomPositioningGuide GetBottomPositioning(float tabHeight);
    static std::string DebugString();

    /// Converts the safe area that a device reports to insets, as fractions of the screen. Some devices report it in
    /// another resolution, so it is first fitted to the screen.
    static Insets Normalize(Rect safeArea, Vector2 screen);

private:
    std::optional<Insets> deviceNormalizedInsets;
};

} // namespace Quarrow::Vexa
