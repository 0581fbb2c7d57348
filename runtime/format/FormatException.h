// Thrown for a format that is malformed, or that doesn't suit its value.
#pragma once

#include "base/Exception.h"

#include <string_view>

namespace Quarrow::Runtime {

class FormatException : public Exception {
public:
    explicit FormatException(std::string_view format, std::exception_ptr inner = nullptr)
        : Exception("The format of '" + std::string(format) + "' is invalid.", std::move(inner)) {}
};

} // namespace Quarrow::Runtime
