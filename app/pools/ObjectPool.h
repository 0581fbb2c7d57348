// A pool of scene objects that are made from one template. The object that has been idle longest is handed out first.
#pragma once

#include "app/pools/PoolableObject.h"

#include <deque>

namespace Quarrow::Vexa {

class ObjectPool : public Trackable {
public:
    static constexpr int DEFAULT_AUTO_INACTIVE_COUNT = 3;

    /// Marks an object that was spawned untracked, and names its pool.
    class UntrackedObjectTag : public Component {
    public:
        Ref<ObjectPool> untrackedTag;
    };

    ObjectPool(Ref<SceneObject> referencedObject, int initialSize, Ref<SceneObject> container,
               bool addPoolableComponent);
    ObjectPool(const ObjectPool&) = delete;

    const Ref<SceneObject>& ReferencedObject() const { return referencedObject; }
    /// The parent of idle and of new objects.
    const Ref<SceneObject>& Container() const { return container; }
    void SetContainer(Ref<SceneObject> value) { container = value; }
    /// The tracked objects that are in use, oldest first.
    const std::vector<Ref<SceneObject>>& AliveObjects() const { return aliveObjects; }
    void SetAliveObjects(std::vector<Ref<SceneObject>> value) { aliveObjects = std::move(value); }
    bool IsAlive(const Ref<SceneObject>& object) const;
    bool IsManagedByPool(const Ref<SceneObject>& object) const { return IsAlive(object) || IsIdle(object); }

    /// Takes an idle object or makes a new one, with the transform and layer of the template. Null when no object is
    /// idle and `onlyFromPool` is set. The pool forgets an object that isn't tracked until it is given back.
    Ref<SceneObject> SpawnObject(bool onlyFromPool = false, bool track = true);
    /// Takes an object back. An idle object is ignored, and one that isn't this pool's is destroyed.
    void PoolObject(Ref<SceneObject> object, bool forceInactive = false, bool forceReparent = false);
    /// Takes back an object that was spawned untracked. One that isn't this pool's is destroyed, and so are all once
    /// the container is gone.
    void PoolUntrackedObject(Ref<SceneObject> object);
    /// Makes new objects until this many are idle.
    void PreSpawnObjects(int size);

    /// From now on idle objects keep their parent and wait outside this rect, and up to `inactiveCount` of them stay
    /// active.
    void OptimizeForUi(int inactiveCount, SceneObject& rect);
    /// Undoes OptimizeForUi, and takes all tracked objects back.
    void Reset();
    /// Destroys the idle objects except the `keepAliveAmount` that have been idle longest. With `reparent` they leave
    /// their parent at once.
    void Purge(int keepAliveAmount = 0, bool reparent = false);
    /// Forgets the template and destroys all idle objects.
    void Destroy();

private:
    bool IsIdle(const Ref<SceneObject>& object) const;
    bool HasOwnTag(const SceneObject& object);
    Ref<SceneObject> CreateObject();
    Ref<SceneObject> TakeIdle();
    void Untrack(SceneObject& object);

    bool moveRectTransformOffscreenWhenPooled = false, inactiveWhenPooled = true;
    int autoInactiveCount = DEFAULT_AUTO_INACTIVE_COUNT;
    Vector2 offscreenPos;
    Ref<SceneObject> referencedObject, container;
    std::vector<Ref<SceneObject>> aliveObjects;
    std::deque<Ref<SceneObject>> pooledObjects;
};

} // namespace Quarrow::Vexa
