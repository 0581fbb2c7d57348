// Takes the rows of a list from their pool.
#pragma once

#include "app/pools/UIObjectPool.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

/// A row whose set-up fails goes back to its pool, and the result is null. The error is logged.
template <class Setup>
Ref<SceneObject> SpawnRow(UIObjectPool& pool, Setup setup) {
    const Ref<SceneObject> row = pool.SpawnObject();
    bool isReady = false;
    Guarded("a row of a list", [&] {
        setup(*row);
        isReady = true;
    });
    if (!isReady)
        pool.PoolObject(row);
    return isReady ? row : nullptr;
}

} // namespace Quarrow::Vexa
