// A pool for the rows of a list. Idle rows wait outside the list, and the row that came back last is handed out first.
#pragma once

#include "app/pools/UIPoolableObject.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class UIObjectPool : public Trackable {
public:
    static constexpr int DEFAULT_AUTO_INACTIVE_COUNT = 3;

    /// Up to `inactiveCount` idle rows stay active, outside the main panel as it is now. Before the panel's first
    /// layout it has no size yet, and they would be seen: pass 0 then.
    UIObjectPool(Ref<SceneObject> referenceObject, int initialSize, Ref<SceneObject> container, SceneObject& mainPanel,
                 bool addPoolableComponent, int inactiveCount = DEFAULT_AUTO_INACTIVE_COUNT);
    UIObjectPool(const UIObjectPool&) = delete;
    ~UIObjectPool() { Purge(); }

    const Ref<SceneObject>& ReferenceObject() const { return referenceObject; }

    /// Takes an idle row or makes a new one, as a child of the container and with the template's name, transform and
    /// layer.
    Ref<SceneObject> SpawnObject();
    /// Takes a row back. An idle row is ignored, and one that isn't this pool's is destroyed.
    void PoolObject(Ref<SceneObject> row);
    /// Takes all rows back. From now on idle rows wait at (0, 0), and the default number of them stays active.
    void Reset();
    /// Destroys the idle rows.
    void Purge();
    /// Forgets the template and destroys the idle rows.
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
