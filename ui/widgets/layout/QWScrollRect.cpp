/*
 * Extends the scroll view with relayed pointer events, glide reports and a gradual scroll to a
 * target. When a drag begins, the view decides whether it belongs to the parents, and Route
 * applies that choice to each event until the drag ends. LateUpdate steps toward the target after
 * the base class has run.
 */
#include "ui/widgets/layout/QWScrollRect.h"

#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

#include <algorithm>
#include <cmath>

namespace Quarrow::Vexa {

namespace {

const Registered<QWScrollRect> registeredQWScrollRect;

// Serves as the threshold for gliding and for arrival, and keeps the content height from being a
// zero divisor.
constexpr float trifle = 1e-6f;

/// Who has had the event that is being passed on. A view that gets it passes it on in turn, to some of the same
/// handlers or back to the sender: they would move twice as far, or never be done.
class Round {
public:
    // The flag is set before the sender is added, so only a round that finds the shared list empty
    // becomes outermost. Rounds opened by nested views add to the same list and leave the clearing
    // to that one.
    explicit Round(const Component& sender) : outermost(reached.empty()) { Reaches(sender); }
    Round(const Round&) = delete;
    ~Round() {
        if (outermost)
            reached.clear();
    }

    /// True the first time.
    bool Reaches(const Component& handler) {
        if (std::ranges::find(reached, &handler) != reached.end())
            return false;
        reached.push_back(&handler);
        return true;
    }

private:
    static inline std::vector<const Component*> reached;
    const bool outermost;
};

} // namespace

void QWScrollRect::Fields(FieldList& f) {
    ScrollView::Fields(f);
    f("enableSendEventsToParent", &QWScrollRect::enableSendEventsToParent);
    f("enableSendEventsToChildren", &QWScrollRect::enableSendEventsToChildren);
    f("autoScrollSpeed", &QWScrollRect::autoScrollSpeed);
    f("maxAutoScrollSpeedContentHeight", &QWScrollRect::maxAutoScrollSpeedContentHeight);
}

void QWScrollRect::OnCreate() {
    isDragging = false;
    scrollTarget = noTarget;
}

template <class Handler>
void QWScrollRect::Relay(Toward way, void (Handler::*handle)(PointerEvent&), PointerEvent& event) {
    Round round(*this);
    const auto pass = [&](Handler& handler) {
        const auto& component = dynamic_cast<const Component&>(handler);
        // The running test comes first, so a handler that isn't running isn't recorded as reached.
        if (component.IsRunning() && round.Reaches(component))
            (handler.*handle)(event);
    };
    if (way == Toward::Parents)
        DoForParents<Handler>(pass);
    else
        DoForChildren<Handler>(pass);
}

template <class Handler>
bool QWScrollRect::Route(void (Handler::*handle)(PointerEvent&), PointerEvent& event) {
    // Kept for OnDisable, which has no event of its own with which to end the drag.
    lastEvent = event;
    if (sendEventsToParents)
        Relay(Toward::Parents, handle, event);
    else if (enableSendEventsToChildren)
        Relay(Toward::Children, handle, event);
    return !sendEventsToParents;
}

bool QWScrollRect::IsOffAxis(Vector2 movement) const {
    const Vector2 way = glm::abs(movement);
    // With only vertical scrolling off, a movement of (3, -8) is off axis because 3 < 8. An exact
    // diagonal such as (5, 5) isn't, since both comparisons are strict.
    return (!horizontal && way.x > way.y) || (!vertical && way.x < way.y);
}

void QWScrollRect::OnPotentialDrag(PointerEvent& event) {
    // Spans both relays, so a handler reached by way of the parents isn't called again by way of
    // the children.
    const Round bothWays(*this);
    if (enableSendEventsToParent)
        Relay(Toward::Parents, &IPotentialDragHandler::OnPotentialDrag, event);
    if (enableSendEventsToChildren)
        Relay(Toward::Children, &IPotentialDragHandler::OnPotentialDrag, event);
    ScrollView::OnPotentialDrag(event);
}

void QWScrollRect::OnBeginDrag(PointerEvent& event) {
    isDragging = true;
    // Must be set before Route, which reads it.
    sendEventsToParents = enableSendEventsToParent && IsOffAxis(event.delta);
    if (Route(&IBeginDragHandler::OnBeginDrag, event)) {
        ScrollView::OnBeginDrag(event);
        dragEnded = false;
    }
    onDragBegin(event);
}

void QWScrollRect::OnDrag(PointerEvent& event) {
    if (Route(&IDragHandler::OnDrag, event)) {
        ScrollView::OnDrag(event);
        dragEnded = false;
    }
    onDrag(event);
}

void QWScrollRect::OnEndDrag(PointerEvent& event) {
    isDragging = false;
    if (Route(&IEndDragHandler::OnEndDrag, event)) {
        ScrollView::OnEndDrag(event);
        dragEnded = true;
    }
    // Cleared only after Route, so that the end of the drag goes the same way as its beginning.
    sendEventsToParents = false;
    onDragEnd(event);
}

void QWScrollRect::OnDisable() {
    // It will hear no more of its drag, and those it passed it on to would stay held for ever.
    if (PointerEvent last = lastEvent; isDragging)
        OnEndDrag(last);
    ScrollView::OnDisable();
}

void QWScrollRect::Update() {
    if (dragEnded && glm::length(Velocity()) > trifle)
        onGlide(Velocity() * Time::Delta());
}

void QWScrollRect::LateUpdate() {
    ScrollView::LateUpdate();
    if (isDragging)
        scrollTarget = noTarget;
    if (scrollTarget != noTarget && content)
        StepToTarget();
}

void QWScrollRect::StepToTarget() {
    scrollTarget = std::clamp(scrollTarget, 0.0f, 1.0f);
    // Stops leftover movement, such as a glide, from competing with the steps.
    StopMovement();
    const float from = NormalizedPosition(Vertical), step = (scrollTarget - from) * autoScrollSpeed;
    // Converts the longest step to normalized units. A view 600 high with content 3000 high and a
    // limit of 0.75 gets 600 * 0.75 / 3000 = 0.15, so a scroll from 0 to 1 starts with 0.15
    // instead of 0.5.
    const float longest = Object().Size().y * maxAutoScrollSpeedContentHeight / std::max(content->Size().y, trifle);
    const float to = from + std::copysign(std::min(std::abs(step), longest), step);
    // The last steps of a slow scroll are too small for a float.
    const bool arrived = std::abs(scrollTarget - to) < trifle || to == from;
    // On arrival the exchange yields the exact target and clears it at once, so the view doesn't
    // stop slightly beside it.
    SetNormalizedPosition(Vertical, arrived ? std::exchange(scrollTarget, noTarget) : to);
}

} // namespace Quarrow::Vexa
