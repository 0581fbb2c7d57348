// One digit of a UIAnimatedCounter: it stands still, or spins through blurred pictures, one a frame.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"

namespace Quarrow::Vexa {

class UICounterNumber : public Component {
public:
    static void Fields(FieldList& f);

    const Ref<Runtime::Image>& Image() const { return image; }

    /// From 0 to 9.
    void ShowStaticNumber(int number);
    /// Spins on from where it last stopped, until it is given a number.
    void PlayAnimation();

private:
    void Update() override;
    void ShowNextBlur();

    std::vector<std::shared_ptr<Sprite>> spriteNumbers, spriteNumbersBlurred;
    Ref<Runtime::Image> image;
    bool playingAnimation = false;
    std::size_t spriteIndex = 0;
};

} // namespace Quarrow::Vexa
