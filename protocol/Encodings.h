// Records to bytes and back, in every encoding that the system speaks.
#pragma once

#include "protocol/Record.h"

#include <string>
#include <string_view>

namespace VEXA {

enum class Encoding {
    Tiny,    // the tiny protocol in a raw deflate stream: the backend's bodies and the configuration file
    Compact, // Thrift's compact protocol: the battle link and the lobby channel
    Json     // Thrift's JSON protocol
};

/// Throws TProtocolException when a required text, record or container is absent.
std::string Encode(Encoding, const RecordType&, const void* record);
/// Throws TException when the bytes are no such record. They may come from anywhere and are never trusted.
void Decode(Encoding, std::string_view bytes, const RecordType&, void* record);

template <class T>
std::string Encode(Encoding encoding, const T& record) {
    return Encode(encoding, T::Type, &record);
}

template <class T>
T Decode(Encoding encoding, std::string_view bytes) {
    T record;
    Decode(encoding, bytes, T::Type, &record);
    return record;
}

} // namespace VEXA
