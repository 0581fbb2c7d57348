// Tells a material which part of a graphic it paints, for effects such as a sheen:
//
//     <Image sprite="ui/button-sun" material="sheen"/> <SpanningUv/>
#pragma once

#include "runtime/canvas/Graphic.h"

namespace Quarrow::Runtime {

/// Makes the second texture coordinate run from (0, 0) at the mesh's lower left to (1, 1) at its upper right.
class SpanningUv : public Component, public IMeshModifier {
public:
    void ModifyMesh(Mesh& mesh) override;
};

} // namespace Quarrow::Runtime
