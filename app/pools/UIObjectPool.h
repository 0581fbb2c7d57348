// A pool of the rows of a list. Idle rows are parked outside the list, and the last one to come is handed out first.
#pragma once

#include "app/pools/UIPoolableObject.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class UIObjectPool : public Trackable {
public:
    static constexpr int DEFAULT_AUTO_INACTIVE_COUNT = 3;

    /// The first `inactiveCount` idle rows stay active.
    UIObjectPool(Ref<SceneObject> referenceObject, int initialSize, Ref<SceneObject> container, SceneObject& mainPanel,
                 bool addPoolableComponent, int inactiveCount = DEFAULT_AUTO_INACTIVE_COUNT);
    UIObjectPool(const UIObjectPool&) = delete;
    ~UIObjectPool() { Purge(); }

    const Ref<SceneObject>& ReferenceObject() const { return referenceObject; }

    /// Below the container, with the template's name, place and layer.
    Ref<SceneObject> SpawnObject();
    /// Ignores an idle row, and destroys one that isn't this pool's.
    void PoolObject(Ref<SceneObject> row);
    /// Takes all rows back; from now on they are parked at (0, 0), and the default number stays active.
    void Reset();
    /// Destroys the idle rows.
    void Purge();
    /// Forgets the template, too.
    void Destroy();

private:
    Ref<SceneObject> CreateRow();
    Ref<SceneObject> TakeIdle();

    Ref<SceneObject> referenceObject, container;
    Vector2 offscreenPosition;
    int autoInactiveCount;
    std::vector<Ref<SceneObject>> pooledObjects, aliveObjects;
};

} // namespace Quarrow::Vexa
