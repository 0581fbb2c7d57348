// A cell whose picture is a short film. The material's shader plays it.
#pragma once

#include "game/board/MonominoObject.h"

namespace Quarrow::Vexa {

class FlipbookMonominoObject : public ResettableMonominoObject {
public:
    static void Fields(FieldList& f) { ResettableMonominoObject::Fields(f); }
};

} // namespace Quarrow::Vexa
