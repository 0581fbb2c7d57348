// Lets a row return to its UIObjectPool instead of being destroyed.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class UIObjectPool;

class UIPoolableObject : public Component {
public:
    void SetPool(Ref<UIObjectPool> value) { pool = value; }
    /// Gives the row back to its pool, or destroys it when it has no pool.
    void Destroy();
    virtual void ResetForPool() {}

private:
    Ref<UIObjectPool> pool;
};

} // namespace Quarrow::Vexa
