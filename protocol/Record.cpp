/*
 * Carries out the work on records that needs only their tables: looking up names, checking
 * required fields and making the text form. Reading and writing are handed to RecordReader and
 * RecordWriter. ToString and ValueToString call each other for nested records, so each level
 * applies its own fields' secrecy.
 */
#include "protocol/Record.h"

#include "protocol/RecordIO.h"

#include <cctype>
#include <charconv>

namespace VEXA {

// If several members share the value, the first one in the table gives the name.
std::string EnumerationType::NameOf(std::int32_t value) const {
    const auto found = std::find_if(members.begin(), members.end(), [&](const Member& m) { return m.value == value; });
    return found == members.end() ? std::to_string(value) : std::string(found->name);
}

// The name must match exactly, including case, and digits are not taken as a number.
std::optional<std::int32_t> EnumerationType::ValueOf(std::string_view name) const {
    const auto found = std::find_if(members.begin(), members.end(), [&](const Member& m) { return m.name == name; });
    return found == members.end() ? std::nullopt : std::optional(found->value);
}

std::string Field::PropertyName() const {
    std::string property = name;
    // toupper is undefined for negative values, which a plain char may have, hence the cast.
    property[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(property[0])));
    return property;
}

// The result points into `fields`, so subtracting fields.data() gives the field's position, as the
// JSON reader does for its bits.
const Field* RecordType::Find(std::string_view name) const {
    const auto found =
        std::find_if(fields.begin(), fields.end(), [&](const Field& field) { return field.name == name; });
    return found == fields.end() ? nullptr : &*found;
}

void FailRequired(const Field& field) {
    throw Thrift::TProtocolException(Thrift::TProtocolException::INVALID_DATA,
                                     "required field " + field.PropertyName() + " not set");
}

// Bit n of `seen` stands for fields[n]: with seen = 5, positions 0 and 2 are there and a required
// field at 1 fails. Of several missing fields, the first in declaration order is reported.
void CheckRequired(const RecordType& type, std::uint64_t seen) {
    for (const std::uint8_t position : type.declared)
        if (type.fields[position].isRequired && !(seen >> position & 1))
            FailRequired(type.fields[position]);
}

void Read(const RecordType& type, void* record, Thrift::TProtocol& in) {
    RecordReader(in).Read(type, record);
}

void Write(const RecordType& type, const void* record, Thrift::TProtocol& out) {
    RecordWriter(out).Write(type, record);
}

namespace {

std::string DoubleToString(double value) {
    char text[32];
    // to_chars writes the shortest text that reads back as the same double, at most 24 characters,
    // and no final zero, so its end pointer sets the length.
    return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

std::string ValueToString(const ValueType& type, const void* value) {
    // The argument serves only to choose the type to read; its value is ignored.
    const auto as = [value]<class T>(T) { return *static_cast<const T*>(value); };
    switch (type.kind) {
    case Kind::Bool:
        return as(bool()) ? "True" : "False";
    case Kind::Byte:
        return std::to_string(as(std::int8_t()));
    case Kind::I16:
        return std::to_string(as(std::int16_t()));
    case Kind::I32:
        return std::to_string(as(std::int32_t()));
    case Kind::I64:
        return std::to_string(as(std::int64_t()));
    case Kind::Double:
        return DoubleToString(as(double()));
    case Kind::Enumeration: {
        std::int32_t number;
        std::memcpy(&number, value, sizeof number);
        return type.enumeration->NameOf(number);
    }
    case Kind::Text:
        return as(std::string());
    case Kind::Record:
        return ToString(*type.record, value);
    // Containers show just their kind, so nothing of their elements gets into the text.
    case Kind::List:
        return "List";
    case Kind::Set:
        return "Set";
    case Kind::Map:
        return "Map";
    }
    return {};
}

} // namespace

std::string ToString(const RecordType& type, const void* record) {
    std::string text = type.name + std::string("(");
    // With a leading separator the text begins like "Name(, Id: 5", without one like "Name(Id: 5".
    bool needsSeparator = type.hasLeadingSeparator;
    for (const std::uint8_t position : type.declared) {
        const Field& field = type.fields[position];
        const void* value = field.Get(record);
        if (field.secret == Secret::Omit || (!value && !field.isRequired))
            continue;
        text += (needsSeparator ? ", " : "") + field.PropertyName() + ": ";
        needsSeparator = true;
        // A masked field that is present stops after its name and colon. An absent required one
        // gets its absentText, masked or not.
        if (value && field.secret == Secret::No)
            text += ValueToString(*field.type, value);
        else if (!value)
            text += field.absentText;
    }
    return text + ")";
}

} // namespace VEXA
