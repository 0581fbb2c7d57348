// Stands in for an element that is drawn into a texture elsewhere: the raw image of its object shows that part of it.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Texture.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class UIProxy : public Component {
public:
    Ref<SceneObject> proxiedElement;

    static void Fields(FieldList& f);

    /// The texture has a pixel for each unit, and the pivot of the element's parent in its middle.
    void SetTexture(std::shared_ptr<const Texture> texture);
    void PlaceProxy(Ref<SceneObject> dest) { proxiedElement->SetParent(dest, Keep::Local); }
};

} // namespace Quarrow::Vexa
