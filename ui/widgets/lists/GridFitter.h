// Makes the cells of the grid on its object as wide or as high as the object itself.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

class GridFitter : public LayoutComponent, public ILayoutController {
public:
    bool fitWidth = true, fitHeight = true;

    static void Fields(FieldList& f);

    void Arrange(Axis axis) override;
};

} // namespace Quarrow::Vexa
