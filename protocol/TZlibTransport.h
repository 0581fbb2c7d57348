// A transport that compresses everything written to it and decompresses everything read from it.
#pragma once

#include "protocol/Thrift.h"

#include <thrift/transport/TVirtualTransport.h>

#include <cstdint>
#include <memory>

namespace Thrift::Transport {

/// Both directions are raw deflate streams, without header and trailer. Each begins at its first use, so the transport
/// below may support only one direction.
class TZlibTransport : public TVirtualTransport<TZlibTransport> {
public:
    /// The most bytes that an input may inflate to, so that a small one can't fill the memory. Real ones stay far
    /// below.
    static constexpr std::uint64_t MostInflated = 64 << 20;

    explicit TZlibTransport(std::shared_ptr<TTransport> transport, std::uint64_t mostInflated = MostInflated);
    /// Finishes the output as CloseBuffers() does, but can't report a failure.
    ~TZlibTransport() override;

    const std::shared_ptr<TTransport>& UnderlyingTransport() const { return transport; }

    /// Starts new streams in both directions.
    void InitBuffers();
    /// Ends both streams. The output is complete only after this.
    void CloseBuffers();

    bool isOpen() const override { return transport->isOpen(); }
    void open() override;
    void close() override;

    /// Returns 0 at the end of the stream. Throws when the input isn't a deflate stream, breaks off or inflates to too
    /// much.
    std::uint32_t read(std::uint8_t* buffer, std::uint32_t length);
    void write(const std::uint8_t* bytes, std::uint32_t length);
    /// Flushes only the transport below, not the compressor.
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
