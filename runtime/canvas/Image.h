// Draws a sprite on the canvas, or a plain rectangle without one:
//
//     <Image sprite="ui/button-sun"/>                    sliced as the sprite says
//     <Image sprite="icons/cup" color="sun" fit="contain"/>
//     <Image color="jade" fill="clockwise" fillAmount=".4"/>
#pragma once

#include "runtime/canvas/Graphic.h"
#include "runtime/drawing/PartialFill.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Runtime {

/// Contain and Cover keep the sprite's proportions: Contain shows all of it inside the rect, Cover fills the rect and
/// cuts off the rest. The rect's pivot aligns the sprite.
enum class ImageFit { Stretch, Contain, Cover };

class Image : public Graphic, public PartialFill, public ILayoutElement {
public:
    ImageFit fit = ImageFit::Stretch;
    /// Scales the border of a sliced sprite.
    float borderScale = 1;

    static void Fields(FieldList& f);

    const std::shared_ptr<Runtime::Sprite>& Sprite() const { return sprite; }
    void SetSprite(std::shared_ptr<Runtime::Sprite> value);
    /// While this is set, it is shown instead of the sprite.
    const std::shared_ptr<Runtime::Sprite>& OverrideSprite() const { return overrideSprite; }
    void SetOverrideSprite(std::shared_ptr<Runtime::Sprite> value);
    const std::shared_ptr<Runtime::Sprite>& ShownSprite() const { return overrideSprite ? overrideSprite : sprite; }

    /// The size of the shown sprite, or zero without one.
    Vector2 NativeSize() const;

    /// An image prefers its native size, but gives way to a text or a group on its object, whose background it is.
    LayoutSizes Measure(Axis axis) override;
    int LayoutPriority() const override { return -1; }

    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override;

protected:
    void OnAnimated() override { NoteSprite(); }

private:
    void NoteSprite() { Change(measuredSize, NativeSize()); }
    Rect PictureRect(const Rect& rect) const;

    std::shared_ptr<Runtime::Sprite> sprite, overrideSprite;
    Vector2 measuredSize; // the native size that the layout knows
};

} // namespace Quarrow::Runtime
