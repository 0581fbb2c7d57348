// Converts records to bytes or text and back, in every encoding that the system uses.
#pragma once

#include "protocol/Record.h"

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

namespace VEXA {

enum class Encoding {
    Tiny,    // the tiny protocol in a raw deflate stream: the backend's bodies and the configuration file
    Compact, // Thrift's compact protocol: the battle link and the lobby channel
    Json     // Thrift's JSON protocol
};

template <class T>
concept IsRecord = std::derived_from<T, Record<T>>;

/// A record of a type that is known only at run time.
struct RecordToWrite {
    const RecordType& type;
    const void* record;
};
struct RecordToRead {
    const RecordType& type;
    void* record;
};

/// Writes the records one after the other into one body. Throws a TProtocolException when a required text, record or
/// container is absent.
std::string Encode(Encoding, std::initializer_list<RecordToWrite>);
/// Reads the records that follow one another in a body, and ignores anything after them. Throws a TException when the
/// bytes aren't such records; what was read until then stays. The bytes may come from an untrusted source.
void Decode(Encoding, std::string_view bytes, std::initializer_list<RecordToRead>);
/// Also throws when compressed bytes inflate to more than this.
void Decode(Encoding, std::string_view bytes, std::initializer_list<RecordToRead>, std::uint64_t mostInflated);

template <IsRecord... Records>
std::string Encode(Encoding encoding, const Records&... records) {
    return Encode(encoding, {{Records::Type, &records}...});
}

template <IsRecord T>
T Decode(Encoding encoding, std::string_view bytes) {
    T record;
    Decode(encoding, bytes, {{T::Type, &record}});
    return record;
}

/// The forms of JSON that use the fields' names as keys.
enum class FieldNameForm {
    Pretty, // for traces
    Compact // on one line, for analytics
};

/// Writes a record as JSON. Credentials are left out unless the caller asks for them, because such texts go to logs.
std::string ToFieldNameJson(const RecordType&, const void* record, FieldNameForm, bool withSecrets = false);

template <IsRecord T>
std::string ToFieldNameJson(const T& record, FieldNameForm form, bool withSecrets = false) {
    return ToFieldNameJson(T::Type, &record, form, withSecrets);
}

} // namespace VEXA
