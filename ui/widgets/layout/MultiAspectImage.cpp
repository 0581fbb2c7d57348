/*
 * In each layout call, compares the aspect ratios of the listed sprites with that of the object's
 * rect and overrides the image's sprite with the nearest.
 */
#include "ui/widgets/layout/MultiAspectImage.h"

#include "app/util/MethodExtensions.h"
#include "runtime/canvas/Image.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Vexa {

const Registered<MultiAspectImage> registeredMultiAspectImage;

void MultiAspectImage::Fields(FieldList& f) {
    f("sprites", &MultiAspectImage::sprites);
}

void MultiAspectImage::Arrange(Axis) {
    const float own = GetAspectRatio(Object().LocalRect());
    const auto difference = [&](const std::shared_ptr<Sprite>& sprite) {
        // A null sprite counts as infinitely far, so it can win only when no real one is listed;
        // then the image is left alone.
        return sprite ? std::abs(GetAspectRatio({{}, sprite->Size()}) - own) : std::numeric_limits<float>::infinity();
    };
    const auto best = std::ranges::min_element(sprites, {}, difference);
    if (best != sprites.end() && *best)
        Object().GetComponent<Image>()->SetOverrideSprite(*best);
}

} // namespace Quarrow::Vexa
