/*
 * Swaps the preview shown in the box. Listeners hear of the arriving one while it still stands
 * where it came from.
 */
#include "game/board/HolderView.h"

namespace Quarrow::Vexa {

const Registered<HolderView> registeredHolderView;

void HolderView::Hold(Ref<TetrominoObject> preview) {
    const Vector3 box = Object().Position();
    preview->Object().SetActive(true);
    OnTetrominoIn(preview, box);
    preview->Object().SetPosition(box);
    if (held) {
        held->Object().SetActive(false);
        OnTetrominoOut(held, box);
    }
    held = preview;
}

} // namespace Quarrow::Vexa
