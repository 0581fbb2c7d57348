#include "protocol/TTinyProtocol.h"

#include "protocol/RecordIO.h"

#include <algorithm>
#include <limits>

namespace Thrift::Protocol {

// Far more than any record has. Without limits, a few bytes could ask for any amount of memory.
static constexpr std::uint32_t MostTexts = 1 << 20;
static constexpr std::int32_t MostElements = 1 << 26;
static constexpr std::uint32_t LongestPiece = 8192;

TTinyProtocol::TTinyProtocol(std::shared_ptr<TTransport> transport) : TVirtualProtocol(std::move(transport)) {
    container_limit_ = MostElements;
}

std::uint32_t TTinyProtocol::writeStructBegin(const char* name) {
    if (structDepth++ == 0) {
        stringDict.clear();
        realStream = std::make_shared<Transport::TMemoryBuffer>();
        realTrans = std::exchange(trans_, realStream.get());
    }
    return TCompactProtocol::writeStructBegin(name);
}

std::uint32_t TTinyProtocol::writeStructEnd() {
    std::uint32_t size = TCompactProtocol::writeStructEnd();
    if (--structDepth > 0)
        return size;
    trans_ = realTrans;
    size += writeVarint32(static_cast<std::uint32_t>(stringDict.size()));
    for (const auto& [text, index] : stringDict)
        size += writeBinary(text);
    std::uint8_t* record;
    std::uint32_t recordSize;
    realStream->getBuffer(&record, &recordSize);
    trans_->write(record, recordSize);
    return size + recordSize;
}

std::uint32_t TTinyProtocol::writeString(const std::string& text) {
    if (const std::uint32_t* index = stringDict.Find(text))
        return writeVarint32(*index);
    const auto index = static_cast<std::uint32_t>(stringDict.size());
    stringDict.insert_or_assign(text, index);
    return writeVarint32(index);
}

std::uint32_t TTinyProtocol::readStructBegin(std::string& name) {
    std::uint32_t size = 0;
    if (structDepth == 0) {
        stringArray.clear();
        std::uint32_t count;
        size = ReadUnsigned(count);
        if (count > MostTexts)
            throw TProtocolException(TProtocolException::SIZE_LIMIT);
        for (; count > 0; --count)
            size += readBinary(stringArray.emplace_back());
    }
    ++structDepth;
    return size + TCompactProtocol::readStructBegin(name);
}

std::uint32_t TTinyProtocol::readStructEnd() {
    --structDepth;
    return TCompactProtocol::readStructEnd();
}

std::uint32_t TTinyProtocol::readString(std::string& text) {
    std::uint32_t index;
    const std::uint32_t size = ReadUnsigned(index);
    if (index >= stringArray.size())
        throw TProtocolException(TProtocolException::INVALID_DATA,
                                 "text " + std::to_string(index) + " is beyond the table");
    text = stringArray[index];
    return size;
}

std::uint32_t TTinyProtocol::readBinary(std::string& bytes) {
    std::uint32_t length;
    const std::uint32_t size = ReadUnsigned(length);
    bytes.clear();
    while (bytes.size() < length) {
        const std::size_t have = bytes.size();
        const auto piece = std::min(length - static_cast<std::uint32_t>(have), LongestPiece);
        bytes.resize(have + piece);
        trans_->readAll(reinterpret_cast<std::uint8_t*>(bytes.data() + have), piece);
    }
    return size + length;
}

std::uint32_t TTinyProtocol::skip(TType type) {
    VEXA::RecordReader(*this).Skip(type);
    return 0;
}

/// Counts, indices and lengths are never negative for those who take them as signed numbers.
std::uint32_t TTinyProtocol::ReadUnsigned(std::uint32_t& value) {
    std::int64_t number;
    const std::uint32_t size = readVarint64(number);
    if (number < 0 || number > std::numeric_limits<std::int32_t>::max())
        throw TProtocolException(TProtocolException::SIZE_LIMIT);
    value = static_cast<std::uint32_t>(number);
    return size;
}

} // namespace Thrift::Protocol
