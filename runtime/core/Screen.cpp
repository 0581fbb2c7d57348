/*
 * Raises the event only for a real change, and after storing both values, so handlers read the new
 * ones.
 */
#include "runtime/core/Screen.h"

#include "runtime/core/Log.h"

namespace Quarrow::Runtime {

void Screen::Resize(Vector2 newSize, Insets newCovered) {
    if (newSize == size && newCovered == covered)
        return;
    size = newSize;
    covered = newCovered;
    Guarded("Screen::OnResized", OnResized);
}

} // namespace Quarrow::Runtime
