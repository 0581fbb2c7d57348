// How far notches and system bars reach into the screen. It is measured at first use, and never again.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/canvas/Canvas.h"

#include <optional>

namespace Quarrow::Vexa {

enum class SafeAreaEdge { Top, Bottom };
constexpr std::string_view NamesOf(SafeAreaEdge) {
    return "Top Bottom";
}

/// Lengths are in reference units: those of a screen of 320 by 692, whatever the height of the canvas.
class SafeAreaUtil : public Singleton<SafeAreaUtil> {
public:
    static constexpr float kReferenceWidth = Canvas::standardWidth, kReferenceHeight = 692;
    static constexpr float kReferenceWidthRecip = 1 / kReferenceWidth, kReferenceHeightRecip = 1 / kReferenceHeight;
    static constexpr float kTabBarContentHeight = 56;
    static constexpr Insets zeroInsets{};

    /// Insets from the top edge: of the bar's two edges when it shows, and where bars wait when they are out.
    struct TopPositioningGuide {
        float hudTop, hudBottom, hudTopOut, navTopOut;
        bool operator==(const TopPositioningGuide&) const = default;
    };
    /// The same from the bottom edge.
    struct BottomPositioningGuide {
        float tabTop, tabBottom, tabBottomOut;
        bool operator==(const BottomPositioningGuide&) const = default;
    };

    static void Setup() { GetNormalizedInsets(); }
    /// As shares of the screen.
    static Insets GetNormalizedInsets();
    static Insets GetInsets();
    static float GetInset(SafeAreaEdge edge) {
        return edge == SafeAreaEdge::Top ? GetInsets().top : GetInsets().bottom;
    }
    static bool CanAccomodateStatusBar(float barHeight) { return barHeight <= GetInsets().top; }
    static TopPositioningGuide GetTopPositioning(float hudHeight, float navHeight);
    static BottomPositioningGuide GetBottomPositioning(float tabHeight);
    static std::string DebugString();

    /// What a device reports as safe, made to fit its screen. Some report it in another resolution.
    static Insets Normalize(Rect safeArea, Vector2 screen);

private:
    std::optional<Insets> deviceNormalizedInsets;
};

} // namespace Quarrow::Vexa
