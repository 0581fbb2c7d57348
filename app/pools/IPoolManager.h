// Pools of components, one for each template.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

/// A pooled component that is told when it leaves its pool and when it returns.
class IPoolableObject {
public:
    /// Called when the component leaves the pool, before its object is activated.
    virtual void PoolActivate() = 0;
    /// Called when the component goes into the pool, before its object is deactivated.
    virtual void PoolDeactivate() = 0;

protected:
    ~IPoolableObject() = default;
};

class IPoolManager {
public:
    /// Returns the instance that was given back last, or a new one. It is active. Null without a template.
    template <std::derived_from<Component> T>
    Ref<T> Get(const Ref<T>& original) {
        return GetInstance(original).template As<T>();
    }
    /// Gives an instance back: it is deactivated and becomes a child of the manager. Callers must do this only once for
    /// each Get, because nothing checks it. A component that came from no pool is left as it is. One whose template is
    /// gone is destroyed.
    virtual void Push(Ref<Component> instance) = 0;
    /// Makes a pool with some instances, unless the template has one already.
    virtual void AddNewPool(Ref<Component> original, int initialCount) = 0;
    /// Forgets the instances that were destroyed.
    virtual void Prune(Ref<Component> original) = 0;

protected:
    ~IPoolManager() = default;

    virtual Ref<Component> GetInstance(Ref<Component> original) = 0;
};

} // namespace Quarrow::Vexa
