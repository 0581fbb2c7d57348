/*
 * Registers UITweenTransition as a component; its behaviour is inline in the header.
 */
#include "app/views/transitions/UITweenTransition.h"

#include "runtime/scene/ComponentType.h"

namespace Quarrow::Vexa {

const Registered<UITweenTransition> registeredUITweenTransition;

} // namespace Quarrow::Vexa
