// The plain background that a board shows behind the highlights of a tournament's round break.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Vexa {

class ZentideBackgroundOverlay : public Component {
public:
    /// Template fields: zentideSafeBackground, isDark
    static void Fields(FieldList& f);

    void ShowSafeBackground();
    void HideSafeBackground();
    /// Shows the original colour with this alpha.
    void SetSafeBackgroundAlpha(float alpha);
    /// Shows this colour with the original alpha.
    void SetSafeBackgroundColor(Color targetColor);

    /// Whether it is dark behind the level, which then needs light colours.
    bool IsDark() const { return isDark; }

private:
    void OnCreate() override;

    Ref<SpriteRenderer> zentideSafeBackground;
    bool isDark = true;
    Color safeBackgroundOriginalColor;
};

} // namespace Quarrow::Vexa
