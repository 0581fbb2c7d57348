#include "protocol/TZlibTransport.h"

#include <zlib.h>

#include <array>
#include <new>

namespace Thrift::Transport {

namespace {

constexpr int RawDeflate = -MAX_WBITS;
using Chunk = std::array<std::uint8_t, 8192>;

void CheckInit(int status) {
    if (status != Z_OK)
        throw std::bad_alloc();
}

} // namespace

class TZlibTransport::Inflater {
public:
    Inflater(TTransport& source, std::uint64_t mostInflated) : source(source), mostInflated(mostInflated) {
        CheckInit(inflateInit2(&stream, RawDeflate));
    }
    ~Inflater() { inflateEnd(&stream); }
    Inflater(const Inflater&) = delete;

    std::uint32_t Read(std::uint8_t* buffer, std::uint32_t length) {
        stream.next_out = buffer;
        stream.avail_out = length;
        while (stream.avail_out == length && length > 0 && !isAtEnd)
            Inflate();
        return length - stream.avail_out;
    }

private:
    void Inflate() {
        if (stream.avail_in == 0)
            Refill();
        const int status = inflate(&stream, Z_NO_FLUSH);
        isAtEnd = status == Z_STREAM_END;
        if (status != Z_OK && !isAtEnd)
            throw TTransportException(TTransportException::CORRUPTED_DATA, stream.msg ? stream.msg : "can't inflate");
        if (stream.total_out > mostInflated)
            throw TTransportException(TTransportException::CORRUPTED_DATA, "the data inflates to too much");
    }

    void Refill() {
        stream.next_in = input.data();
        stream.avail_in = source.read(input.data(), input.size());
        if (stream.avail_in == 0)
            throw TTransportException(TTransportException::END_OF_FILE, "the compressed data breaks off");
    }

    TTransport& source;
    std::uint64_t mostInflated;
    z_stream stream{};
    Chunk input;
    bool isAtEnd = false;
};

class TZlibTransport::Deflater {
public:
    explicit Deflater(TTransport& target) : target(target) {
        CheckInit(deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, RawDeflate, MAX_MEM_LEVEL - 1,
                               Z_DEFAULT_STRATEGY));
    }
    ~Deflater() { deflateEnd(&stream); }
    Deflater(const Deflater&) = delete;

    void Write(const std::uint8_t* bytes, std::uint32_t length) { Deflate(bytes, length, Z_NO_FLUSH); }
    void Finish() { Deflate(nullptr, 0, Z_FINISH); }

private:
    void Deflate(const std::uint8_t* bytes, std::uint32_t length, int flush) {
        stream.next_in = const_cast<std::uint8_t*>(bytes);
        stream.avail_in = length;
        do {
            Chunk output;
            stream.next_out = output.data();
            stream.avail_out = output.size();
            deflate(&stream, flush);
            target.write(output.data(), static_cast<std::uint32_t>(output.size() - stream.avail_out));
        } while (stream.avail_out == 0);
    }

    TTransport& target;
    z_stream stream{};
};

TZlibTransport::TZlibTransport(std::shared_ptr<TTransport> transport, std::uint64_t mostInflated)
    : transport(std::move(transport)), mostInflated(mostInflated) {}

TZlibTransport::~TZlibTransport() {
    try {
        CloseBuffers();
    } catch (const std::exception&) {
        // Whoever needs to know closes the transport.
    }
}

void TZlibTransport::InitBuffers() {
    inputBuffer.reset();
    outputBuffer.reset();
    isClosed = false;
}

void TZlibTransport::CloseBuffers() {
    isClosed = true;
    inputBuffer.reset();
    const std::unique_ptr<Deflater> output = std::move(outputBuffer);
    if (output)
        output->Finish();
}

void TZlibTransport::open() {
    transport->open();
    InitBuffers();
}

void TZlibTransport::close() {
    CloseBuffers();
    transport->close();
}

std::uint32_t TZlibTransport::read(std::uint8_t* buffer, std::uint32_t length) {
    if (isClosed)
        throw TTransportException(TTransportException::NOT_OPEN, "the compressed input is closed");
    if (!inputBuffer)
        inputBuffer = std::make_unique<Inflater>(*transport, mostInflated);
    return inputBuffer->Read(buffer, length);
}

void TZlibTransport::write(const std::uint8_t* bytes, std::uint32_t length) {
    if (isClosed)
        throw TTransportException(TTransportException::NOT_OPEN, "the compressed output is closed");
    if (!outputBuffer)
        outputBuffer = std::make_unique<Deflater>(*transport);
    outputBuffer->Write(bytes, length);
}

} // namespace Thrift::Transport
