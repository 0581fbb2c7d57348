// Keeps the canvas on its object as wide as the reference screen: <Canvas/> <WMCanvasScaler/>
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class WMCanvasScaler : public Component {
public:
    static void Fields(FieldList& f);

    /// A locked canvas keeps its scale when the screen changes.
    bool Locked() const { return locked; }
    void SetLocked(bool value);
    /// Scales for the screen as it is now, locked or not.
    void ForceHandle();

protected:
    void OnCreate() override { ForceHandle(); }
    void OnStart() override { ForceHandle(); }

private:
    bool locked = false;
};

} // namespace Quarrow::Vexa
