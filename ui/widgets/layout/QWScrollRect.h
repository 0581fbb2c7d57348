// The game's scroll view. It can be nested, raises events for its drags, and scrolls to a target. A horizontal list
// inside a vertical one passes on the vertical drags like this:
//
//     <QWScrollRect content="#Cards" vertical="false" enableSendEventsToParent="true"/>
#pragma once

#include "app/Names.h"
#include "runtime/controls/ScrollView.h"

namespace Quarrow::Vexa {

/// However the views are nested, each running handler gets an event only once.
class QWScrollRect : public ScrollView, public IPointerDownHandler, public IPointerUpHandler {
public:
    static constexpr float noTarget = -1;

    /// Whether drags along an axis that this view doesn't scroll go to the handlers on its parents.
    bool enableSendEventsToParent = false;
    /// Whether this view's own drags also go to the handlers on its children.
    bool enableSendEventsToChildren = false;

    Event<QWScrollRect&> onPointerDown, onPointerUp;
    /// These are also raised for drags that are passed to the parents.
    Event<const PointerEvent&> onDragBegin, onDrag, onDragEnd;
    /// Raised while the content moves on by itself after a drag. Tells how far it moves in this frame.
    Event<Vector2> onGlide;

    /// How fast the view scrolls to its target: the part of the remaining way that it covers in a frame, and the
    /// longest step, in heights of the view.
    float autoScrollSpeed = 0.5f, maxAutoScrollSpeedContentHeight = 0.75f;

    static void Fields(FieldList& f);

    /// Whether there is a drag, even one that is passed to the parents.
    bool IsDragging() const { return isDragging; }
    /// The normalized vertical position to which the view is scrolling; 1 is the top. It becomes noTarget on arrival,
    /// and at a drag.
    float ScrollTarget() const { return scrollTarget; }
    void SetScrollTarget(float value) { scrollTarget = value; }

    /// Calls the action for every T on the parents, the nearest first.
    template <class T, class Do>
    void DoForParents(Do action) const {
        if (const Ref<SceneObject> parent = Object().Parent())
            for (const Ref<T>& handler : parent->template GetComponentsInParents<T>())
                action(*handler);
    }
    /// Calls the action for every T on this object and its active children, except for the first T on this object.
    template <class T, class Do>
    void DoForChildren(Do action) const {
        const Ref<T> own = Object().template GetComponent<T>();
        for (const Ref<T>& handler : Object().template GetComponentsInChildren<T>())
            if (handler != own)
                action(*handler);
    }

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnPointerDown(PointerEvent&) override { onPointerDown(*this); }
    void OnPointerUp(PointerEvent&) override { onPointerUp(*this); }

protected:
    // An override must call these.
    void OnCreate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    enum class Toward { Parents, Children };

    template <class Handler>
    void Relay(Toward way, void (Handler::*handle)(PointerEvent&), PointerEvent& event);
    /// Passes on an event of the current drag, and returns whether this view handles it too.
    template <class Handler>
    bool Route(void (Handler::*handle)(PointerEvent&), PointerEvent& event);
    bool IsOffAxis(Vector2 movement) const;
    void StepToTarget();

    float scrollTarget = noTarget;
    bool isDragging = false, sendEventsToParents = false, dragEnded = false;
    PointerEvent lastEvent; // the last event of the current drag
};

} // namespace Quarrow::Vexa
