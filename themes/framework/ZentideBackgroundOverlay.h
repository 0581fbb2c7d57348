// The plain ground that a board shows behind the highlights of a tournament's round break.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Vexa {

class ZentideBackgroundOverlay : public Component {
public:
    /// zentideSafeBackground
    static void Fields(FieldList& f);

    void ShowSafeBackground();
    void HideSafeBackground();
    /// In the colour that it was created with.
    void SetSafeBackgroundAlpha(float alpha);
    /// With the alpha that it was created with.
    void SetSafeBackgroundColor(Color targetColor);

private:
    void OnCreate() override;

    Ref<SpriteRenderer> zentideSafeBackground;
    Color safeBackgroundOriginalColor;
};

} // namespace Quarrow::Vexa
