// The common base of the system's own exceptions, and what a boundary keeps of an exception that it caught.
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
    std::string trace; // empty where the platform gives none
    std::exception_ptr exception;

    /// The exception that is being handled: only for use inside a catch clause.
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
