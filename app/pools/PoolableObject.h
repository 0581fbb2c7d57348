// Lets an object go back to its ObjectPool where it would be destroyed.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class ObjectPool;

class PoolableObject : public Component {
public:
    /// Objects with this tag are destroyed when the object that they are in goes back to its pool.
    static constexpr std::string_view destroyOnPoolTag = "DestroyOnPool";

    /// masterObject
    static void Fields(FieldList& f);

    /// The one that stands for the whole pooled object: this one, unless another is set.
    Ref<PoolableObject> MasterObject() { return masterObject ? masterObject : Ref(this); }
    void SetMasterObject(Ref<PoolableObject> value) { masterObject = value; }
    /// The master has a pool that doesn't count it as handed out.
    bool IsPooled();
    /// The template of the master's pool, or none.
    Ref<SceneObject> Original();

    /// Sets the master's pool.
    void SetPool(Ref<ObjectPool> value, bool setIsTemplate);
    /// Another object from its pool.
    Ref<SceneObject> GetInstance();
    /// Gives the master's object back to its pool, or destroys it when it has none or is a template.
    void Destroy();
    /// May be called more than once for one return.
    virtual void ResetForPool() {}

protected:
    /// An override calls this.
    void OnCreate() override;

private:
    void ReturnToPool();

    Ref<PoolableObject> masterObject;
    Ref<ObjectPool> pool;
    bool isTemplate = false;
    std::vector<Ref<PoolableObject>> children;
};

} // namespace Quarrow::Vexa
