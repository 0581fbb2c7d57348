/*
 * Uses the state's number as an index, so the array must keep the order of the State enum: On is 2
 * and picks onSprite. A negative value becomes a huge index and also removes the picture.
 */
#include "ui/widgets/ToggleImage.h"

#include "runtime/canvas/Image.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<ToggleImage> registeredToggleImage;

void ToggleImage::Fields(FieldList& f) {
    f("neutralSprite", &ToggleImage::neutralSprite)("offSprite", &ToggleImage::offSprite);
    f("onSprite", &ToggleImage::onSprite);
}

void ToggleImage::UpdateImage(State state) {
    const std::array sprites{neutralSprite, offSprite, onSprite};
    const auto index = std::size_t(state);
    Object().GetComponent<Image>()->SetSprite(index < sprites.size() ? sprites[index] : nullptr);
}

} // namespace Quarrow::Vexa
