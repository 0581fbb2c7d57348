/*
 * Turns the proxied element's local position and rectangle into normalised texture coordinates for
 * the raw image.
 */
#include "ui/widgets/UIProxy.h"

#include "runtime/canvas/RawImage.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<UIProxy> registeredUIProxy;

void UIProxy::Fields(FieldList& f) {
    f("proxiedElement", &UIProxy::proxiedElement);
}

void UIProxy::SetTexture(std::shared_ptr<const Texture> texture) {
    RawImage& image = *Object().GetComponent<RawImage>();
    image.texture = texture;
    if (!texture)
        return;
    const Rect rect = proxiedElement->LocalRect();
    const Vector2 corner = Vector2(proxiedElement->LocalPosition()) + rect.min;
    // Adding 0.5 moves the origin from the texture's centre to its corner. A corner at (-50, -25)
    // in a texture of 400 by 200 gives (0.375, 0.375).
    image.uvRect = {corner / texture->Size() + 0.5f, rect.size / texture->Size()};
}

} // namespace Quarrow::Vexa
