/*
 * Keeps idle objects in the queue pooledObjects and tracked ones in aliveObjects. An untracked
 * object is in neither list and is recognized by its tag. SpawnObject takes from the front of the
 * queue or instantiates the template; PoolObject resets an object and appends it at the back.
 */
#include "app/pools/ObjectPool.h"

#include "app/pools/PoolMembers.h"
#include "app/util/LayoutUtils.h"

namespace Quarrow::Vexa {

using namespace PoolMembers;

namespace {
void SetPoolOf(const SceneObject& object, Ref<ObjectPool> pool) {
    if (const auto poolable = object.GetComponent<PoolableObject>())
        poolable->SetPool(pool, false);
}
} // namespace

ObjectPool::ObjectPool(Ref<SceneObject> referencedObject, int initialSize, Ref<SceneObject> container,
                       bool addPoolableComponent)
    : referencedObject(referencedObject), container(container) {
    // Added to the template before the first objects are made, so that the copies have it too.
    if (addPoolableComponent)
        referencedObject->GetOrAddComponent<PoolableObject>();
    PreSpawnObjects(initialSize);
}

bool ObjectPool::IsAlive(const Ref<SceneObject>& object) const {
    return std::ranges::count(aliveObjects, object) > 0;
}

bool ObjectPool::IsIdle(const Ref<SceneObject>& object) const {
    return std::ranges::count(pooledObjects, object) > 0;
}

bool ObjectPool::HasOwnTag(const SceneObject& object) {
    const auto tag = object.GetComponent<UntrackedObjectTag>();
    return tag && tag->untrackedTag.Get() == this;
}

Ref<SceneObject> ObjectPool::SpawnObject(bool onlyFromPool, bool track) {
    Ref<SceneObject> object = TakeIdle();
    if (!object && onlyFromPool)
        return nullptr;
    if (!object)
        object = CreateObject();
    // Both ways of getting an object have entered it in aliveObjects, so untracking has to undo
    // that.
    if (!track)
        Untrack(*object);
    MakeLike(*object, *referencedObject);
    object->SetLocalPosition(referencedObject->LocalPosition());
    return object;
}

Ref<SceneObject> ObjectPool::TakeIdle() {
    // Idle objects that fail Lasts are dropped first, so the front of the queue is one that can be
    // handed out.
    std::erase_if(pooledObjects, std::not_fn(Lasts));
    if (pooledObjects.empty())
        return nullptr;
    const Ref<SceneObject> object = aliveObjects.emplace_back(pooledObjects.front());
    pooledObjects.pop_front();
    SetPoolOf(*object, this); // it may have been untracked before
    object->SetActive(true);
    if (!moveRectTransformOffscreenWhenPooled)
        object->SetParent(container);
    return object;
}

Ref<SceneObject> ObjectPool::CreateObject() {
    std::erase(aliveObjects, nullptr);
    const Ref<SceneObject> object = aliveObjects.emplace_back(referencedObject->Instantiate(container));
    SetPoolOf(*object, this);
    return object;
}

void ObjectPool::Untrack(SceneObject& object) {
    std::erase(aliveObjects, Ref(object));
    object.GetOrAddComponent<UntrackedObjectTag>()->untrackedTag = this;
    SetPoolOf(object, nullptr);
}

void ObjectPool::PoolObject(Ref<SceneObject> object, bool forceInactive, bool forceReparent) {
    // Giving an object back twice must not queue it twice, or two callers could get the same one.
    if (!object || IsIdle(object))
        return;
    // The erase both proves that the object is tracked and removes it from the list. The tag is
    // the proof for untracked ones.
    const bool isOwn = std::erase(aliveObjects, object) > 0 || HasOwnTag(*object);
    if (!isOwn || !referencedObject)
        return object->Destroy();

    ResetForPool<PoolableObject>(*object);
    object->SetName(referencedObject->Name() + "(Pooled)");
    pooledObjects.push_back(object);
    if (forceReparent || !moveRectTransformOffscreenWhenPooled)
        object->SetParent(container);
    else
        object->SetAnchoredPosition(offscreenPos);
    // The object is already counted here. After OptimizeForUi with a count of 3, the first three
    // idle objects stay active and the fourth is deactivated.
    if (inactiveWhenPooled || forceInactive || std::ssize(pooledObjects) > autoInactiveCount)
        object->SetActive(false);
}

void ObjectPool::PoolUntrackedObject(Ref<SceneObject> object) {
    if (!object)
        return;
    if (!HasOwnTag(*object) || !container)
        return object->Destroy();
    // Untrack had cleared the pool, so it is set again before the object becomes idle.
    SetPoolOf(*object, this);
    PoolObject(object, true, true);
}

void ObjectPool::PreSpawnObjects(int size) {
    std::erase_if(pooledObjects, std::not_fn(Lasts));
    while (std::ssize(pooledObjects) < size)
        PoolObject(CreateObject());
}

void ObjectPool::OptimizeForUi(int inactiveCount, SceneObject& rect) {
    moveRectTransformOffscreenWhenPooled = true;
    inactiveWhenPooled = false;
    autoInactiveCount = inactiveCount;
    offscreenPos = LayoutUtils::OffscreenPositionFromRT(rect);
    for (const Ref<SceneObject>& object : pooledObjects)
        if (object)
            object->SetAnchoredPosition(offscreenPos);
}

void ObjectPool::Reset() {
    // The settings are restored first, because PoolObject uses them below to reparent and
    // deactivate the objects in use.
    moveRectTransformOffscreenWhenPooled = false;
    inactiveWhenPooled = true;
    autoInactiveCount = DEFAULT_AUTO_INACTIVE_COUNT;
    offscreenPos = {};
    std::erase(pooledObjects, nullptr);
    for (const Ref<SceneObject>& object : std::deque(pooledObjects)) {
        ResetForPool<PoolableObject>(*object);
        object->SetParent(container);
        object->SetActive(false);
    }
    // Walks a copy, since PoolObject erases from aliveObjects.
    for (const Ref<SceneObject>& object : std::vector(aliveObjects))
        PoolObject(object);
}

void ObjectPool::Purge(int keepAliveAmount, bool reparent) {
    std::erase(pooledObjects, nullptr);
    // Removes from the back: of A, B, C and D, with two to keep, D and then C are destroyed. A
    // negative amount counts as 0.
    while (std::ssize(pooledObjects) > std::max(keepAliveAmount, 0)) {
        const Ref<SceneObject> object = pooledObjects.back();
        pooledObjects.pop_back();
        if (reparent)
            object->SetParent(nullptr);
        object->Destroy();
    }
}

void ObjectPool::Destroy() {
    // Without a template PoolObject destroys what is given back, so objects still in use end when
    // they are returned.
    referencedObject = nullptr;
    Purge();
}

} // namespace Quarrow::Vexa
