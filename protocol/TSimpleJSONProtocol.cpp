#include "protocol/TSimpleJSONProtocol.h"

#include <thrift/protocol/TBase64Utils.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Thrift::Protocol {

namespace {

bool NeedsEscape(char character) {
    return static_cast<unsigned char>(character) < 0x20 || character == '"' || character == '\\';
}

std::string EscapeOf(char character) {
    constexpr std::string_view characters = "\"\\\b\t\n\f\r", letters = "\"\\btnfr", digits = "0123456789abcdef";
    const std::size_t letter = characters.find(character);
    if (letter != characters.npos)
        return {'\\', letters[letter]};
    return std::string("\\u00") + digits[character / 16] + digits[character % 16];
}

/// Without padding.
std::string Base64Of(std::string_view bytes) {
    std::string text;
    for (; !bytes.empty(); bytes.remove_prefix(std::min<std::size_t>(3, bytes.size()))) {
        const std::string_view group = bytes.substr(0, 3);
        std::uint8_t letters[4];
        base64_encode(reinterpret_cast<const std::uint8_t*>(group.data()), static_cast<std::uint32_t>(group.size()),
                      letters);
        text.append(letters, letters + group.size() + 1);
    }
    return text;
}

} // namespace

std::string EscapeJson(std::string_view text) {
    std::string escaped;
    escaped.reserve(text.size());
    for (const char character : text)
        if (NeedsEscape(character))
            escaped += EscapeOf(character);
        else
            escaped += character;
    return escaped;
}

std::uint32_t TSimpleJSONProtocol::writeMessageBegin(const std::string& name, TMessageType type,
                                                     std::int32_t sequenceId) {
    constexpr int version = 1;
    Open("[", Context::List);
    writeI32(version);
    writeString(name);
    writeI32(type);
    return writeI32(sequenceId);
}

/// A time is a text in which its numbers follow each other.
std::uint32_t TSimpleJSONProtocol::writeStructBegin(const char* name) {
    return name == std::string_view("DateTimeUTC") ? Open("\"", Context::DateTimeUTC) : Open("{", Context::Pairs);
}

std::uint32_t TSimpleJSONProtocol::writeStructEnd() {
    if (contexts.back().kind != Context::DateTimeUTC)
        return Close("}");
    contexts.pop_back();
    Write("\"");
    return 0;
}

std::uint32_t TSimpleJSONProtocol::writeFieldBegin(const char* name, TType, std::int16_t) {
    return contexts.back().kind == Context::DateTimeUTC ? 0 : writeString(name);
}

/// A map is a list of one object.
std::uint32_t TSimpleJSONProtocol::writeMapBegin(TType, TType, std::uint32_t) {
    Open("[", Context::List);
    return Open("{", Context::Pairs);
}

std::uint32_t TSimpleJSONProtocol::writeMapEnd() {
    Close("}");
    return Close("]");
}

std::uint32_t TSimpleJSONProtocol::writeI64(std::int64_t value) {
    return WriteNumber(std::to_string(value));
}

std::uint32_t TSimpleJSONProtocol::writeDouble(double value) {
    constexpr int digits = 15;
    if (std::isnan(value))
        return WriteQuoted("NaN");
    if (std::isinf(value))
        return WriteQuoted(value > 0 ? "Infinity" : "-Infinity");
    char text[32];
    char* const end = std::to_chars(text, text + sizeof text, value, std::chars_format::general, digits).ptr;
    std::replace(text, end, 'e', 'E');
    return WriteNumber({text, end});
}

std::uint32_t TSimpleJSONProtocol::writeString(const std::string& text) {
    return WriteQuoted(EscapeJson(text));
}

std::uint32_t TSimpleJSONProtocol::writeBinary(const std::string& bytes) {
    return WriteQuoted(Base64Of(bytes));
}

std::uint32_t TSimpleJSONProtocol::Open(std::string_view bracket, Context::Kind kind) {
    WriteSeparator();
    Write(bracket);
    contexts.push_back({kind});
    return 0;
}

std::uint32_t TSimpleJSONProtocol::Close(std::string_view bracket) {
    contexts.pop_back();
    WriteNewLine();
    Write(bracket);
    return 0;
}

void TSimpleJSONProtocol::WriteSeparator() {
    static constexpr std::string_view inDateTime[] = {"", "/", "/", "  ", ":", ":", "  ("};
    const auto kind = contexts.back().kind;
    const std::size_t position = contexts.back().written++;
    if (kind == Context::Base)
        return;
    if (kind == Context::DateTimeUTC) {
        Write(position < std::size(inDateTime) ? inDateTime[position] : "");
    } else if (kind == Context::Pairs && position % 2 == 1) {
        Write(isPretty ? ": " : ":");
    } else {
        Write(position == 0 ? "" : ",");
        WriteNewLine();
    }
}

void TSimpleJSONProtocol::WriteNewLine() {
    if (isPretty)
        Write("\n" + std::string(contexts.size() - 1, '\t'));
}

/// Names and keys are texts, so a number among them stands between quotes.
std::uint32_t TSimpleJSONProtocol::WriteNumber(std::string_view number) {
    const Context& context = contexts.back();
    if (context.kind == Context::Pairs && context.written % 2 == 0)
        return WriteQuoted(number);
    WriteSeparator();
    Write(number);
    return 0;
}

std::uint32_t TSimpleJSONProtocol::WriteQuoted(std::string_view text) {
    WriteSeparator();
    Write("\"");
    Write(text);
    Write("\"");
    return 0;
}

void TSimpleJSONProtocol::Write(std::string_view text) {
    ptrans_->write(reinterpret_cast<const std::uint8_t*>(text.data()), static_cast<std::uint32_t>(text.size()));
}

} // namespace Thrift::Protocol
