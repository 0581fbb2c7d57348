// One digit of a UIAnimatedCounter. It stands still, or spins through blurred sprites at one per frame.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"

namespace Quarrow::Vexa {

class UICounterNumber : public Component {
public:
    static void Fields(FieldList& f);

    const Ref<Runtime::Image>& Image() const { return image; }

    /// The number must be from 0 to 9.
    void ShowStaticNumber(int number);
    /// Spins from where it last stopped, until ShowStaticNumber is called.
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
