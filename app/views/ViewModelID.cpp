#include "app/views/ViewModelID.h"

#include "runtime/core/Words.h"

namespace Quarrow::Vexa {

std::string AssetIdOf(ViewModelID id) {
    return std::string(Runtime::Split(NamesOf(id)).at(std::size_t(id)));
}

} // namespace Quarrow::Vexa
