// A record of a type that is known only at run time.
#pragma once

#include "protocol/Encodings.h"

#include <memory>

namespace Quarrow::Vexa {

/// An AnyRecord has its own copy of the record and never changes it, so any thread may read it.
class AnyRecord {
public:
    AnyRecord() = default;
    template <VEXA::IsRecord T>
    AnyRecord(T record) : type(&T::Type), record(std::make_shared<const T>(std::move(record))) {}
    AnyRecord(const VEXA::RecordType& type, std::shared_ptr<const void> record)
        : type(&type), record(std::move(record)) {}

    explicit operator bool() const { return record != nullptr; }
    /// The record as a T. Null when there is none, or when it is of another type.
    template <VEXA::IsRecord T>
    const T* As() const {
        return type == &T::Type ? static_cast<const T*>(record.get()) : nullptr;
    }
    /// Must be called only when there is a record.
    VEXA::RecordToWrite ToWrite() const { return {*type, record.get()}; }

private:
    const VEXA::RecordType* type = nullptr;
    std::shared_ptr<const void> record;
};

} // namespace Quarrow::Vexa
