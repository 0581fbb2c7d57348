// Scales an object of a fixed size to fit into this one, in the middle of which it stands:
//
//     <Object name="Room"> <FitContent content="#Seats"/> <Object name="Seats" size="256 416"> ...
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

class FitContent : public LayoutComponent, public ILayoutController {
public:
    static void Fields(FieldList& f);

    void Arrange(Axis axis) override;

private:
    Ref<SceneObject> content;
};

} // namespace Quarrow::Vexa
