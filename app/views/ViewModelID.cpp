/*
 * Takes a view's asset id from the name of its enumerator, so renaming a member changes which
 * asset is looked up.
 */
#include "app/views/ViewModelID.h"

#include "base/Enumeration.h"

namespace Quarrow::Vexa {

std::string AssetIdOf(ViewModelID id) {
    return NameOf(id);
}

} // namespace Quarrow::Vexa
