// Functions for any scroll view.
#pragma once

#include "app/Names.h"
#include "runtime/controls/ScrollView.h"

namespace Quarrow::Vexa::ScrollRectExtensions {

/// Makes the content large enough for its children, to the right and downwards. Nothing moves on the screen.
void ResizeContentTransformToFit(const ScrollView& scrollRect);

} // namespace Quarrow::Vexa::ScrollRectExtensions
