// Components that size their own object by its parent, or by its own other side. They follow every change of these at
// once, without waiting for a layout.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

/// A layout group makes room for the sizes that a fitter sets, and leaves them alone.
class RectFitter : public LayoutComponent, public ILayoutController {
public:
    void Arrange(Axis) override {}

protected:
    void OnEnable() override;
    void OnResized() override;
    void OnParentResized() override { UpdateRect(); }
    void OnParentChanged() override { UpdateRect(); }
    void OnAnimated() override;

    /// Sets the driven sizes. Does nothing while the component isn't running.
    virtual void UpdateRect();
    /// The size of the parent's rect, or zero without a parent.
    Vector2 ParentSize() const;

    template <class T>
    void Refit(T& field, T value) {
        if (std::exchange(field, value) != value)
            UpdateRect();
    }
};

/// Makes its object's width a share of the parent's width, its height a share of the parent's height, or both.
class ParentAspectRatioFitter : public RectFitter {
public:
    /// Template fields: parentControlsWidth, widthAspectRatio, parentControlsHeight, heightAspectRatio
    static void Fields(FieldList& f);

    bool ParentControlsWidth() const { return parentControlsWidth; }
    void SetParentControlsWidth(bool value) { Refit(parentControlsWidth, value); }
    float WidthAspectRatio() const { return widthAspectRatio; }
    void SetWidthAspectRatio(float value) { Refit(widthAspectRatio, value); }
    bool ParentControlsHeight() const { return parentControlsHeight; }
    void SetParentControlsHeight(bool value) { Refit(parentControlsHeight, value); }
    float HeightAspectRatio() const { return heightAspectRatio; }
    void SetHeightAspectRatio(float value) { Refit(heightAspectRatio, value); }

    std::optional<float> DrivenSize(Axis axis) override;

private:
    bool parentControlsWidth = false, parentControlsHeight = false;
    float widthAspectRatio = 1, heightAspectRatio = 1;
};

enum class AspectMode {
    None,
    WidthControlsHeight,
    HeightControlsWidth,
    FitInParent,   // as large as it can be inside the parent
    EnvelopeParent // as small as it can be around the parent
};

/// Keeps the proportions of its object's rect.
class VornAspectRatioFitter : public RectFitter {
public:
    /// Whether the object keeps its size for the frame in which the component is enabled.
    bool delayUpdateOnEnable = false;

    /// Template fields: aspectMode, aspectRatio, delayUpdateOnEnable
    static void Fields(FieldList& f);

    Vexa::AspectMode AspectMode() const { return aspectMode; }
    void SetAspectMode(Vexa::AspectMode value) { Refit(aspectMode, value); }
    /// The width divided by the height.
    float AspectRatio() const { return aspectRatio; }
    void SetAspectRatio(float value) { Refit(aspectRatio, value); }

    /// Fits the rect now, or in the next frame.
    void SetDirty(bool delayUpdate = false);

    std::optional<float> DrivenSize(Axis axis) override;

protected:
    void OnEnable() override;
    void UpdateRect() override;

private:
    bool FollowsParent() const { return aspectMode >= AspectMode::FitInParent; }
    Vector2 SizeInParent() const;
    Routine UpdateInNextFrame();

    Vexa::AspectMode aspectMode = AspectMode::None;
    float aspectRatio = 1;
};

} // namespace Quarrow::Vexa
