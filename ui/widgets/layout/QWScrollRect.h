// The game's scroll view: it can be nested, tells of its drags, and scrolls to a target. A sideways list in an upright
// one hands on the drags that aren't its own:
//
//     <QWScrollRect content="#Cards" vertical="false" enableSendEventsToParent="true"/>
#pragma once

#include "app/Names.h"
#include "runtime/controls/ScrollView.h"

namespace Quarrow::Vexa {

/// However views are nested and whichever way they pass events on, each running handler gets an event once.
class QWScrollRect : public ScrollView, public IPointerDownHandler, public IPointerUpHandler {
public:
    static constexpr float noTarget = -1;

    /// Drags along an axis that it doesn't scroll go to the handlers around it.
    bool enableSendEventsToParent = false;
    /// Its own drags go to the handlers inside it too.
    bool enableSendEventsToChildren = false;

    Event<QWScrollRect&> onPointerDown, onPointerUp;
    /// Also for the drags that it hands on.
    Event<const PointerEvent&> onDragBegin, onDrag, onDragEnd;
    /// How far the content moves by itself in this frame, after a drag.
    Event<Vector2> onGlide;

    /// The share of the remaining way to the target that a frame covers, and the most it does, in heights of the view.
    float autoScrollSpeed = 0.5f, maxAutoScrollSpeedContentHeight = 0.75f;

    static void Fields(FieldList& f);

    /// Also during a drag that it hands on.
    bool IsDragging() const { return isDragging; }
    /// The vertical normalized position that it is on its way to: 1 is the top. Arriving or a drag makes it noTarget.
    float ScrollTarget() const { return scrollTarget; }
    void SetScrollTarget(float value) { scrollTarget = value; }

    /// For every T on the objects above, nearest first.
    template <class T, class Do>
    void DoForParents(Do action) const {
        if (const Ref<SceneObject> parent = Object().Parent())
            for (const Ref<T>& handler : parent->template GetComponentsInParents<T>())
                action(*handler);
    }
    /// For every T on its object and the active ones below, but for the first on its own object.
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
    // An override calls these.
    void OnCreate() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    enum class Toward { Parents, Children };

    template <class Handler>
    void Relay(Toward way, void (Handler::*handle)(PointerEvent&), PointerEvent& event);
    /// Passes an event of the current drag on, and tells whether it is for this view too.
    template <class Handler>
    bool Route(void (Handler::*handle)(PointerEvent&), PointerEvent& event);
    bool IsOffAxis(Vector2 movement) const;
    void StepToTarget();

    float scrollTarget = noTarget;
    bool isDragging = false, sendEventsToParents = false, dragEnded = false;
    PointerEvent lastEvent; // of the current drag
};

} // namespace Quarrow::Vexa
