/*
 * Registers the list component, whose code is all in its header.
 */
#include "ui/widgets/lists/SimpleScrollContent.h"

namespace Quarrow::Vexa {

const Registered<SimpleScrollContent> registeredSimpleScrollContent;

} // namespace Quarrow::Vexa
