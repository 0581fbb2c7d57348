// Shows one of three pictures in the image of its object.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class ToggleImage : public Component {
public:
    enum class State { Neutral, Off, On };

    static void Fields(FieldList& f);

    /// An invalid state removes the picture.
    void UpdateImage(State state);

private:
    std::shared_ptr<Sprite> neutralSprite, offSprite, onSprite;
};

} // namespace Quarrow::Vexa
