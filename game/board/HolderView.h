// The hold box, which shows the preview of the held piece at its position.
#pragma once

#include "game/board/TetrominoObject.h"

namespace Quarrow::Vexa {

class HolderView : public Component {
public:
    /// Raised with the preview and the position of the box.
    Event<Ref<TetrominoObject>, Vector3> OnTetrominoIn, OnTetrominoOut;

    void Hold(Ref<TetrominoObject> preview);

private:
    Ref<TetrominoObject> held;
};

} // namespace Quarrow::Vexa
