// Lets an object return to its ObjectPool instead of being destroyed.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class ObjectPool;

class PoolableObject : public Component {
public:
    /// Objects with this tag are destroyed when the pooled object that contains them returns to its pool.
    static constexpr std::string_view destroyOnPoolTag = "DestroyOnPool";

    static void Fields(FieldList& f);

    /// The component that acts for the whole pooled object. It is this one unless another is set.
    Ref<PoolableObject> MasterObject() { return masterObject ? masterObject : Ref(this); }
    void SetMasterObject(Ref<PoolableObject> value) { masterObject = value; }
    /// Whether the master has a pool that doesn't count its object as in use.
    bool IsPooled();
    /// The template of the master's pool, or null.
    Ref<SceneObject> Original();

    /// Sets the master's pool.
    void SetPool(Ref<ObjectPool> value, bool setIsTemplate);
    /// Spawns another object from the master's pool.
    Ref<SceneObject> GetInstance();
    /// Gives the master's object back to its pool, or destroys it when it has none or is a template.
    void Destroy();
    /// Called when the object returns to its pool, possibly more than once for one return.
    virtual void ResetForPool() {}

protected:
    /// An override must call this.
    void OnCreate() override;

private:
    void ReturnToPool();

    Ref<PoolableObject> masterObject;
    Ref<ObjectPool> pool;
    bool isTemplate = false;
    std::vector<Ref<PoolableObject>> children;
};

} // namespace Quarrow::Vexa
