#include "app/pools/UIPoolableObject.h"

#include "app/pools/UIObjectPool.h"

namespace Quarrow::Vexa {

const Registered<UIPoolableObject> registered;

void UIPoolableObject::Destroy() {
    if (pool)
        pool->PoolObject(Object());
    else
        Object().Destroy();
}

} // namespace Quarrow::Vexa
