#include "app/pools/VexaPoolManager.h"

#include "app/log/L.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa {

Ref<Component> VexaPoolManager::GetInstance(Ref<Component> original) {
    if (!original) {
        L::Error("Pool Manager Get - Template object is null");
        return nullptr;
    }
    AddNewPool(original, 0);
    Pool& pool = *Find(*original);
    if (!pool.original)
        pool.original = original; // a pool outlives the object that held its template

    Ref<Component> instance = pool.instances.Get();
    while (!instance || instance->Object().IsDoomed()) {
        L::Error("VexaPoolManager - Instance destroyed outside of the pool: " + original->Object().Name());
        pool.instances.Prune();
        instance = pool.instances.Get();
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
    if (Pool* pool = Find(*instance))
        pool->instances.Push(instance);
}

void VexaPoolManager::AddNewPool(Ref<Component> original, int initialCount) {
    if (Find(*original))
        return;
    const std::string name = original->Object().Name();
    Utils::ObjectPool<Ref<Component>> instances([this, name] { return Create(name); },
                                                [this](const Ref<Component>& instance) { Park(*instance); });
    pools.emplace(name, Pool{original, std::move(instances)}).first->second.instances.Fill(initialCount);
}

void VexaPoolManager::Prune(Ref<Component> original) {
    if (Pool* pool = Find(*original))
        pool->instances.Prune();
}

VexaPoolManager::Pool* VexaPoolManager::Find(const Component& member) {
    const auto found = pools.find(member.Object().Name());
    return found == pools.end() ? nullptr : &found->second;
}

Ref<Component> VexaPoolManager::Create(const std::string& name) {
    const Ref<Component> instance = Instantiate(pools.at(name).original, Object());
    instance->Object().SetName(name);
    return instance;
}

void VexaPoolManager::Park(Component& instance) {
    if (auto* poolable = dynamic_cast<IPoolableObject*>(&instance))
        poolable->PoolDeactivate();
    instance.Object().SetActive(false);
    instance.Object().SetParent(Object());
}

} // namespace Quarrow::Vexa
