// Writes records as JSON that uses the fields' names as keys, for people and logs to read.
#pragma once

#include "protocol/Thrift.h"

#include <thrift/protocol/TVirtualProtocol.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Thrift::Protocol {

/// Escapes a text, so that it can stand between quotes.
std::string EscapeJson(std::string_view);

/// Writes the pretty form, with line breaks and tabs. It can't read.
class TSimpleJSONProtocol : public TVirtualProtocol<TSimpleJSONProtocol> {
public:
    using Factory = FactoryOf<TSimpleJSONProtocol>;

    explicit TSimpleJSONProtocol(std::shared_ptr<TTransport> transport)
        : TSimpleJSONProtocol(std::move(transport), true) {}

    // All of these return 0, because nobody needs the number of bytes.

    std::uint32_t writeMessageBegin(const std::string& name, TMessageType, std::int32_t sequenceId);
    std::uint32_t writeMessageEnd() { return Close("]"); }
    std::uint32_t writeStructBegin(const char* name);
    std::uint32_t writeStructEnd();
    std::uint32_t writeFieldBegin(const char* name, TType, std::int16_t id);
    std::uint32_t writeFieldEnd() { return 0; }
    std::uint32_t writeFieldStop() { return 0; }
    std::uint32_t writeListBegin(TType, std::uint32_t) { return Open("[", Context::List); }
    std::uint32_t writeListEnd() { return Close("]"); }
    std::uint32_t writeSetBegin(TType, std::uint32_t) { return Open("[", Context::List); }
    std::uint32_t writeSetEnd() { return Close("]"); }
    std::uint32_t writeMapBegin(TType, TType, std::uint32_t);
    std::uint32_t writeMapEnd();

    std::uint32_t writeBool(bool value) { return writeI64(value); }
    std::uint32_t writeByte(std::int8_t value) { return writeI64(value); }
    std::uint32_t writeI16(std::int16_t value) { return writeI64(value); }
    std::uint32_t writeI32(std::int32_t value) { return writeI64(value); }
    std::uint32_t writeI64(std::int64_t);
    std::uint32_t writeDouble(double);
    std::uint32_t writeString(const std::string&);
    std::uint32_t writeBinary(const std::string&);

protected:
    TSimpleJSONProtocol(std::shared_ptr<TTransport> transport, bool isPretty)
        : TVirtualProtocol(std::move(transport)), isPretty(isPretty) {}

private:
    /// What contains the next value, which decides how it is separated from the one before.
    struct Context {
        enum Kind { Base, List, Pairs, DateTimeUTC } kind;
        std::size_t written = 0; // names and keys count too
    };

    std::uint32_t Open(std::string_view bracket, Context::Kind);
    std::uint32_t Close(std::string_view bracket);
    void WriteSeparator();
    void WriteNewLine();
    std::uint32_t WriteNumber(std::string_view);
    std::uint32_t WriteQuoted(std::string_view);
    void Write(std::string_view);

    bool isPretty;
    std::vector<Context> contexts{{Context::Base}};
};

/// Writes the same without any white space.
class TSimpleJSONCompactProtocol : public TSimpleJSONProtocol {
public:
    using Factory = FactoryOf<TSimpleJSONCompactProtocol>;

    explicit TSimpleJSONCompactProtocol(std::shared_ptr<TTransport> transport)
        : TSimpleJSONProtocol(std::move(transport), false) {}
};

} // namespace Thrift::Protocol
