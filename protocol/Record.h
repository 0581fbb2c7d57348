// How records describe themselves: one table a record, made by the generator, from which everything that handles
// records in general (readers, writers, text forms, overlays) works.
#pragma once

#include "protocol/Values.h"

#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace apache::thrift::protocol {
class TProtocol;
}

namespace VEXA {

struct RecordType;
struct ValueType;

/// The last four bits are Thrift's number of the type. An enumeration goes as a number of 32 bits.
enum class Kind : std::uint8_t {
    Bool = 2,
    Byte = 3,
    Double = 4,
    I16 = 6,
    I32 = 8,
    I64 = 10,
    Text = 11,
    Record = 12,
    Map = 13,
    Set = 14,
    List = 15,
    Enumeration = 16 + 8
};

struct EnumerationType {
    struct Member {
        std::string_view name;
        std::int32_t value;
    };
    const char* name;
    std::span<const Member> members;

    /// The member's name, or the number when no member has it.
    std::string NameOf(std::int32_t value) const;
    std::optional<std::int32_t> ValueOf(std::string_view name) const;
};

/// Works on a list, set or map whose type is known only at run time.
struct ContainerType {
    struct Elements {
        const std::byte* first;
        std::size_t count;
    };
    const ValueType* key; // of a map only
    const ValueType* element;
    std::size_t stride;      // from one element to the next, in a map from one entry to the next
    std::size_t valueOffset; // of the value in an entry
    Elements (*elements)(const void* container);
    void (*reserve)(void* container, std::size_t count);
    /// A list gets a new last element and returns it. A set takes the element, a map the key, out of `key`; the map
    /// returns a fresh value under it, the set nothing.
    void* (*add)(void* container, void* key);
    void (*merge)(void* map, const void* other); // puts the entries of the other map in, over those that are there
};

/// What a value is, without the place that a record keeps it in.
struct ValueType {
    Kind kind;
    const RecordType* record = nullptr;
    const EnumerationType* enumeration = nullptr;
    const ContainerType* container = nullptr;
};

/// What the text form shows of a credential: all, only the name of the field, or nothing.
enum class Secret : std::uint8_t { No, Mask, Omit };

struct Field {
    std::int16_t id;
    bool isRequired;
    Secret secret;
    const char* name;
    const char* absentText; // what the text form shows of an absent value of a required field
    std::uint32_t offset;
    const ValueType* type;
    /// The value in the place that the record keeps for it, or none when it is absent. Not set where place and value
    /// are one.
    const void* (*get)(const void* place);
    /// Puts a fresh value into the place and returns it.
    void* (*make)(void* place);
    /// Takes over what another place of this type holds, or that it holds nothing.
    void (*copy)(void* place, const void* other);

    const void* Get(const void* record) const { return get ? get(Place(record)) : Place(record); }
    /// A value that is there stands at the beginning of its place, whatever the place is.
    const void* Place(const void* record) const { return static_cast<const std::byte*>(record) + offset; }
    void* Make(void* record) const {
        void* place = static_cast<std::byte*>(record) + offset;
        return make ? make(place) : place;
    }
    void* GetMutable(void* record) const { return const_cast<void*>(Get(record)); }
    void Copy(void* record, const Field& other, const void* otherRecord) const {
        copy(static_cast<std::byte*>(record) + offset, static_cast<const std::byte*>(otherRecord) + other.offset);
    }

    /// The name with its first letter in upper case.
    std::string PropertyName() const;
};

/// One bit for each field.
template <class Condition>
constexpr std::uint64_t PositionsOf(std::span<const Field> fields, Condition condition) {
    std::uint64_t positions = 0;
    for (std::size_t i = 0; i < fields.size(); ++i)
        positions |= std::uint64_t{condition(fields[i])} << i;
    return positions;
}

struct RecordType {
    const char* name;
    std::span<const Field> fields;          // by ascending id, at most 64
    std::span<const std::uint8_t> declared; // positions in `fields`, in the order of the definitions
    bool hasLeadingSeparator;               // in the text form
    std::shared_ptr<void> (*make)();        // a new record
    /// The fields that a record has a value in, one bit for each. Not set where it always has all.
    std::uint64_t (*present)(const void* record);
    std::uint64_t all = PositionsOf(fields, [](const Field&) { return true; });
    std::uint64_t required = PositionsOf(fields, [](const Field& field) { return field.isRequired; });
    std::uint64_t secret = PositionsOf(fields, [](const Field& field) { return field.secret != Secret::No; });

    const Field* Find(std::string_view name) const;
};

/// The tables of all records of the definitions.
std::span<const RecordType* const> AllRecords();

void Read(const RecordType&, void* record, apache::thrift::protocol::TProtocol& in);
void Write(const RecordType&, const void* record, apache::thrift::protocol::TProtocol& out);
std::string ToString(const RecordType&, const void* record);

/// The base of every record. `T::Type` is its table.
template <class T>
struct Record {
    /// Fields that the input doesn't have keep their values. Throws TProtocolException when a required one is missing.
    void Read(apache::thrift::protocol::TProtocol& in) { VEXA::Read(T::Type, static_cast<T*>(this), in); }
    /// Throws TProtocolException when a required text, record or container is absent.
    void Write(apache::thrift::protocol::TProtocol& out) const {
        VEXA::Write(T::Type, static_cast<const T*>(this), out);
    }
    /// For diagnostics. Shows no credentials.
    std::string ToString() const { return VEXA::ToString(T::Type, static_cast<const T*>(this)); }
};

/// The table of each enumeration, defined by the generated code.
template <class Enumeration>
struct TypeOfEnumeration {
    static const EnumerationType Type;
};

template <class Enumeration>
requires std::is_enum_v<Enumeration>
std::string NameOf(Enumeration value) {
    return TypeOfEnumeration<Enumeration>::Type.NameOf(static_cast<std::int32_t>(value));
}

template <class Enumeration>
std::optional<Enumeration> ValueOf(std::string_view name) {
    const std::optional<std::int32_t> value = TypeOfEnumeration<Enumeration>::Type.ValueOf(name);
    return value ? std::optional(static_cast<Enumeration>(*value)) : std::nullopt;
}

} // namespace VEXA
