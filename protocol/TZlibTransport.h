// A transport that compresses everything written to it and decompresses everything read from it.
#pragma once

#include "protocol/Thrift.h"

#include <thrift/transport/TVirtualTransport.h>

#include <cstdint>
#include <memory>

namespace Thrift::Transport {

/// Both directions are raw deflate streams, without header and trailer. Each begins with its first use, so the
/// transport below may lack the other direction.
class TZlibTransport : public TVirtualTransport<TZlibTransport> {
public:
    /// Keeps a small input from filling the memory. Real ones stay far below.
    static constexpr std::uint64_t MostInflated = 64 << 20;

    explicit TZlibTransport(std::shared_ptr<TTransport> transport, std::uint64_t mostInflated = MostInflated);
    /// Finishes the output as CloseBuffers() does, but can't tell of a failure.
    ~TZlibTransport() override;

    const std::shared_ptr<TTransport>& UnderlyingTransport() const { return transport; }

    /// Makes fresh streams.
    void InitBuffers();
    /// Ends both streams. Only now is the output complete.
    void CloseBuffers();

    bool isOpen() const override { return transport->isOpen(); }
    void open() override;
    void close() override;

    /// Gives 0 at the end of the stream. Throws when the input is no such stream, breaks off or inflates to too much.
    std::uint32_t read(std::uint8_t* buffer, std::uint32_t length);
    void write(const std::uint8_t* bytes, std::uint32_t length);
    /// Forces nothing out of the compressor.
    void flush() override { transport->flush(); }

private:
    class Inflater;
    class Deflater;

    std::shared_ptr<TTransport> transport;
    std::uint64_t mostInflated;
    bool isClosed = false;
    std::unique_ptr<Inflater> inputBuffer;
    std::unique_ptr<Deflater> outputBuffer;
};

} // namespace Thrift::Transport
