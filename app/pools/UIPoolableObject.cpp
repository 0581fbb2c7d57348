/*
 * Registers the row component and routes its destruction to the pool, whose PoolObject decides
 * whether the row is kept.
 */
#include "app/pools/UIPoolableObject.h"

#include "app/pools/UIObjectPool.h"

namespace Quarrow::Vexa {

const Registered<UIPoolableObject> registeredUIPoolableObject;

void UIPoolableObject::Destroy() {
    if (pool)
        pool->PoolObject(Object());
    else
        Object().Destroy();
}

} // namespace Quarrow::Vexa
