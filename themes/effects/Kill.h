// The components that receive the message "Kill", which an animation clip or a TimedKill sends to end an effect:
//
//     <Object name="Bubble"> <KillToDestroy/>
//       <Object name="Skin"> <KillUp/> <AnimationPlayer> <clip> <event at="2" call="#Skin.Kill"/> </clip>
//       </AnimationPlayer>
#pragma once

#include "app/pools/PoolableObject.h"

namespace Quarrow::Vexa {

/// Destroys its object, or returns it to its pool, in the update after the message.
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

/// Passes the message on to the parent object, which must have a component that receives it.
class KillUp : public Component {
public:
    static void Fields(FieldList& f);

    void Kill();
};

} // namespace Quarrow::Vexa
