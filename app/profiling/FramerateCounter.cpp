/*
 * Shows the average frame rate as text and a coloured bar, unless the build or a preference turns
 * it off. OnStart makes the text, the bar's buffer and a material. Update then refreshes text and
 * colour at intervals, and redraws the buffer through the material each frame.
 */
#include "app/profiling/FramerateCounter.h"

#include "app/core/AppManager.h"
#include "app/profiling/Framerate.h"
#include "runtime/canvas/RawImage.h"
#include "runtime/device/Preferences.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

namespace {

const Registered<FramerateCounter> registeredFramerateCounter;

FramerateCounter::FPSQuality QualityOf(float framesPerSecond) {
    using enum FramerateCounter::FPSQuality;
    // The limits are 51 and 39 frames per second: 45 gives a share of 0.75, which is Good.
    const float share = framesPerSecond / 60;
    return share > 0.85f ? Best : share > 0.65f ? Good : Bad;
}

} // namespace

void FramerateCounter::Fields(FieldList& f) {
    f("maxSamples", &FramerateCounter::maxSamples)("textChangeFrames", &FramerateCounter::textChangeFrames);
    f("bad", &FramerateCounter::bad)("good", &FramerateCounter::good)("best", &FramerateCounter::best);
    f("shifter", &FramerateCounter::shifter)("textTemplate", &FramerateCounter::textTemplate);
}

void FramerateCounter::OnStart() {
    // allowedByBuild is also the default, so where the build allows the counter it shows unless 0
    // is stored.
    if (!allowedByBuild || Preferences::GetInt(preferenceKey, allowedByBuild) == 0) {
        SetEnabled(false);
        return;
    }
    MakeText();
    MakeBar();
}

void FramerateCounter::MakeText() {
    fpsText = Instantiate(textTemplate, Object());
    fpsText->SetContent("");
    fpsText->Object().SetActive(true);
}

void FramerateCounter::MakeBar() {
    buffer = std::make_shared<RenderTexture>(maxSamples, 2);
    buffer->smooth = false;
    // The values below are set on a copy, so the material that the field referred to stays
    // unchanged.
    shifter = std::make_shared<Material>(*shifter);
    shifter->Set("_Segments", float(maxSamples));
    shifter->Set("_MainTex", buffer);
    shifter->Set("_Color", bad);

    RawImage& bar = *Object().GetOrAddComponent<RawImage>();
    bar.texture = buffer;
    bar.catchesTouches = false;
}

void FramerateCounter::Update() {
    if (!buffer || !App().Framerate())
        return;
    const float average = App().Framerate()->Average();
    // A change of quality refreshes at once, without waiting for textChangeFrames.
    if (++frame >= textChangeFrames || QualityOf(average) != quality)
        Refresh(average);
    buffer->Draw(buffer.get(), *shifter);
}

void FramerateCounter::Refresh(float average) {
    frame = 0;
    quality = QualityOf(average);
    // The order of the colours must match the values of FPSQuality.
    shifter->Set("_Color", std::array{bad, good, best}[std::size_t(quality)]);
    fpsText->SetContent(Format("{0:n2} fps", average));
}

} // namespace Quarrow::Vexa
