// The pieces that come next: their previews stand in a line that begins at its position.
#pragma once

#include "game/board/TetrominoObject.h"

namespace Quarrow::Vexa {

class NextQueueView : public Component {
public:
    /// The preview, its origin and its target. It stands at the target already: these are for who wants to animate it.
    Event<Ref<TetrominoObject>, Vector3, Vector3> OnPreviewIn, OnPreviewMove, OnPreviewOut;

    /// positionOffset (from slot to slot), queuedOffset (whence a preview comes), dequeuedOffset (where it leaves to)
    static void Fields(FieldList& f);

    void Setup() { queuedPreviews.clear(); }
    /// Front first.
    void UpdateQueue(std::vector<Ref<TetrominoObject>> previews);
    Vector3 MapIndexToWorld(int index) const { return Object().Position() + positionOffset * float(index); }

private:
    Vector3 positionOffset, queuedOffset, dequeuedOffset;
    std::vector<Ref<TetrominoObject>> queuedPreviews;
};

} // namespace Quarrow::Vexa
