/*
 * Moves rows between two lists, aliveObjects and pooledObjects. CreateRow enters a clone of the
 * template as alive, PoolObject moves it to the idle list and off screen, and SpawnObject brings
 * the last idle one back or clones another. PoolObject keeps only rows that it finds in
 * aliveObjects.
 */
#include "app/pools/UIObjectPool.h"

#include "app/pools/PoolMembers.h"
#include "app/util/LayoutUtils.h"

namespace Quarrow::Vexa {

using namespace PoolMembers;

UIObjectPool::UIObjectPool(Ref<SceneObject> referenceObject, int initialSize, Ref<SceneObject> container,
                           SceneObject& mainPanel, bool addPoolableComponent, int inactiveCount)
    : referenceObject(referenceObject),
      container(container),
      offscreenPosition(LayoutUtils::OffscreenPositionFromRT(mainPanel)),
      autoInactiveCount(inactiveCount) {
    // This must come before the first clone, so that the rows have the component and CreateRow can
    // give it the pool.
    if (addPoolableComponent)
        referenceObject->GetOrAddComponent<UIPoolableObject>();
    for (int i = 0; i < initialSize; ++i)
        PoolObject(CreateRow());
}

Ref<SceneObject> UIObjectPool::SpawnObject() {
    std::erase_if(pooledObjects, std::not_fn(Lasts));
    const Ref<SceneObject> row = pooledObjects.empty() ? CreateRow() : TakeIdle();
    row->SetName(referenceObject->Name());
    MakeLike(*row, *referenceObject);
    row->SetAnchoredPosition(referenceObject->AnchoredPosition());
    return row;
}

Ref<SceneObject> UIObjectPool::TakeIdle() {
    const Ref<SceneObject> row = aliveObjects.emplace_back(pooledObjects.back());
    pooledObjects.pop_back();
    row->SetActive(true);
    row->SetParent(container);
    return row;
}

Ref<SceneObject> UIObjectPool::CreateRow() {
    std::erase(aliveObjects, nullptr);
    const Ref<SceneObject> row = aliveObjects.emplace_back(referenceObject->Instantiate(container));
    if (const auto poolable = row->GetComponent<UIPoolableObject>())
        poolable->SetPool(this);
    return row;
}

void UIObjectPool::PoolObject(Ref<SceneObject> row) {
    if (!row || std::ranges::count(pooledObjects, row) > 0)
        return;
    // The erase runs first, so the row leaves aliveObjects even when Destroy has dropped the
    // template. Without a template the row is destroyed.
    if (std::erase(aliveObjects, row) == 0 || !referenceObject)
        return row->Destroy();

    ResetForPool<UIPoolableObject>(*row);
    row->SetName(referenceObject->Name() + " (Pooled)");
    row->SetAnchoredPosition(offscreenPosition);
    row->SetParent(container);
    pooledObjects.push_back(row);
    // With the default of 3, the fourth idle row is deactivated. TakeIdle activates it again.
    if (std::ssize(pooledObjects) > autoInactiveCount)
        row->SetActive(false);
}

void UIObjectPool::Reset() {
    offscreenPosition = {};
    autoInactiveCount = DEFAULT_AUTO_INACTIVE_COUNT;
    // PoolObject erases from aliveObjects, so the loop needs a copy.
    for (const Ref<SceneObject>& row : std::vector(aliveObjects))
        PoolObject(row);
    for (const Ref<SceneObject>& row : std::vector(pooledObjects))
        if (row)
            ResetForPool<UIPoolableObject>(*row);
}

void UIObjectPool::Purge() {
    for (const Ref<SceneObject>& row : std::exchange(pooledObjects, {}))
        if (row)
            row->Destroy();
}

// SpawnObject must not be called after this, since it reads the template.
void UIObjectPool::Destroy() {
    referenceObject = nullptr;
    Purge();
}

} // namespace Quarrow::Vexa
