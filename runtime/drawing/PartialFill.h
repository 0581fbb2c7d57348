// Shows only a share of a picture, as progress bars and round timers do:
//
//     <Image color="jade" fill="clockwise" fillAmount=".4"/>
//     <SpriteRenderer sprite="ui/panel-5" fill="from-bottom" fillAmount=".4"/>
#pragma once

#include "runtime/drawing/Mesh.h"

namespace Quarrow::Runtime {

class FieldList;

enum class ImageFill { Whole, FromLeft, FromRight, FromBottom, FromTop, Clockwise, CounterClockwise };

/// The fields of a component that can show its picture in part.
struct PartialFill {
    ImageFill fill = ImageFill::Whole;
    /// The share that shows, from 0 to 1, unless the fill is Whole.
    float fillAmount = 1;
    /// Where a round fill begins, in degrees clockwise from the top.
    float fillStart = 0;

    static void Fields(FieldList& f);

protected:
    bool ShowsNothing() const { return fill != ImageFill::Whole && fillAmount <= 0; }
    /// `rect` is the whole picture, and `pixel` the size of a pixel, in the units of the mesh.
    void CutToFill(Mesh& mesh, const Rect& rect, Vector2 pixel) const;
};

} // namespace Quarrow::Runtime
