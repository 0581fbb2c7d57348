// The base of the system's own exceptions, and a record of an exception that was caught.
#pragma once

#include <exception>
#include <string>
#include <utility>

namespace Quarrow {

class Exception : public std::exception {
public:
    Exception() = default;
    explicit Exception(std::string message, std::exception_ptr inner = nullptr)
        : message(std::move(message)), inner(std::move(inner)) {}

    const char* what() const noexcept override { return message.c_str(); }
    const std::exception_ptr& Inner() const { return inner; }

private:
    std::string message;
    std::exception_ptr inner;
};

struct CaughtException {
    std::string message;
    std::string trace; // the stack trace, or empty where the platform has none
    std::exception_ptr exception;

    /// Describes the exception that is being handled. Call it only inside a catch clause.
    static CaughtException Current() {
        CaughtException caught{"unknown exception", "", std::current_exception()};
        try {
            throw;
        } catch (const std::exception& exception) {
            caught.message = exception.what();
        } catch (...) {
        }
        return caught;
    }
};

} // namespace Quarrow
