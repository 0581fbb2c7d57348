// Pools of components, one for each name of a template's object.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

/// A pooled component that wants to know when it is used anew.
class IPoolableObject {
public:
    /// It is taken, and about to be switched on.
    virtual void PoolActivate() = 0;
    /// It is given back, and about to be switched off.
    virtual void PoolDeactivate() = 0;

protected:
    ~IPoolableObject() = default;
};

class IPoolManager {
public:
    /// The instance that was given back last, or a new one: switched on, below the manager, and named as the template.
    /// None without a template, and when the pool of that name holds another class.
    template <std::derived_from<Component> T>
    Ref<T> Get(const Ref<T>& original) {
        return GetInstance(original).template As<T>();
    }
    /// Switches it off and takes it below the manager. Once for each Get: a second time goes unnoticed. An instance
    /// whose name has no pool is left as it is.
    virtual void Push(Ref<Component> instance) = 0;
    /// Does nothing when there is a pool of that name.
    virtual void AddNewPool(Ref<Component> original, int initialCount) = 0;
    /// Forgets the instances that were destroyed.
    virtual void Prune(Ref<Component> original) = 0;

protected:
    ~IPoolManager() = default;

    virtual Ref<Component> GetInstance(Ref<Component> original) = 0;
};

} // namespace Quarrow::Vexa
