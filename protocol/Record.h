// The tables that describe records at run time. The generator makes one for each record, and everything that handles
// records in general uses them: readers, writers, text forms and overlays.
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

/// The kinds of values. The lowest four bits are Thrift's number for the type; an enumeration is written as a 32-bit
/// number.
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

    /// The name of the member with this value, or the number when there is none.
    std::string NameOf(std::int32_t value) const;
    std::optional<std::int32_t> ValueOf(std::string_view name) const;
};

/// Describes a list, set or map, and has the functions to work on it when its type is known only at run time.
struct ContainerType {
    struct Elements {
        const std::byte* first;
        std::size_t count;
    };
    const ValueType* key; // null unless it is a map
    const ValueType* element;
    std::size_t stride;      // the distance between elements, or between entries of a map
    std::size_t valueOffset; // the value's offset in an entry of a map
    Elements (*elements)(const void* container);
    void (*reserve)(void* container, std::size_t count);
    /// Adds an element. A list appends a new one and returns it. A set takes the element from `key` and returns null. A
    /// map takes the key from `key` and returns its new value.
    void* (*add)(void* container, void* key);
    void (*merge)(void* map, const void* other); // copies the entries of the other map, which replace existing ones
};

/// The type of a value, whatever the way in which a record stores it.
struct ValueType {
    Kind kind;
    const RecordType* record = nullptr;
    const EnumerationType* enumeration = nullptr;
    const ContainerType* container = nullptr;
};

/// How much the text form shows of a field: all of it, or for a credential only the name, or nothing.
enum class Secret : std::uint8_t { No, Mask, Omit };

struct Field {
    std::int16_t id;
    bool isRequired;
    Secret secret;
    const char* name;
    const char* absentText; // what the text form shows when a required field is absent
    std::uint32_t offset;
    const ValueType* type;
    /// Returns the value that is stored at the place, which may be a std::optional or a Nullable. Null when the value
    /// is absent. The function itself is null for a field that is always present.
    const void* (*get)(const void* place);
    /// Stores a new value at the place and returns it.
    void* (*make)(void* place);
    /// Copies what is stored at another place of the same type, even if that is an absent value.
    void (*copy)(void* place, const void* other);

    const void* Get(const void* record) const { return get ? get(Place(record)) : Place(record); }
    /// The place where the record stores the field. A value that is present is always at its beginning.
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

/// The fields that fulfil the condition, with one bit for each position.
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
    bool hasLeadingSeparator;               // whether the text form begins with a separator
    std::shared_ptr<void> (*make)();        // makes a new record
    /// Returns the fields that have a value, with one bit for each position. The function is null if all fields always
    /// have one.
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
    /// Fields that are missing in the input keep their values. Throws a TProtocolException when a required one is
    /// missing.
    void Read(apache::thrift::protocol::TProtocol& in) { VEXA::Read(T::Type, static_cast<T*>(this), in); }
    /// Throws a TProtocolException when a required text, record or container is absent.
    void Write(apache::thrift::protocol::TProtocol& out) const {
        VEXA::Write(T::Type, static_cast<const T*>(this), out);
    }
    /// A text for diagnostics, without credentials.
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
