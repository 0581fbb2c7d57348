// The one reader and the one writer of records, for every Thrift protocol. They are templates, so that a protocol whose
// class is known is called directly. The functions of Record.h serve all others.
#pragma once

#include "protocol/Record.h"
#include "protocol/Thrift.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace VEXA {

/// The namespace of all protocols, Thrift's own and this project's.
namespace Thrift = ::Thrift::Protocol;

constexpr Thrift::TType WireTypeOf(const ValueType& type) {
    return static_cast<Thrift::TType>(static_cast<int>(type.kind) & 15);
}

/// Throws INVALID_DATA with "required field ... not set".
[[noreturn]] void FailRequired(const Field&);
/// Throws for the first required field, in the order of the definitions, whose bit isn't set in `seen`.
void CheckRequired(const RecordType&, std::uint64_t seen);

/// Counts a record as open in the protocol, until the guard is destroyed.
template <class Protocol, auto open, auto close>
class DepthGuard {
public:
    explicit DepthGuard(Protocol& protocol) : protocol(protocol) {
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
    Protocol& protocol;
};

template <class Protocol>
class RecordReader {
public:
    /// The most memory that texts and elements of containers may take. A few bytes of input can stand for big ones, and
    /// real records stay far below this.
    static constexpr std::size_t MostMemory = 64 << 20;

    explicit RecordReader(Protocol& in) : in(in) {}

    [[gnu::noinline]] void Read(const RecordType& type, void* record) {
        const Depth depth(in);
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
        if (type.required & ~seen)
            CheckRequired(type, seen);
    }

    /// Skips a value that belongs to no field. Thrift's own function would read every text as raw bytes.
    void Skip(Thrift::TType wireType) {
        switch (wireType) {
        case Thrift::T_STRUCT:
            SkipRecord();
            break;
        case Thrift::T_LIST:
            SkipList();
            break;
        case Thrift::T_SET:
            SkipSet();
            break;
        case Thrift::T_MAP:
            SkipMap();
            break;
        default:
            SkipScalar(wireType);
        }
    }

private:
    using Depth =
        DepthGuard<Protocol, &Protocol::incrementInputRecursionDepth, &Protocol::decrementInputRecursionDepth>;

    static std::size_t PositionOf(std::int16_t id, std::span<const Field> fields, std::size_t next) {
        if (next < fields.size() && fields[next].id == id)
            return next;
        const auto found = std::lower_bound(fields.begin(), fields.end(), id,
                                            [](const Field& field, std::int16_t id) { return field.id < id; });
        return found != fields.end() && found->id == id ? static_cast<std::size_t>(found - fields.begin())
                                                        : fields.size();
    }

    void SkipRecord() {
        const Depth depth(in);
        in.readStructBegin(ignored);
        Thrift::TType wireType;
        std::int16_t id;
        while (in.readFieldBegin(ignored, wireType, id), wireType != Thrift::T_STOP) {
            Skip(wireType);
            in.readFieldEnd();
        }
        in.readStructEnd();
    }

    void SkipList() {
        const Depth depth(in);
        Thrift::TType element;
        std::uint32_t count;
        in.readListBegin(element, count);
        for (; count > 0; --count)
            Skip(element);
        in.readListEnd();
    }

    void SkipSet() {
        const Depth depth(in);
        Thrift::TType element;
        std::uint32_t count;
        in.readSetBegin(element, count);
        for (; count > 0; --count)
            Skip(element);
        in.readSetEnd();
    }

    void SkipMap() {
        const Depth depth(in);
        Thrift::TType key, element;
        std::uint32_t count;
        in.readMapBegin(key, element, count);
        for (; count > 0; --count) {
            Skip(key);
            Skip(element);
        }
        in.readMapEnd();
    }

    void SkipScalar(Thrift::TType wireType) {
        const ValueType type{static_cast<Kind>(wireType)};
        alignas(std::int64_t) std::byte number[sizeof(std::int64_t)];
        ReadValue(type, type.kind == Kind::Text ? static_cast<void*>(&skipped) : number);
    }

    [[gnu::always_inline]] void ReadValue(const ValueType& type, void* value) {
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
            ReadText(*static_cast<std::string*>(value));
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
        default: // the input may announce an unknown type
            throw Thrift::TProtocolException(Thrift::TProtocolException::INVALID_DATA, "unknown type");
        }
    }

    void ReadText(std::string& text) {
        in.readString(text);
        TakeMemory(text.size());
    }

    void ReadEnumeration(void* value) {
        std::int32_t number;
        in.readI32(number);
        std::memcpy(value, &number, sizeof number);
    }

    void TakeMemory(std::size_t size) {
        if (size > memory)
            throw Thrift::TProtocolException(Thrift::TProtocolException::SIZE_LIMIT);
        memory -= size;
    }

    /// Reserves room for the first elements only, because the announced count can't be trusted.
    void Reserve(const ContainerType& type, void* container, std::uint32_t count) {
        constexpr std::size_t mostBytes = 16384;
        const std::size_t room = std::min<std::size_t>(count, mostBytes / type.stride);
        TakeMemory(room * type.stride);
        type.reserve(container, room);
    }

    [[gnu::noinline]] void ReadList(const ContainerType& type, void* list) {
        Thrift::TType element;
        std::uint32_t count;
        in.readListBegin(element, count);
        Reserve(type, list, count);
        for (; count > 0; --count) {
            TakeMemory(type.stride);
            ReadValue(*type.element, type.add(list, nullptr));
        }
        in.readListEnd();
    }

    [[gnu::noinline]] void ReadSet(const ContainerType& type, void* set) {
        Thrift::TType element;
        std::uint32_t count;
        in.readSetBegin(element, count);
        Reserve(type, set, count);
        for (; count > 0; --count)
            AddUnderKey(*type.element, type, set);
        in.readSetEnd();
    }

    [[gnu::noinline]] void ReadMap(const ContainerType& type, void* map) {
        Thrift::TType key, element;
        std::uint32_t count;
        in.readMapBegin(key, element, count);
        Reserve(type, map, count);
        for (; count > 0; --count)
            ReadValue(*type.element, AddUnderKey(*type.key, type, map));
        in.readMapEnd();
    }

    void* AddUnderKey(const ValueType& keyType, const ContainerType& type, void* container) {
        TakeMemory(type.stride);
        if (keyType.kind == Kind::Text) {
            std::string key;
            ReadText(key);
            return type.add(container, &key);
        }
        alignas(std::int64_t) std::byte key[sizeof(std::int64_t)];
        ReadValue(keyType, key);
        return type.add(container, key);
    }

    Protocol& in;
    std::string ignored; // for names that protocols may return, which the tables know already
    std::string skipped;
    std::size_t memory = MostMemory; // what is left of MostMemory
};

template <class Protocol>
class RecordWriter {
public:
    explicit RecordWriter(Protocol& out, bool withSecrets = true) : out(out), withSecrets(withSecrets) {}

    [[gnu::noinline]] void Write(const RecordType& type, const void* record) {
        const Depth depth(out);
        out.writeStructBegin(type.name);
        std::uint64_t present = type.present ? type.present(record) : type.all;
        if (const std::uint64_t missing = type.required & ~present)
            FailInTurn(type, record, present, static_cast<std::size_t>(std::countr_zero(missing)));
        if (!withSecrets)
            present &= ~type.secret;
        WriteFields(type, record, present);
        out.writeFieldStop();
        out.writeStructEnd();
    }

private:
    using Depth =
        DepthGuard<Protocol, &Protocol::incrementOutputRecursionDepth, &Protocol::decrementOutputRecursionDepth>;

    [[gnu::always_inline]] void WriteFields(const RecordType& type, const void* record, std::uint64_t positions) {
        for (; positions != 0; positions &= positions - 1) {
            const Field& field = type.fields[static_cast<std::size_t>(std::countr_zero(positions))];
            out.writeFieldBegin(field.name, WireTypeOf(*field.type), field.id);
            WriteValue(*field.type, field.Place(record)); // which is quicker than to ask for the value again
            out.writeFieldEnd();
        }
    }

    /// Throws for a missing field. The fields before it are written first, because they may have a fault themselves.
    [[noreturn, gnu::noinline]] void FailInTurn(const RecordType& type, const void* record, std::uint64_t present,
                                                std::size_t missing) {
        WriteFields(type, record, present & ((std::uint64_t{1} << missing) - 1));
        FailRequired(type.fields[missing]);
    }

    [[gnu::always_inline]] void WriteValue(const ValueType& type, const void* value) {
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

    [[gnu::noinline]] void WriteList(const ContainerType& type, const void* list) {
        const auto elements = type.elements(list);
        out.writeListBegin(WireTypeOf(*type.element), static_cast<std::uint32_t>(elements.count));
        for (std::size_t i = 0; i < elements.count; ++i)
            WriteValue(*type.element, elements.first + i * type.stride);
        out.writeListEnd();
    }

    [[gnu::noinline]] void WriteSet(const ContainerType& type, const void* set) {
        const auto elements = type.elements(set);
        out.writeSetBegin(WireTypeOf(*type.element), static_cast<std::uint32_t>(elements.count));
        for (std::size_t i = 0; i < elements.count; ++i)
            WriteValue(*type.element, elements.first + i * type.stride);
        out.writeSetEnd();
    }

    [[gnu::noinline]] void WriteMap(const ContainerType& type, const void* map) {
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
