// The base of the records that can be thrown.
#pragma once

#include "protocol/Record.h"

#include <thrift/Thrift.h>

namespace VEXA {

/// The message of such an exception is the record's text form.
template <class T>
struct RecordException : apache::thrift::TException, Record<T> {
    const char* what() const noexcept override {
        try {
            whatText = this->ToString();
            return whatText.c_str();
        } catch (const std::exception&) {
            return T::Type.name;
        }
    }

private:
    mutable std::string whatText;
};

} // namespace VEXA
