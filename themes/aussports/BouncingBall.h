// Throws its object up from wherever it is put, and lets it bounce on the floor of the well:
//
//     <BouncingBall up="9 16" sideways="-5 5" gravity="70" bounce=".55"/>
#pragma once

#include "app/Names.h"
#include "runtime/particles/ParticleSettings.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// Lengths are in cells. The flight begins anew whenever the object is switched on.
class BouncingBall : public Component {
public:
    static void Fields(FieldList& f);

protected:
    void OnEnable() override;
    void Update() override;

private:
    Range up, sideways; // the speeds of the throw
    float gravity = 0;
    float bounce = 0; // the share of the speed that each bounce leaves
    Vector2 velocity;
    bool lies = false; // until the frame after the one that brought it, in which its effects begin
};

} // namespace Quarrow::Vexa
