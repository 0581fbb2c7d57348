/*
 * Gives each cell its own film speed and start through its renderer's shader data, while the
 * material stays shared. OnCreate reads the speed from the material and draws the offset, and
 * PoolActivate later relies on both.
 */
#include "themes/korvu/FlipbookMonominoObject.h"

#include "runtime/core/Random.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<FlipbookMonominoObject> registeredFlipbookMonominoObject;

void FlipbookMonominoObject::OnCreate() {
    ResettableMonominoObject::OnCreate();
    const std::shared_ptr<Material>& material = MainRenderer()->material;
    if (!material || !MainRenderer()->sprite)
        throw Exception("A flipbook needs a sprite and a material");
    const Rect frame = MainRenderer()->sprite->TextureRect();
    // The shader gets the sprite's place on the sheet as its corner and its size.
    material->Set("_AtlasInfo", Vector4(frame.min, frame.size));
    startSpeed = material->GetFloat("_AnimSpeed");
    offset = Random::Value();
    SetFlipbookSpeed(startSpeed);
}

void FlipbookMonominoObject::PoolActivate() {
    // A reused cell drops a speed set during its last use but keeps its offset.
    ResettableMonominoObject::PoolActivate();
    SetFlipbookSpeed(startSpeed);
}

void FlipbookMonominoObject::SetFlipbookSpeed(float rate) {
    MainRenderer()->shaderData = Vector2(rate, offset);
}

} // namespace Quarrow::Vexa
