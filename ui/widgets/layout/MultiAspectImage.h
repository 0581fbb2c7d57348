// Shows the sprite whose proportions come nearest to those of the image's rect:
//
//     <Image/> <MultiAspectImage sprites="banners/wide, banners/square, banners/tall"/>
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Vexa {

/// The sprite is chosen in each layout of the object. It covers the image's own sprite, which stays underneath.
class MultiAspectImage : public LayoutComponent, public ILayoutController {
public:
    static void Fields(FieldList& f);

    void Arrange(Axis axis) override;

private:
    std::vector<std::shared_ptr<Sprite>> sprites;
};

} // namespace Quarrow::Vexa
