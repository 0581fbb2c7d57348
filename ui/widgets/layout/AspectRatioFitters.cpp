/*
 * Sizes objects by their parent or by their own other side. The events that can change the result,
 * such as enabling, resizing and animation, lead to UpdateRect, which asks DrivenSize about each
 * axis and sets the sizes it gets. An empty answer leaves that axis alone. VornAspectRatioFitter
 * also sets the anchors when it follows the parent, and can put off its first fit by a frame.
 */
#include "ui/widgets/layout/AspectRatioFitters.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<ParentAspectRatioFitter, VornAspectRatioFitter> registeredAspectRatioFitters;

void RectFitter::OnEnable() {
    LayoutComponent::OnEnable();
    UpdateRect();
}

void RectFitter::OnResized() {
    LayoutComponent::OnResized();
    UpdateRect();
}

void RectFitter::OnAnimated() {
    LayoutComponent::OnAnimated();
    UpdateRect();
}

void RectFitter::UpdateRect() {
    if (!IsRunning())
        return;
    for (const Axis axis : {Horizontal, Vertical})
        if (const std::optional<float> size = DrivenSize(axis))
            Object().SetSize(axis, *size);
}

Vector2 RectFitter::ParentSize() const {
    return Object().PeekParent() ? Object().PeekParent()->Size() : Vector2();
}

void ParentAspectRatioFitter::Fields(FieldList& f) {
    using Self = ParentAspectRatioFitter;
    f("parentControlsWidth", &Self::parentControlsWidth)("widthAspectRatio", &Self::widthAspectRatio);
    f("parentControlsHeight", &Self::parentControlsHeight)("heightAspectRatio", &Self::heightAspectRatio);
}

std::optional<float> ParentAspectRatioFitter::DrivenSize(Axis axis) {
    if (!(axis == Horizontal ? parentControlsWidth : parentControlsHeight))
        return {};
    // A parent 400 wide and a ratio of .25 give a width of 100.
    return ParentSize()[axis] * (axis == Horizontal ? widthAspectRatio : heightAspectRatio);
}

void VornAspectRatioFitter::Fields(FieldList& f) {
    f("aspectMode", &VornAspectRatioFitter::aspectMode)("aspectRatio", &VornAspectRatioFitter::aspectRatio);
    f("delayUpdateOnEnable", &VornAspectRatioFitter::delayUpdateOnEnable);
}

void VornAspectRatioFitter::SetDirty(bool delayUpdate) {
    if (delayUpdate)
        StartRoutine(UpdateInNextFrame());
    else
        UpdateRect();
}

std::optional<float> VornAspectRatioFitter::DrivenSize(Axis axis) {
    // FollowsParent compares enum values, so the modes that follow the parent must stay last in
    // AspectMode.
    if (FollowsParent())
        return SizeInParent()[axis];
    // Only the dependent side is driven. With a ratio of 1.5, a width of 300 gives a height of
    // 200, and in the other mode a height of 200 gives a width of 300.
    if (aspectMode == AspectMode::WidthControlsHeight && axis == Vertical)
        return Object().Size().x / aspectRatio;
    if (aspectMode == AspectMode::HeightControlsWidth && axis == Horizontal)
        return Object().Size().y * aspectRatio;
    return {};
}

void VornAspectRatioFitter::OnEnable() {
    // Calls the base of RectFitter directly, because RectFitter::OnEnable would fit the rect at
    // once and defeat the delay.
    LayoutComponent::OnEnable();
    SetDirty(delayUpdateOnEnable);
}

void VornAspectRatioFitter::UpdateRect() {
    if (IsRunning() && FollowsParent()) {
        // The anchors go to the parent's corners before the sizes are set, so that SetSize already
        // works with the final anchors.
        Object().SetAnchors(Vector2(0), Vector2(1));
        Object().SetAnchoredPosition({});
    }
    RectFitter::UpdateRect();
}

Vector2 VornAspectRatioFitter::SizeInParent() const {
    const Vector2 parent = ParentSize();
    // With a ratio of 1, a parent of 400 x 200 is the wider one: fitting inside takes its height
    // and gives 200 x 200, enveloping takes its width and gives 400 x 400.
    const bool isParentWider = parent.y * aspectRatio < parent.x;
    if (isParentWider == (aspectMode == AspectMode::FitInParent))
        return {parent.y * aspectRatio, parent.y};
    return {parent.x, parent.x / aspectRatio};
}

Routine VornAspectRatioFitter::UpdateInNextFrame() {
    co_await NextFrame();
    // The component may have stopped running during the wait; UpdateRect checks that itself.
    UpdateRect();
}

} // namespace Quarrow::Vexa
