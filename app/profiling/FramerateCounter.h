// A debug overlay that shows the frame rate as a text, and its recent quality as a bar of colours. The template
// "widgets/FramerateCounter" contains one.
#pragma once

#include "app/Names.h"
#include "backend/Constants.h"
#include "runtime/drawing/RenderTexture.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

/// The overlay disables itself at its start, unless both the build and the preference allow it.
class FramerateCounter : public Component {
public:
    enum class FPSQuality { Bad, Good, Best };
    static constexpr std::string_view preferenceKey = "DebugScreenModalController.BATTLE_FPS_KEY";

    bool allowedByBuild = Constants::drawBattleFPS;

    static void Fields(FieldList& f);

protected:
    void OnStart() override;
    void Update() override;

private:
    void MakeText();
    void MakeBar();
    void Refresh(float average);

    int maxSamples = 100, textChangeFrames = 10;
    Color bad{1, 0, 0}, good{1, 1, 0}, best{0, 1, 0};
    std::shared_ptr<Material> shifter; // shifts the bar by a pixel and paints the new one
    Ref<Text> textTemplate;

    Ref<Text> fpsText;
    std::shared_ptr<RenderTexture> buffer;
    FPSQuality quality = FPSQuality::Bad;
    int frame = 0;
};

} // namespace Quarrow::Vexa
