/*
 * Compares the new queue with the one on show and sorts the previews into leaving, arriving and
 * moving ones, each with its own event. From A B C to B C D, A leaves, D arrives in slot 2, and B
 * and C move to slots 0 and 1.
 */
#include "game/board/NextQueueView.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {

const Registered<NextQueueView> registeredNextQueueView;

using Preview = Ref<TetrominoObject>;

// Matches by Ref, so two previews of the same letter remain distinct.
std::optional<int> SlotOf(const Preview& preview, const std::vector<Preview>& queue) {
    const auto found = std::ranges::find(queue, preview);
    return found == queue.end() ? std::nullopt : std::optional(int(found - queue.begin()));
}

void MovePreview(const Preview& preview, Vector3 origin, Vector3 target,
                 const Event<Preview, Vector3, Vector3>& moved) {
    // Set before the event, so that a handler can put the preview back at its origin and animate
    // it from there.
    preview->Object().SetPosition(target);
    moved(preview, origin, target);
}

} // namespace

void NextQueueView::Fields(FieldList& f) {
    f("positionOffset", &NextQueueView::positionOffset);
    f("queuedOffset", &NextQueueView::queuedOffset)("dequeuedOffset", &NextQueueView::dequeuedOffset);
}

void NextQueueView::UpdateQueue(std::vector<Preview> previews) {
    for (const Preview& leaving : queuedPreviews)
        if (!SlotOf(leaving, previews)) {
            // A leaving preview has no slot in the new queue, so its way out starts from where it
            // stands.
            const Vector3 origin = leaving->Object().Position();
            MovePreview(leaving, origin, origin + dequeuedOffset, OnPreviewOut);
        }
    for (const Preview& arriving : previews)
        if (!SlotOf(arriving, queuedPreviews)) {
            const Vector3 target = MapIndexToWorld(*SlotOf(arriving, previews));
            MovePreview(arriving, target + queuedOffset, target, OnPreviewIn);
        }
    for (const Preview& staying : queuedPreviews)
        if (const std::optional<int> slot = SlotOf(staying, previews); slot && slot != SlotOf(staying, queuedPreviews))
            MovePreview(staying, staying->Object().Position(), MapIndexToWorld(*slot), OnPreviewMove);
    // Must come last, as all three passes compare with the old queue.
    queuedPreviews = std::move(previews);
}

} // namespace Quarrow::Vexa
