// What the two pools of scene objects do alike with their objects.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::PoolMembers {

/// Neither destroyed nor about to be.
inline bool Lasts(const Ref<SceneObject>& object) {
    return object && !object->IsDoomed();
}

template <class Poolable>
void ResetForPool(const SceneObject& object) {
    if (const Ref<Poolable> poolable = object.GetComponent<Poolable>())
        poolable->ResetForPool();
}

/// All but its position.
inline void MakeLike(SceneObject& object, const SceneObject& original) {
    object.SetLocalRotation(original.LocalRotation());
    object.SetLocalScale(original.LocalScale());
    object.SetRenderLayer(original.RenderLayer());
}

} // namespace Quarrow::Vexa::PoolMembers
