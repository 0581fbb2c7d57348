// Scrolls its content by drag, wheel and keys. The content's parent is the view, and clips it. A graphic on or below
// this object must catch touches.
//
//     <ScrollView content="#Content" horizontal="false" ends="Clamped"/>
#pragma once

#include "runtime/controls/Handlers.h"
#include "runtime/controls/ScrollMotion.h"
#include "runtime/scene/SceneObject.h"

#include <array>
#include <optional>

namespace Quarrow::Runtime {

/// The scroll position is nothing but the content's anchored position: code may move or resize the content or the view
/// at any time, also during a drag. Content that is no larger than the view rests at the left and the top.
class ScrollView : public Component,
                   public IPotentialDragHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IWheelHandler,
                   public IKeyHandler,
                   public IRevealHandler {
public:
    enum class Ends { Elastic, Clamped };

    Ref<SceneObject> content;
    bool horizontal = true, vertical = true;
    Ends ends = Ends::Elastic;
    /// Whether the content glides on after a drag.
    bool inertia = true;

    static void Fields(FieldList& f);

    /// The speed at which the content glides or springs back, in canvas units per second.
    Vector2 Velocity() const { return velocity; }
    void SetVelocity(Vector2 value) { velocity = value; }
    /// Content beyond an elastic end still springs back.
    void StopMovement();
    bool IsDragged() const { return dragged; }

    /// 0 shows the left or the bottom end, 1 the right or the top. Content beyond an end is outside that range.
    float NormalizedPosition(Axis axis) const;
    /// Also stops the movement along that axis.
    void SetNormalizedPosition(Axis axis, float position);
    /// Whether an arrow key would scroll a whole step in this direction.
    bool HasStep(Vector2 direction) const;
    /// Scrolls smoothly, just as far as it takes to show an object of the content.
    void Reveal(const SceneObject& object) override;

    /// A press that catches gliding content clicks nothing in it.
    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(const WheelInput& wheel) override;
    bool OnKey(const KeyEvent& event) override;

protected:
    // Offsets count from the start of the content, to the right and downwards. They rest between 0 and the range.
    // They are exact, unlike the content's insets, as long as the content's anchored position is a small number.
    double Offset(Axis axis) const;
    void SetOffset(Axis axis, double offset);

    /// Moves the content, in unscaled time.
    void LateUpdate() override;
    void OnDisable() override;

private:
    /// A position that was set, so that it reads back exactly, however coarsely the content's own position is rounded.
    struct Written {
        float position;
        double offset, range;
    };

    SceneObject& View() const { return *content->Parent(); }
    Rect SeenPart() const;
    bool Scrolls(Axis axis) const { return content && (axis == Horizontal ? horizontal : vertical); }
    double Range(Axis axis) const;
    ScrollMotion MotionAlong(Axis axis) const;
    Vector2 ToViewUnits(Vector2 pixels, Vector2 at) const;
    /// Returns whether there is anything left to scroll that way.
    bool ScrollBy(Vector2 offsets);
    void Move(Axis axis, float seconds);

    Vector2 velocity;
    Vector2 ahead; // how far the wheel or a key still has to scroll
    std::array<std::optional<Written>, 2> written;
    bool dragged = false;
};

} // namespace Quarrow::Runtime
