#include "themes/korvu/FlipbookMonominoObject.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<FlipbookMonominoObject> registeredFlipbookMonominoObject;

} // namespace Quarrow::Vexa
