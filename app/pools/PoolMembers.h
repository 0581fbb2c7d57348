// Helpers that both pools of scene objects use.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::PoolMembers {

/// Whether the object is neither destroyed nor about to be.
inline bool Lasts(const Ref<SceneObject>& object) {
    return object && !object->IsDoomed();
}

template <class Poolable>
void ResetForPool(const SceneObject& object) {
    if (const Ref<Poolable> poolable = object.GetComponent<Poolable>())
        poolable->ResetForPool();
}

/// Gives the object the rotation, scale and layer of the original.
inline void MakeLike(SceneObject& object, const SceneObject& original) {
    object.SetLocalRotation(original.LocalRotation());
    object.SetLocalScale(original.LocalScale());
    object.SetRenderLayer(original.RenderLayer());
}

} // namespace Quarrow::Vexa::PoolMembers
