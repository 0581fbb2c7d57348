// A pool of scene objects made from one template: the one that has been idle longest is handed out first.
#pragma once

#include "app/pools/PoolableObject.h"

#include <deque>

namespace Quarrow::Vexa {

class ObjectPool : public Trackable {
public:
    static constexpr int DEFAULT_AUTO_INACTIVE_COUNT = 3;

    /// Names the pool of an object that was spawned untracked.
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
    /// The tracked objects that are handed out, oldest first.
    const std::vector<Ref<SceneObject>>& AliveObjects() const { return aliveObjects; }
    void SetAliveObjects(std::vector<Ref<SceneObject>> value) { aliveObjects = std::move(value); }
    bool IsAlive(const Ref<SceneObject>& object) const;
    bool IsManagedByPool(const Ref<SceneObject>& object) const { return IsAlive(object) || IsIdle(object); }

    /// With the template's place and layer. None when none is idle and no new one may be made. An object that isn't
    /// tracked is no business of the pool until it is given back.
    Ref<SceneObject> SpawnObject(bool onlyFromPool = false, bool track = true);
    /// Ignores an idle object, and destroys one that isn't this pool's.
    void PoolObject(Ref<SceneObject> object, bool forceInactive = false, bool forceReparent = false);
    /// Destroys the object unless this pool spawned it untracked and still has its container.
    void PoolUntrackedObject(Ref<SceneObject> object);
    /// Until so many are idle.
    void PreSpawnObjects(int size);

    /// From now on idle objects stay where they are in the tree, parked outside this rect, and the first few active.
    void OptimizeForUi(int inactiveCount, SceneObject& rect);
    /// Undoes OptimizeForUi, and takes all tracked objects back.
    void Reset();
    /// Destroys the idle objects but for the oldest few; with `reparent` they leave their parent at once.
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
