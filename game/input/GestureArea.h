// A part of the screen in which a tap has a meaning: the object's rect, without some other areas. It catches no
// touches. Its image is hidden, but can be switched on to see where the area is.
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/core/Math.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class Image;
}

namespace Quarrow::Vexa {

class GestureArea : public Component {
public:
    static void Fields(FieldList& f);

    /// A position outside the screen counts as the nearest one on its edge.
    bool Contains(Vector2 screenPosition) const;

private:
    void OnCreate() override;
    void Update() override;

    std::vector<Ref<GestureArea>> exclude;
    Color color1, color2; // with the mouse inside, and outside
    Ref<Image> image;
};

} // namespace Quarrow::Vexa
