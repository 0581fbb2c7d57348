// The hold box: the preview of the held piece stands at its position.
#pragma once

#include "game/board/TetrominoObject.h"

namespace Quarrow::Vexa {

class HolderView : public Component {
public:
    /// The preview, and the position of the box.
    Event<Ref<TetrominoObject>, Vector3> OnTetrominoIn, OnTetrominoOut;

    void Hold(Ref<TetrominoObject> preview);

private:
    Ref<TetrominoObject> held;
};

} // namespace Quarrow::Vexa
