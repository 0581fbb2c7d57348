/*
 * Carries out a pooled object's return, destruction and respawning through one master component,
 * where SetPool stores the pool. In OnCreate the master gathers the poolable components below it.
 * Destroy passes control to the master, which resets them, strips tagged objects and hands its
 * object to the pool.
 */
#include "app/pools/PoolableObject.h"

#include "app/pools/ObjectPool.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {
const Registered<PoolableObject> registeredPoolableObject;

void DestroyTagged(SceneObject& object) {
    if (object.Tag() == PoolableObject::destroyOnPoolTag)
        object.Destroy();
    for (const Ref<SceneObject>& child : object.Children())
        DestroyTagged(*child);
}
} // namespace

void PoolableObject::Fields(FieldList& f) {
    f("masterObject", &PoolableObject::masterObject);
}

void PoolableObject::OnCreate() {
    // A component without a master set is its own, so it gathers its children too.
    if (MasterObject().Get() == this)
        children = Object().GetComponentsInChildren<PoolableObject>(Inactive::Include);
}

bool PoolableObject::IsPooled() {
    const PoolableObject& master = *MasterObject();
    return master.pool && !master.pool->IsAlive(master.Object());
}

Ref<SceneObject> PoolableObject::Original() {
    const Ref<ObjectPool> own = MasterObject()->pool;
    return own ? own->ReferencedObject() : nullptr;
}

void PoolableObject::SetPool(Ref<ObjectPool> value, bool setIsTemplate) {
    isTemplate = setIsTemplate;
    if (const Ref<PoolableObject> master = MasterObject(); master.Get() != this)
        master->SetPool(value, false);
    else
        pool = value;
}

Ref<SceneObject> PoolableObject::GetInstance() {
    return MasterObject()->pool->SpawnObject();
}

// The IsPooled check makes a second call on an idle object do nothing.
void PoolableObject::Destroy() {
    if (const Ref<PoolableObject> master = MasterObject(); master.Get() != this)
        master->Destroy();
    else if (isTemplate || !pool)
        Object().Destroy();
    else if (!IsPooled())
        ReturnToPool();
}

void PoolableObject::ReturnToPool() {
    // A child may have been destroyed while the object was in use. The resets come before
    // DestroyTagged, so they still find the tagged objects.
    for (const Ref<PoolableObject>& child : children)
        if (child)
            child->ResetForPool();
    DestroyTagged(Object());
    pool->PoolObject(Object());
}

} // namespace Quarrow::Vexa
