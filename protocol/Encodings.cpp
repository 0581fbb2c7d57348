/*
 * Turns a list of records into one body and back by putting a protocol over memory and handing it
 * to RecordWriter or RecordReader. Encode and Decode pick matching layers for an Encoding: Compact
 * works on plain memory, Tiny passes through a buffer and a zlib transport, and any other value is
 * treated as JSON.
 */
#include "protocol/Encodings.h"

#include "protocol/CompactMemory.h"
#include "protocol/RecordIO.h"
#include "protocol/TJSONReader.h"
#include "protocol/TSimpleJSONProtocol.h"
#include "protocol/TTinyProtocol.h"
#include "protocol/TZlibTransport.h"

#include <thrift/protocol/TJSONProtocol.h>

namespace VEXA {

namespace {

using namespace ::Thrift::Transport;

constexpr std::uint32_t BufferSize = 8192;

// Adds neither a count nor a separator between records, so the reader must ask for the same types
// in the same order.
void WriteAll(auto&& out, std::initializer_list<RecordToWrite> records) {
    for (const auto& [type, record] : records)
        RecordWriter(out).Write(type, record);
}

void ReadAll(auto&& in, std::initializer_list<RecordToRead> records) {
    for (const auto& [type, record] : records)
        RecordReader(in).Read(type, record);
}

std::shared_ptr<TMemoryBuffer> BufferOver(std::string_view bytes) {
    // Checked before the size is narrowed to 32 bits below. This bound applies to the bytes as
    // they arrive, whatever mostInflated the caller of Decode has chosen.
    if (bytes.size() > TZlibTransport::MostInflated)
        throw Thrift::TProtocolException(Thrift::TProtocolException::SIZE_LIMIT);
    // The buffer only looks at the bytes, but takes no const.
    auto* const first = reinterpret_cast<std::uint8_t*>(const_cast<char*>(bytes.data()));
    return std::make_shared<TMemoryBuffer>(first, static_cast<std::uint32_t>(bytes.size()));
}

} // namespace

std::string Encode(Encoding encoding, std::initializer_list<RecordToWrite> records) {
    if (encoding == Encoding::Compact) {
        CompactOutput out;
        WriteAll(out, records);
        return out.Bytes();
    }
    const auto body = std::make_shared<TMemoryBuffer>();
    if (encoding == Encoding::Tiny) {
        const auto compressed = std::make_shared<TZlibTransport>(body);
        const auto buffer = std::make_shared<TBufferedTransport>(compressed, BufferSize);
        WriteAll(Thrift::TTinyProtocol(buffer), records);
        // Closing flushes the buffer into the compressor and closes that too, so it must come
        // before the body is read. Otherwise a record of 100 bytes could still sit in the buffer
        // of 8192.
        buffer->close();
    } else {
        WriteAll(Thrift::TJSONProtocol(body), records);
    }
    return body->getBufferAsString();
}

void Decode(Encoding encoding, std::string_view bytes, std::initializer_list<RecordToRead> records) {
    // The limit matters only for Tiny, because the other two encodings don't inflate anything.
    Decode(encoding, bytes, records, TZlibTransport::MostInflated);
}

void Decode(Encoding encoding, std::string_view bytes, std::initializer_list<RecordToRead> records,
            std::uint64_t mostInflated) {
    if (encoding == Encoding::Compact) {
        ReadAll(CompactInput(bytes), records);
    } else if (encoding == Encoding::Tiny) {
        const auto inflated = std::make_shared<TZlibTransport>(BufferOver(bytes), mostInflated);
        ReadAll(Thrift::TTinyProtocol(std::make_shared<TBufferedTransport>(inflated, BufferSize)), records);
    } else {
        ReadAll(Thrift::TJSONReader(bytes), records);
    }
}

std::string ToFieldNameJson(const RecordType& type, const void* record, FieldNameForm form, bool withSecrets) {
    const auto text = std::make_shared<TMemoryBuffer>();
    const auto write = [&](Thrift::TSimpleJSONProtocol&& out) { RecordWriter(out, withSecrets).Write(type, record); };
    if (form == FieldNameForm::Pretty)
        write(Thrift::TSimpleJSONProtocol(text));
    else
        write(Thrift::TSimpleJSONCompactProtocol(text));
    return text->getBufferAsString();
}

} // namespace VEXA
