// Flattens records for templates: a protocol that puts each value of a record into a dictionary, under the path of
// fields that leads to it.
#pragma once

#include "protocol/Thrift.h"
#include "protocol/config.h"

#include <thrift/protocol/TVirtualProtocol.h>

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace VEXA {

/// The protocol only writes. Its functions for reading return default values.
class TemplateDictionaryBuilder : public ::Thrift::Protocol::TVirtualProtocol<TemplateDictionaryBuilder> {
    using TType = ::Thrift::Protocol::TType;
    using TMessageType = ::Thrift::Protocol::TMessageType;

public:
    /// All numbers but bytes are doubles.
    using Value = std::variant<bool, std::int8_t, double, std::string, Config::LocalizedString>;
    using Dictionary = OrderedMap<std::string, Value>;

    /// Adds the values to those that the dictionary contains already.
    explicit TemplateDictionaryBuilder(Dictionary&);

    /// The path of the value being written, such as "prizeDraws[2].value".
    std::string strPath() const;

    std::uint32_t writeMessageBegin(const std::string&, TMessageType, std::int32_t) { return 0; }
    std::uint32_t writeMessageEnd() { return 0; }
    std::uint32_t writeStructBegin(const char* name);
    std::uint32_t writeStructEnd() { return Close(); }
    std::uint32_t writeFieldBegin(const char* name, TType, std::int16_t id);
    std::uint32_t writeFieldEnd() { return Close(); }
    std::uint32_t writeFieldStop() { return 0; }
    std::uint32_t writeListBegin(TType, std::uint32_t) { return Open(Chunk::List); }
    std::uint32_t writeListEnd() { return Close(); }
    std::uint32_t writeSetBegin(TType, std::uint32_t) { return Open(Chunk::Ignored); }
    std::uint32_t writeSetEnd() { return Close(); }
    /// Throws std::out_of_range unless the keys are texts or numbers of two bytes or more.
    std::uint32_t writeMapBegin(TType key, TType value, std::uint32_t size);
    std::uint32_t writeMapEnd() { return Close(); }

    std::uint32_t writeBool(bool value) { return Add(value); }
    std::uint32_t writeByte(std::int8_t value) { return Add(value); }
    std::uint32_t writeI16(std::int16_t value) { return writeI64(value); }
    std::uint32_t writeI32(std::int32_t value) { return writeI64(value); }
    std::uint32_t writeI64(std::int64_t);
    std::uint32_t writeDouble(double value) { return Add(value); }
    std::uint32_t writeString(const std::string&);
    std::uint32_t writeBinary(const std::string&);

    using TVirtualProtocol::readBool;
    std::uint32_t readMessageBegin(std::string& name, TMessageType& type, std::int32_t& sequenceId) {
        return ReadNothing(name, type, sequenceId);
    }
    std::uint32_t readMessageEnd() { return 0; }
    std::uint32_t readStructBegin(std::string& name) { return ReadNothing(name); }
    std::uint32_t readStructEnd() { return 0; }
    std::uint32_t readFieldBegin(std::string& name, TType& type, std::int16_t& id) {
        return ReadNothing(name, type, id);
    }
    std::uint32_t readFieldEnd() { return 0; }
    std::uint32_t readListBegin(TType& element, std::uint32_t& size) { return ReadNothing(element, size); }
    std::uint32_t readListEnd() { return 0; }
    std::uint32_t readSetBegin(TType& element, std::uint32_t& size) { return ReadNothing(element, size); }
    std::uint32_t readSetEnd() { return 0; }
    std::uint32_t readMapBegin(TType& key, TType& value, std::uint32_t& size) { return ReadNothing(key, value, size); }
    std::uint32_t readMapEnd() { return 0; }
    std::uint32_t readBool(bool& value) { return ReadNothing(value); }
    std::uint32_t readByte(std::int8_t& value) { return ReadNothing(value); }
    std::uint32_t readI16(std::int16_t& value) { return ReadNothing(value); }
    std::uint32_t readI32(std::int32_t& value) { return ReadNothing(value); }
    std::uint32_t readI64(std::int64_t& value) { return ReadNothing(value); }
    std::uint32_t readDouble(double& value) { return ReadNothing(value); }
    std::uint32_t readString(std::string& value) { return ReadNothing(value); }
    std::uint32_t readBinary(std::string& value) { return ReadNothing(value); }

private:
    /// A record, field or container that has begun and not ended.
    struct Chunk {
        enum Kind { Plain, List, Map, Label, Ignored } kind;
        std::size_t pathLength;  // the length of the path before this chunk
        std::size_t written = 0; // elements of a list, keys and values of a map
    };

    template <class... Values>
    static std::uint32_t ReadNothing(Values&... values) {
        ((values = Values()), ...);
        return 0;
    }

    std::uint32_t Open(Chunk::Kind);
    std::uint32_t Close();
    std::uint32_t Add(Value);
    bool IsLeftOut() const;
    bool TakeKey(const std::string&);
    void BeginValue();
    void EndValue();

    Dictionary& dictionary;
    std::vector<std::string> path;
    std::vector<Chunk> chunks;
};

} // namespace VEXA
