/*
 * Reads shades, lists the fields of cell steps and checks the steps. A shade is either a fixed
 * colour or a factor on the cell's own colour or the flash colour, both of which are known only
 * when Resolve is called.
 */
#include "themes/framework/recipe/CellStep.h"

#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

Shade Shade::Parse(std::string_view text) {
    const std::size_t at = text.find('@');
    const std::string_view word = text.substr(0, at);
    if (word != "own" && word != "flash")
        return {Source::Given, Runtime::Parse<Color>(text)};
    // "flash@.5" gives white with alpha 0.5, which Resolve multiplies by the flash colour. Plain
    // "own" gets alpha 1, so the cell's colour stays as it is.
    const float alpha = at == text.npos ? 1 : ParseNumber<float>(text.substr(at + 1));
    return {word == "own" ? Source::Own : Source::Flash, Color::White().WithAlpha(alpha)};
}

Color Shade::Resolve(Color own, Color flash) const {
    return source == Source::Given ? color : color * (source == Source::Own ? own : flash);
}

void CellStep::Fields(FieldList& f) {
    using Self = CellStep;
    f("wait", &Self::wait)("waitPerRow", &Self::waitPerRow)("waitPerColumn", &Self::waitPerColumn);
    f("waitPerColumnFromPiece", &Self::waitPerColumnFromPiece)("waitByChance", &Self::waitByChance);
    f("length", &Self::length)("ease", &Self::ease)("curve", &Self::curve)("clamped", &Self::clamped);
    f("color", &Self::color)("scale", &Self::scale)("moves", &Self::moves);
    f("effect", &Self::effect)("effectInLetterColor", &Self::effectInLetterColor)("trigger", &Self::trigger);
}

void CellStep::Finish() const {
    if (curve && curve->Keys().empty())
        throw Exception("the curve has no keys");
    // Waits, length, ease and curve only shape a step, so they don't count as something that it
    // does.
    if (!color && !scale && !moves && !effect && trigger.empty())
        throw Exception("the step does nothing");
}

} // namespace Quarrow::Vexa::Theme
