// Stands in for an element that is drawn into a texture elsewhere. The raw image on the same object shows the element's
// part of the texture.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Texture.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class UIProxy : public Component {
public:
    Ref<SceneObject> proxiedElement;

    static void Fields(FieldList& f);

    /// The texture must have one pixel for each unit, and the pivot of the element's parent in its centre.
    void SetTexture(std::shared_ptr<const Texture> texture);
    void PlaceProxy(Ref<SceneObject> dest) { proxiedElement->SetParent(dest, Keep::Local); }
};

} // namespace Quarrow::Vexa
