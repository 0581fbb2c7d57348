// The application's pools of components. Its object is the parent of all idle instances.
#pragma once

#include "app/core/BaseManager.h"
#include "app/pools/IPoolManager.h"
#include "app/pools/generic/ObjectPool.h"

#include <map>

namespace Quarrow::Vexa {

class VexaPoolManager : public BaseManager<>, public IPoolManager {
public:
    void Push(Ref<Component> instance) override;
    void AddNewPool(Ref<Component> original, int initialCount) override;
    void Prune(Ref<Component> original) override;

    template <class T>
    void AddNewPool(const std::vector<Ref<T>>& originals, int initialCount) {
        for (const Ref<T>& original : originals)
            AddNewPool(original, initialCount);
    }
    template <class T>
    void Prune(const std::vector<Ref<T>>& originals) {
        for (const Ref<T>& original : originals)
            Prune(original);
    }

private:
    struct Pool {
        Ref<Component> original;
        Utils::ObjectPool<Ref<Component>> instances;
    };

    Ref<Component> GetInstance(Ref<Component> original) override;
    Pool* Find(const Component& member);
    Ref<Component> Create(const std::string& name);
    void Park(Component& instance);

    std::map<std::string, Pool> pools;
};

} // namespace Quarrow::Vexa
