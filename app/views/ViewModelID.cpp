#include "app/views/ViewModelID.h"

#include "runtime/core/Words.h"

namespace Quarrow::Vexa {

std::string AssetIdOf(ViewModelID id) {
    return Runtime::WordOf(id);
}

} // namespace Quarrow::Vexa
