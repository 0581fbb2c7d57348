// The receivers of the message "Kill", with which a clip or a TimedKill ends an effect.
#pragma once

#include "app/pools/PoolableObject.h"

namespace Quarrow::Vexa {

/// Ends its object with its next update. Back from its pool it lives again.
class KillToDestroy : public PoolableObject {
public:
    static void Fields(FieldList& f);

    void Kill() { killed = true; }
    void ResetForPool() override { killed = false; }

protected:
    void Update() override;

private:
    bool killed = false;
};

/// Passes the message on to its parent, where somebody must take it.
class KillUp : public Component {
public:
    static void Fields(FieldList& f);

    void Kill();
};

} // namespace Quarrow::Vexa
