// Reads what Thrift's JSON protocol writes. Thrift's own reader crashes at some malformed numbers, and reads others
// from uninitialised memory.
#pragma once

#include "protocol/Thrift.h"

#include <thrift/protocol/TVirtualProtocol.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Thrift::Protocol {

/// Reads records without message envelopes, from a text that must outlive the reader.
class TJSONReader : public TVirtualProtocol<TJSONReader> {
public:
    explicit TJSONReader(std::string_view text);

    // All of these return 0, because nobody needs the number of bytes.

    std::uint32_t readStructBegin(std::string& name);
    std::uint32_t readStructEnd() { return Close("}"); }
    std::uint32_t readFieldBegin(std::string& name, TType&, std::int16_t& id);
    std::uint32_t readFieldEnd() { return Take("}"); }
    std::uint32_t readListBegin(TType& element, std::uint32_t& size);
    std::uint32_t readListEnd() { return Close("]"); }
    std::uint32_t readSetBegin(TType& element, std::uint32_t& size) { return readListBegin(element, size); }
    std::uint32_t readSetEnd() { return Close("]"); }
    std::uint32_t readMapBegin(TType& key, TType& value, std::uint32_t& size);
    std::uint32_t readMapEnd() { return Close("}]"); }

    using TVirtualProtocol::readBool;
    std::uint32_t readBool(bool&);
    std::uint32_t readByte(std::int8_t&);
    std::uint32_t readI16(std::int16_t&);
    std::uint32_t readI32(std::int32_t&);
    std::uint32_t readI64(std::int64_t&);
    std::uint32_t readDouble(double&);
    std::uint32_t readString(std::string&);

private:
    /// A record or container that has begun and not ended.
    struct Opened {
        enum Kind { Record, List, Map } kind;
        std::size_t read = 0; // the number of fields, elements, or keys and values
    };

    std::uint32_t Take(std::string_view characters);
    std::uint32_t Close(std::string_view characters);
    void TakeSeparator();
    char Next();
    TType ReadType();
    template <class Number>
    std::uint32_t ReadNumber(Number&);
    template <class Number>
    Number NumberAhead();
    std::string StringAhead();

    std::string_view text; // the part that hasn't been read yet
    std::vector<Opened> opened;
};

} // namespace Thrift::Protocol
