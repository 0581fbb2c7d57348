// The engine's one exception type.
#pragma once

#include "base/Exception.h"

namespace Quarrow::Vexa::Engine {

class DravixEngineException : public Exception {
public:
    using Exception::Exception;
};

} // namespace Quarrow::Vexa::Engine
