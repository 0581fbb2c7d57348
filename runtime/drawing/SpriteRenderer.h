// A sprite in the world.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Runtime {

/// The sprite's pivot lies at the object's position, and 24 of its units make one of the world.
class SpriteRenderer : public PaintedDrawable {
public:
    std::shared_ptr<Sprite> sprite;
    Color color;
    /// About the pivot.
    bool flipX = false, flipY = false;
    /// In world units: the sprite is stretched to it, but for the border of its slice. Zero is the sprite's own size.
    Vector2 size;

    static void Fields(FieldList& f);

    /// What it covers around its object, before any flip.
    Rect LocalBounds() const;
    void Draw(DrawList& list) override;
};

} // namespace Quarrow::Runtime
