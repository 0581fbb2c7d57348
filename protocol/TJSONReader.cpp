#include "protocol/TJSONReader.h"

#include "protocol/NumberIn.h"

#include <nlohmann/json.hpp>
#include <thrift/transport/TTransportUtils.h>

#include <algorithm>
#include <utility>

namespace Thrift::Protocol {

namespace {

constexpr std::string_view Space = " \t\r\n";

[[noreturn]] void Fail(const std::string& fault) {
    throw TProtocolException(TProtocolException::INVALID_DATA, fault);
}

/// The text between the quotes that it still has.
std::string Unescaped(std::string_view quoted) {
    const nlohmann::json text = nlohmann::json::parse(quoted, nullptr, false);
    if (!text.is_string())
        Fail("a text has faulty characters");
    return text;
}

} // namespace

TJSONReader::TJSONReader(std::string_view text)
    : TVirtualProtocol(std::make_shared<Transport::TNullTransport>()), text(text) {}

std::uint32_t TJSONReader::readStructBegin(std::string&) {
    TakeSeparator();
    opened.push_back({Opened::Record});
    return Take("{");
}

/// A field is "id": {"type": value}.
std::uint32_t TJSONReader::readFieldBegin(std::string&, TType& type, std::int16_t& id) {
    type = T_STOP;
    if (Next() == '}')
        return 0;
    if (opened.back().read++ > 0)
        Take(",");
    id = NumberAhead<std::int16_t>();
    Take(":{");
    type = ReadType();
    return Take(":");
}

/// A list is ["type", size, elements...].
std::uint32_t TJSONReader::readListBegin(TType& element, std::uint32_t& size) {
    TakeSeparator();
    Take("[");
    element = ReadType();
    Take(",");
    size = NumberAhead<std::uint32_t>();
    opened.push_back({Opened::List});
    return 0;
}

/// A map is ["type of the keys", "type of the values", size, {"key": value, ...}].
std::uint32_t TJSONReader::readMapBegin(TType& key, TType& value, std::uint32_t& size) {
    TakeSeparator();
    Take("[");
    key = ReadType();
    Take(",");
    value = ReadType();
    Take(",");
    size = NumberAhead<std::uint32_t>();
    opened.push_back({Opened::Map});
    return Take(",{");
}

std::uint32_t TJSONReader::readBool(bool& value) {
    std::int64_t number;
    ReadNumber(number);
    value = number != 0;
    return 0;
}

std::uint32_t TJSONReader::readByte(std::int8_t& value) {
    return ReadNumber(value);
}

std::uint32_t TJSONReader::readI16(std::int16_t& value) {
    return ReadNumber(value);
}

std::uint32_t TJSONReader::readI32(std::int32_t& value) {
    return ReadNumber(value);
}

std::uint32_t TJSONReader::readI64(std::int64_t& value) {
    return ReadNumber(value);
}

std::uint32_t TJSONReader::readDouble(double& value) {
    return ReadNumber(value);
}

std::uint32_t TJSONReader::readString(std::string& value) {
    TakeSeparator();
    value = StringAhead();
    return 0;
}

std::uint32_t TJSONReader::Take(std::string_view characters) {
    for (const char character : characters) {
        if (Next() != character)
            Fail(std::string("Unexpected character:") + Next());
        text.remove_prefix(1);
    }
    return 0;
}

std::uint32_t TJSONReader::Close(std::string_view characters) {
    opened.pop_back();
    return Take(characters);
}

/// What stands before a value. In a list that is always a comma, since its size comes first.
void TJSONReader::TakeSeparator() {
    if (opened.empty() || opened.back().kind == Opened::Record)
        return;
    const std::size_t position = opened.back().read++;
    if (opened.back().kind == Opened::List)
        Take(",");
    else if (position > 0)
        Take(position % 2 == 1 ? ":" : ",");
}

/// The next character that is no space.
char TJSONReader::Next() {
    text.remove_prefix(std::min(text.find_first_not_of(Space), text.size()));
    if (text.empty())
        Fail("the text breaks off");
    return text[0];
}

TType TJSONReader::ReadType() {
    static constexpr std::pair<std::string_view, TType> types[] = {
        {"tf", T_BOOL},    {"i8", T_BYTE},    {"i16", T_I16},  {"i32", T_I32}, {"i64", T_I64}, {"dbl", T_DOUBLE},
        {"str", T_STRING}, {"rec", T_STRUCT}, {"lst", T_LIST}, {"set", T_SET}, {"map", T_MAP}};
    const std::string name = StringAhead();
    for (const auto& [typeName, type] : types)
        if (name == typeName)
            return type;
    Fail("Unrecognized type");
}

template <class Number>
std::uint32_t TJSONReader::ReadNumber(Number& value) {
    TakeSeparator();
    value = NumberAhead<Number>();
    return 0;
}

/// Keys stand between quotes, as do numbers without digits.
template <class Number>
Number TJSONReader::NumberAhead() {
    std::string digits;
    if (Next() == '"') {
        digits = StringAhead();
    } else {
        digits = text.substr(0, text.find_first_of(",:]} \t\r\n"));
        text.remove_prefix(digits.size());
    }
    const std::optional<Number> number = VEXA::NumberIn<Number>(digits);
    if (!number)
        Fail("a number is none or too big");
    return *number;
}

std::string TJSONReader::StringAhead() {
    Take("\"");
    std::size_t end = text.find_first_of("\"\\");
    const bool hasEscapes = end != text.npos && text[end] == '\\';
    while (end != text.npos && text[end] == '\\')
        end = text.find_first_of("\"\\", end + 2);
    if (end == text.npos)
        Fail("the text breaks off");
    const std::string_view content = text.substr(0, end);
    text.remove_prefix(end + 1);
    return hasEscapes ? Unescaped({content.data() - 1, end + 2}) : std::string(content);
}

} // namespace Thrift::Protocol
