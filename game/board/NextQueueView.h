// The queue of next pieces. Their previews stand in a line that begins at its position.
#pragma once

#include "game/board/TetrominoObject.h"

namespace Quarrow::Vexa {

class NextQueueView : public Component {
public:
    /// Raised with the preview, its origin and its target, for animations. The preview is at its target already.
    Event<Ref<TetrominoObject>, Vector3, Vector3> OnPreviewIn, OnPreviewMove, OnPreviewOut;

    /// Template fields: positionOffset (from slot to slot), queuedOffset (from its slot to where a preview comes from),
    /// dequeuedOffset (from its slot to where it leaves)
    static void Fields(FieldList& f);

    void Setup() { queuedPreviews.clear(); }
    /// The first preview is that of the next piece.
    void UpdateQueue(std::vector<Ref<TetrominoObject>> previews);
    Vector3 MapIndexToWorld(int index) const { return Object().Position() + positionOffset * float(index); }

private:
    Vector3 positionOffset, queuedOffset, dequeuedOffset;
    std::vector<Ref<TetrominoObject>> queuedPreviews;
};

} // namespace Quarrow::Vexa
