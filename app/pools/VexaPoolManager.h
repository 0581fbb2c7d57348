// The application's pools of components. Its object is the parent of all idle instances.
#pragma once

#include "app/core/BaseManager.h"
#include "app/pools/IPoolManager.h"
#include "app/pools/generic/ObjectPool.h"

#include <unordered_map>

namespace Quarrow::Vexa {

class VexaPoolManager : public BaseManager<>, public IPoolManager {
public:
    void Push(Ref<Component> instance) override;
    void AddNewPool(Ref<Component> original, int initialCount) override;
    void Prune(Ref<Component> original) override;
    /// Destroys the idle instances of templates that are destroyed, or will be at the end of the frame. Any new pool
    /// does this too.
    void EndPoolsWithoutTemplate();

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
    using Pool = Utils::ObjectPool<Ref<Component>>;

    /// Tells an instance's template.
    struct PoolMember : Component {
        Ref<Component> original;
    };

    Ref<Component> GetInstance(Ref<Component> original) override;
    Pool* Find(const Ref<Component>& original);
    Ref<Component> Create(const Ref<Component>& original);
    void Park(Component& instance);

    std::unordered_map<Ref<Component>, Pool> pools; // by template
};

} // namespace Quarrow::Vexa
