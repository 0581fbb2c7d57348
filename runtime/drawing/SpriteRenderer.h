// Draws a sprite in the world.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/drawing/PartialFill.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Runtime {

/// The sprite's pivot is at the object's position, and 24 of its units make one world unit.
class SpriteRenderer : public PaintedDrawable, public PartialFill {
public:
    std::shared_ptr<Sprite> sprite;
    Color color;
    /// Whether the sprite is mirrored about its pivot.
    bool flipX = false, flipY = false;
    /// The size in world units to which the sprite is stretched, except for the border of its slice. Zero stands for
    /// the sprite's own size.
    Vector2 size;
    /// Two numbers for the material's shader, which gets them as uv2. Sprites with different ones still share a draw
    /// call, while each with a material of its own takes another.
    std::optional<Vector2> shaderData;

    static void Fields(FieldList& f);

    /// The rect that the sprite covers in the object's space, before any flip.
    Rect LocalBounds() const;
    void Draw(DrawList& list) override;
};

} // namespace Quarrow::Runtime
