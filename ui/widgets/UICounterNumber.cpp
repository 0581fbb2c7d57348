/*
 * Switches one image between a still digit and a running cycle of blurred sprites. The cycle's
 * position is kept when the digit settles.
 */
#include "ui/widgets/UICounterNumber.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {
const Registered<UICounterNumber> registeredUICounterNumber;
}

void UICounterNumber::Fields(FieldList& f) {
    f("spriteNumbers", &UICounterNumber::spriteNumbers)("spriteNumbersBlurred", &UICounterNumber::spriteNumbersBlurred);
    f("image", &UICounterNumber::image);
}

void UICounterNumber::ShowStaticNumber(int number) {
    playingAnimation = false;
    image->SetSprite(spriteNumbers.at(std::size_t(number)));
}

void UICounterNumber::PlayAnimation() {
    // A counter may call this at every step of its tween, so only the call that starts the spin
    // shows a sprite. Update does the rest.
    if (!std::exchange(playingAnimation, true))
        ShowNextBlur();
}

void UICounterNumber::Update() {
    if (playingAnimation)
        ShowNextBlur();
}

void UICounterNumber::ShowNextBlur() {
    image->SetSprite(spriteNumbersBlurred.at(spriteIndex));
    // The cycle's length comes from the sharp sprites, so there must be at least as many blurred
    // ones.
    if (++spriteIndex >= spriteNumbers.size())
        spriteIndex = 0;
}

} // namespace Quarrow::Vexa
