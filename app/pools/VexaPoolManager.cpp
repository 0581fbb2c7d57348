/*
 * Hands out, takes back and destroys instances of template components, with one pool for each
 * template. Create marks an instance with a PoolMember that names its template, and Push uses that
 * mark to find the pool again. Park, the pools' push hook, switches idle instances off and puts
 * them under the manager's object.
 */
#include "app/pools/VexaPoolManager.h"

#include "app/log/L.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa {

namespace {
/// Whether the component is destroyed, or will be at the end of the frame.
bool IsGone(const Ref<Component>& component) {
    // A doomed parent takes its children with it, so the walk goes up to the root. A null
    // component skips the loop and counts as gone.
    for (SceneObject* object = component ? &component->Object() : nullptr; object; object = object->PeekParent())
        if (object->IsDoomed())
            return true;
    return !component;
}
} // namespace

Ref<Component> VexaPoolManager::GetInstance(Ref<Component> original) {
    if (!original) {
        L::Error("Pool Manager Get - Template object is null");
        return nullptr;
    }
    AddNewPool(original, 0);
    Pool& pool = *Find(original);

    Ref<Component> instance = pool.Get();
    // Each round takes one handle out of the pool for good, so the loop ends at an intact instance
    // or, once the pool is empty, at a newly made one.
    while (!instance || instance->Object().IsDoomed()) {
        L::Error("VexaPoolManager - Instance destroyed outside of the pool: " + original->Object().Name());
        pool.Prune();
        instance = pool.Get();
    }
    if (const auto effect = instance.As<ParticleSystem>(), model = original.As<ParticleSystem>(); effect && model)
        effect->ResetTo(*model);
    if (const auto poolable = instance.As<IPoolableObject>())
        poolable->PoolActivate();
    instance->Object().SetActive(true);
    return instance;
}

void VexaPoolManager::Push(Ref<Component> instance) {
    if (!instance)
        return L::Error("Pool Manager Push - Pushed component is null");
    const auto member = instance->Object().GetComponent<PoolMember>();
    // An object without this mark was not made by Create, so it is left alone.
    if (!member)
        return;
    if (Pool* pool = IsGone(member->original) ? nullptr : Find(member->original))
        pool->Push(instance);
    else
        instance->Object().Destroy();
}

void VexaPoolManager::AddNewPool(Ref<Component> original, int initialCount) {
    if (Find(original))
        return;
    EndPoolsWithoutTemplate();
    // The hooks capture the manager and the template, not the pool, so the pool can be moved into
    // the map before it is filled.
    Pool pool([this, original] { return Create(original); },
              [this](const Ref<Component>& instance) { Park(*instance); });
    pools.emplace(original, std::move(pool)).first->second.Fill(initialCount);
}

void VexaPoolManager::Prune(Ref<Component> original) {
    if (Pool* pool = Find(original))
        pool->Prune();
}

VexaPoolManager::Pool* VexaPoolManager::Find(const Ref<Component>& original) {
    const auto found = pools.find(original);
    return found == pools.end() ? nullptr : &found->second;
}

void VexaPoolManager::EndPoolsWithoutTemplate() {
    // Count is checked before each Get, because Get on an empty pool would make a new instance.
    for (auto& [original, pool] : pools)
        while (IsGone(original) && pool.Count() > 0)
            if (const Ref<Component> idle = pool.Get())
                idle->Object().Destroy();
    std::erase_if(pools, [](const auto& entry) { return IsGone(entry.first); });
}

Ref<Component> VexaPoolManager::Create(const Ref<Component>& original) {
    const Ref<Component> instance = Instantiate(original, Object());
    instance->Object().AddComponent<PoolMember>()->original = original;
    return instance;
}

void VexaPoolManager::Park(Component& instance) {
    if (auto* poolable = dynamic_cast<IPoolableObject*>(&instance))
        poolable->PoolDeactivate();
    instance.Object().SetActive(false);
    instance.Object().SetParent(Object());
}

} // namespace Quarrow::Vexa
