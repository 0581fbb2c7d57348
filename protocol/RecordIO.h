// The one reader and the one writer of records, for every Thrift protocol. They are templates, so that a protocol whose
// class is known is called directly; the functions of Record.h serve all others.
#pragma once

#include "protocol/Record.h"

#include <thrift/protocol/TProtocol.h>

#include <algorithm>
#include <cstring>

namespace VEXA {

namespace Thrift = apache::thrift::protocol;

/// The types as they stand on the wire, in the order of Kind.
inline constexpr Thrift::TType WireTypes[] = {Thrift::T_BOOL,   Thrift::T_BYTE,   Thrift::T_I16, Thrift::T_I32,
                                              Thrift::T_I64,    Thrift::T_DOUBLE, Thrift::T_I32, Thrift::T_STRING,
                                              Thrift::T_STRUCT, Thrift::T_LIST,   Thrift::T_SET, Thrift::T_MAP};
constexpr Thrift::TType WireTypeOf(const ValueType& type) {
    return WireTypes[static_cast<std::size_t>(type.kind)];
}

/// Throws INVALID_DATA with "required field ... not set".
[[noreturn]] void FailRequired(const Field&);
/// Throws for the first required field, in the order of the definitions, that is not among those seen.
void CheckRequired(const RecordType&, std::uint64_t seen);

/// Counts one more record as open in the protocol, and one less on every way out.
template <auto open, auto close>
class DepthGuard {
public:
    explicit DepthGuard(Thrift::TProtocol& protocol) : protocol(protocol) {
        try {
            (protocol.*open)();
        } catch (...) {
            (protocol.*close)();
            throw;
        }
    }
    ~DepthGuard() { (protocol.*close)(); }
    DepthGuard(const DepthGuard&) = delete;
    DepthGuard& operator=(const DepthGuard&) = delete;

private:
    Thrift::TProtocol& protocol;
};
using InputDepth =
    DepthGuard<&Thrift::TProtocol::incrementInputRecursionDepth, &Thrift::TProtocol::decrementInputRecursionDepth>;
using OutputDepth =
    DepthGuard<&Thrift::TProtocol::incrementOutputRecursionDepth, &Thrift::TProtocol::decrementOutputRecursionDepth>;

template <class Protocol>
class RecordReader {
public:
    explicit RecordReader(Protocol& in) : in(in) {}

    void Read(const RecordType& type, void* record) {
        const InputDepth depth(in);
        in.readStructBegin(ignored);
        std::uint64_t seen = 0;
        std::size_t next = 0; // fields mostly come in the order of the table
        Thrift::TType wireType;
        std::int16_t id;
        while (in.readFieldBegin(ignored, wireType, id), wireType != Thrift::T_STOP) {
            const std::size_t position = PositionOf(id, type.fields, next);
            if (position < type.fields.size() && WireTypeOf(*type.fields[position].type) == wireType) {
                const Field& field = type.fields[position];
                ReadValue(*field.type, field.Make(record));
                seen |= std::uint64_t{1} << position;
                next = position + 1;
            } else {
                Skip(wireType);
            }
            in.readFieldEnd();
        }
        in.readStructEnd();
        CheckRequired(type, seen);
    }

    /// Passes over a value that no field takes. Thrift's own function takes every text for raw bytes.
    void Skip(Thrift::TType wireType) {
        if (wireType == Thrift::T_STRING) {
            in.readString(skipped);
            return;
        }
        const InputDepth depth(in);
        Thrift::TType key, element;
        std::uint32_t count;
        switch (wireType) {
        case Thrift::T_STRUCT:
            in.readStructBegin(ignored);
            std::int16_t id;
            while (in.readFieldBegin(ignored, element, id), element != Thrift::T_STOP) {
                Skip(element);
                in.readFieldEnd();
            }
            in.readStructEnd();
            break;
        case Thrift::T_LIST:
            in.readListBegin(element, count);
            for (; count > 0; --count)
                Skip(element);
            in.readListEnd();
            break;
        case Thrift::T_SET:
            in.readSetBegin(element, count);
            for (; count > 0; --count)
                Skip(element);
            in.readSetEnd();
            break;
        case Thrift::T_MAP:
            in.readMapBegin(key, element, count);
            for (; count > 0; --count) {
                Skip(key);
                Skip(element);
            }
            in.readMapEnd();
            break;
        default:
            Thrift::skip(in, wireType);
        }
    }

private:
    static std::size_t PositionOf(std::int16_t id, std::span<const Field> fields, std::size_t next) {
        if (next < fields.size() && fields[next].id == id)
            return next;
        const auto found = std::lower_bound(fields.begin(), fields.end(), id,
                                            [](const Field& field, std::int16_t id) { return field.id < id; });
        return found != fields.end() && found->id == id ? static_cast<std::size_t>(found - fields.begin())
                                                        : fields.size();
    }

    void ReadValue(const ValueType& type, void* value) {
        switch (type.kind) {
        case Kind::Bool:
            in.readBool(*static_cast<bool*>(value));
            break;
        case Kind::Byte:
            in.readByte(*static_cast<std::int8_t*>(value));
            break;
        case Kind::I16:
            in.readI16(*static_cast<std::int16_t*>(value));
            break;
        case Kind::I32:
            in.readI32(*static_cast<std::int32_t*>(value));
            break;
        case Kind::I64:
            in.readI64(*static_cast<std::int64_t*>(value));
            break;
        case Kind::Double:
            in.readDouble(*static_cast<double*>(value));
            break;
        case Kind::Enumeration:
            ReadEnumeration(value);
            break;
        case Kind::Text:
            in.readString(*static_cast<std::string*>(value));
            break;
        case Kind::Record:
            Read(*type.record, value);
            break;
        case Kind::List:
            ReadList(*type.container, value);
            break;
        case Kind::Set:
            ReadSet(*type.container, value);
            break;
        case Kind::Map:
            ReadMap(*type.container, value);
            break;
        }
    }

    void ReadEnumeration(void* value) {
        std::int32_t number;
        in.readI32(number);
        std::memcpy(value, &number, sizeof number);
    }

    // The announced counts are not to be trusted: memory is taken as the elements come.

    void ReadList(const ContainerType& type, void* list) {
        Thrift::TType element;
        std::uint32_t count;
        in.readListBegin(element, count);
        for (; count > 0; --count)
            ReadValue(*type.element, type.add(list, nullptr));
        in.readListEnd();
    }

    void ReadSet(const ContainerType& type, void* set) {
        Thrift::TType element;
        std::uint32_t count;
        in.readSetBegin(element, count);
        for (; count > 0; --count)
            AddUnderKey(*type.element, type, set);
        in.readSetEnd();
    }

    void ReadMap(const ContainerType& type, void* map) {
        Thrift::TType key, element;
        std::uint32_t count;
        in.readMapBegin(key, element, count);
        for (; count > 0; --count)
            ReadValue(*type.element, AddUnderKey(*type.key, type, map));
        in.readMapEnd();
    }

    void* AddUnderKey(const ValueType& keyType, const ContainerType& type, void* container) {
        if (keyType.kind == Kind::Text) {
            std::string key;
            in.readString(key);
            return type.add(container, &key);
        }
        alignas(std::int64_t) std::byte key[sizeof(std::int64_t)];
        ReadValue(keyType, key);
        return type.add(container, key);
    }

    Protocol& in;
    std::string ignored; // names that protocols may give, which the tables already know
    std::string skipped;
};

template <class Protocol>
class RecordWriter {
public:
    explicit RecordWriter(Protocol& out, bool withSecrets = true) : out(out), withSecrets(withSecrets) {}

    void Write(const RecordType& type, const void* record) {
        const OutputDepth depth(out);
        out.writeStructBegin(type.name);
        for (const Field& field : type.fields) {
            const void* value = field.Get(record);
            if (!value && field.isRequired)
                FailRequired(field);
            if (!value || (field.secret != Secret::No && !withSecrets))
                continue;
            out.writeFieldBegin(field.name, WireTypeOf(*field.type), field.id);
            WriteValue(*field.type, value);
            out.writeFieldEnd();
        }
        out.writeFieldStop();
        out.writeStructEnd();
    }

private:
    void WriteValue(const ValueType& type, const void* value) {
        switch (type.kind) {
        case Kind::Bool:
            out.writeBool(*static_cast<const bool*>(value));
            break;
        case Kind::Byte:
            out.writeByte(*static_cast<const std::int8_t*>(value));
            break;
        case Kind::I16:
            out.writeI16(*static_cast<const std::int16_t*>(value));
            break;
        case Kind::I32:
            out.writeI32(*static_cast<const std::int32_t*>(value));
            break;
        case Kind::I64:
            out.writeI64(*static_cast<const std::int64_t*>(value));
            break;
        case Kind::Double:
            out.writeDouble(*static_cast<const double*>(value));
            break;
        case Kind::Enumeration:
            WriteEnumeration(value);
            break;
        case Kind::Text:
            out.writeString(*static_cast<const std::string*>(value));
            break;
        case Kind::Record:
            Write(*type.record, value);
            break;
        case Kind::List:
            WriteList(*type.container, value);
            break;
        case Kind::Set:
            WriteSet(*type.container, value);
            break;
        case Kind::Map:
            WriteMap(*type.container, value);
            break;
        }
    }

    void WriteEnumeration(const void* value) {
        std::int32_t number;
        std::memcpy(&number, value, sizeof number);
        out.writeI32(number);
    }

    void WriteList(const ContainerType& type, const void* list) {
        const auto elements = type.elements(list);
        out.writeListBegin(WireTypeOf(*type.element), static_cast<std::uint32_t>(elements.count));
        for (std::size_t i = 0; i < elements.count; ++i)
            WriteValue(*type.element, elements.first + i * type.stride);
        out.writeListEnd();
    }

    void WriteSet(const ContainerType& type, const void* set) {
        const auto elements = type.elements(set);
        out.writeSetBegin(WireTypeOf(*type.element), static_cast<std::uint32_t>(elements.count));
        for (std::size_t i = 0; i < elements.count; ++i)
            WriteValue(*type.element, elements.first + i * type.stride);
        out.writeSetEnd();
    }

    void WriteMap(const ContainerType& type, const void* map) {
        const auto entries = type.elements(map);
        out.writeMapBegin(WireTypeOf(*type.key), WireTypeOf(*type.element), static_cast<std::uint32_t>(entries.count));
        for (std::size_t i = 0; i < entries.count; ++i) {
            const std::byte* entry = entries.first + i * type.stride;
            WriteValue(*type.key, entry);
            WriteValue(*type.element, entry + type.valueOffset);
        }
        out.writeMapEnd();
    }

    Protocol& out;
    bool withSecrets;
};

} // namespace VEXA
