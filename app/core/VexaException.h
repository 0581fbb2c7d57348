// What the application throws when it is asked for something that it can't do.
#pragma once

#include "base/Exception.h"

namespace Quarrow::Vexa {

class VexaException : public Exception {
public:
    using Exception::Exception;
};

} // namespace Quarrow::Vexa
