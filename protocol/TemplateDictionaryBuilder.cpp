#include "protocol/TemplateDictionaryBuilder.h"

#include "base/Exception.h"

#include <thrift/transport/TTransportUtils.h>

#include <stdexcept>

namespace VEXA {

TemplateDictionaryBuilder::TemplateDictionaryBuilder(Dictionary& dictionary)
    : TVirtualProtocol(std::make_shared<::Thrift::Transport::TNullTransport>()), dictionary(dictionary) {}

std::string TemplateDictionaryBuilder::strPath() const {
    std::string text;
    for (const std::string& name : path)
        text += (text.empty() ? "" : ".") + name;
    for (std::size_t i = text.find(".["); i != text.npos; i = text.find(".[", i))
        text.erase(i, 1);
    return text;
}

std::uint32_t TemplateDictionaryBuilder::writeStructBegin(const char* name) {
    if (name == std::string_view("LocalizedString"))
        return Open(Chunk::Label);
    return Open(name == std::string_view("Expression") ? Chunk::Ignored : Chunk::Plain);
}

std::uint32_t TemplateDictionaryBuilder::writeFieldBegin(const char* name, TType, std::int16_t) {
    Open(Chunk::Plain);
    if (chunks.back().kind == Chunk::Plain)
        path.push_back(name);
    return 0;
}

std::uint32_t TemplateDictionaryBuilder::writeMapBegin(TType key, TType, std::uint32_t) {
    using namespace ::Thrift::Protocol;
    if (key != T_STRING && key != T_I16 && key != T_I32 && key != T_I64)
        throw std::out_of_range("a template dictionary takes no maps with such keys");
    return Open(Chunk::Map);
}

std::uint32_t TemplateDictionaryBuilder::writeI64(std::int64_t value) {
    return TakeKey(std::to_string(value)) ? 0 : Add(static_cast<double>(value));
}

std::uint32_t TemplateDictionaryBuilder::writeString(const std::string& text) {
    if (TakeKey(text))
        return 0;
    if (chunks.empty() || chunks.back().kind != Chunk::Label)
        return Add(text);
    dictionary.insert_or_assign(strPath(), Config::LocalizedString(text));
    for (Chunk& chunk : chunks)
        if (chunk.kind == Chunk::Label)
            chunk.kind = Chunk::Ignored;
    return 0;
}

std::uint32_t TemplateDictionaryBuilder::writeBinary(const std::string&) {
    BeginValue();
    EndValue();
    return 0;
}

std::uint32_t TemplateDictionaryBuilder::Open(Chunk::Kind kind) {
    BeginValue();
    chunks.push_back({IsLeftOut() ? chunks.back().kind : kind, path.size()});
    return 0;
}

std::uint32_t TemplateDictionaryBuilder::Close() {
    if (chunks.empty())
        throw Quarrow::Exception("Chunk writer underflow");
    path.resize(chunks.back().pathLength);
    chunks.pop_back();
    EndValue();
    return 0;
}

std::uint32_t TemplateDictionaryBuilder::Add(Value value) {
    BeginValue();
    if (!IsLeftOut())
        dictionary.insert_or_assign(strPath(), std::move(value));
    EndValue();
    return 0;
}

/// Whatever stands in a label or in something ignored gives no entries.
bool TemplateDictionaryBuilder::IsLeftOut() const {
    return !chunks.empty() && (chunks.back().kind == Chunk::Label || chunks.back().kind == Chunk::Ignored);
}

/// The first of each two values in a map names the second.
bool TemplateDictionaryBuilder::TakeKey(const std::string& key) {
    if (chunks.empty() || chunks.back().kind != Chunk::Map || chunks.back().written % 2 == 1)
        return false;
    path.push_back("[" + key + "]");
    ++chunks.back().written;
    return true;
}

void TemplateDictionaryBuilder::BeginValue() {
    if (!chunks.empty() && chunks.back().kind == Chunk::List)
        path.push_back("[" + std::to_string(chunks.back().written) + "]");
}

void TemplateDictionaryBuilder::EndValue() {
    if (chunks.empty() || (chunks.back().kind != Chunk::List && chunks.back().kind != Chunk::Map))
        return;
    path.pop_back();
    ++chunks.back().written;
}

} // namespace VEXA
