// Lowers the resolution when it is created, for phones that are too slow for the pixels of their screen. None of the
// game's scenes contains it, because on a desktop it would only blur the picture.
#pragma once

#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

class QualityManager : public Singleton<QualityManager> {
public:
    static constexpr std::string_view HIGH_RESOLUTION_KEY = "HIGH_RESOLUTION_KEY";

    static void Fields(FieldList& f);

    /// The setting is stored but never read back, and doesn't affect the resolution.
    bool HighResolution() const { return highResolution; }
    void SetHighResolution(bool value);
    /// Whether the setting has changed since the start.
    bool PendingAdjustScreenResolution() const { return pendingAdjustScreenResolution; }

    bool UseDepthOfField() const { return allowDOF && highResolution; }
    bool CombatAmbientFX() const { return highResolution || combatAmbientFX; }
    bool RenderTextureHack() const { return renderTextureHack; }
    int SceneTransitionUnloadAssetThreshold() const { return sceneTransitionUnloadAssetThreshold; }

    /// Makes the picture at most 540 pixels wide, with the aspect ratio that the screen had at the start.
    void AdjustScreenResolution();
    Routine ForceCanvasHandle() { co_await NextFrame(); }

private:
    void OnCreate() override;

    bool highResolution = false, pendingAdjustScreenResolution = false;
    int physicalScreenX = 0, physicalScreenY = 0;
    bool allowDOF = false, renderTextureHack = false, combatAmbientFX = false;
    int sceneTransitionUnloadAssetThreshold = 0;
};

} // namespace Quarrow::Vexa
