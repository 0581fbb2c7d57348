// Lets a row go back to its UIObjectPool where it would be destroyed.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class UIObjectPool;

class UIPoolableObject : public Component {
public:
    void SetPool(Ref<UIObjectPool> value) { pool = value; }
    /// Gives its object back to the pool, or destroys it when there is none.
    void Destroy();
    virtual void ResetForPool() {}

private:
    Ref<UIObjectPool> pool;
};

} // namespace Quarrow::Vexa
