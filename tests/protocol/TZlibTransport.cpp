/*
 * Checks a transport that deflates what is written to it and inflates what is read from it, with a
 * memory buffer below. Deflate must close its transport before it takes the bytes, since the
 * stream is complete only then. Inflate reads in chunks until it gets 0, and lets the exception
 * for faulty input pass to the test.
 */
#include "protocol/TZlibTransport.h"

#include <gtest/gtest.h>
#include <thrift/transport/TBufferTransports.h>
#include <zlib.h>

namespace Thrift::Transport {
namespace {

const std::uint8_t* BytesOf(const std::string& text) {
    return reinterpret_cast<const std::uint8_t*>(text.data());
}

std::string Deflate(const std::string& text) {
    const auto buffer = std::make_shared<TMemoryBuffer>();
    TZlibTransport transport(buffer);
    transport.write(BytesOf(text), static_cast<std::uint32_t>(text.size()));
    transport.close();
    return buffer->getBufferAsString();
}

// The buffer reads the given bytes in place despite the const_cast. The second parameter limits
// how much text may come out.
std::string Inflate(const std::string& bytes, std::uint64_t most = TZlibTransport::MostInflated) {
    const auto buffer = std::make_shared<TMemoryBuffer>(const_cast<std::uint8_t*>(BytesOf(bytes)),
                                                        static_cast<std::uint32_t>(bytes.size()));
    TZlibTransport transport(buffer, most);
    std::string text;
    std::uint8_t chunk[1000];
    while (const std::uint32_t size = transport.read(chunk, sizeof chunk))
        text.append(chunk, chunk + size);
    return text;
}

// The same text on each call, so that results can be compared with a new one; its size takes
// hundreds of the 1000-byte reads in Inflate.
std::string Long() {
    std::string text;
    for (int i = 0; text.size() < 300'000; ++i)
        text += std::to_string(i * 7919);
    return text;
}

TEST(TZlibTransport, WritesRawDeflateStreams) {
    const std::string bytes = Deflate(Long());
    // Z_FINISH is to inflate everything in one call, so the output needs room for the whole text.
    // The spare byte is taken off before the comparison.
    std::string text(Long().size() + 1, '\0');
    z_stream stream{};
    stream.next_in = const_cast<std::uint8_t*>(BytesOf(bytes));
    stream.avail_in = static_cast<unsigned>(bytes.size());
    stream.next_out = reinterpret_cast<std::uint8_t*>(text.data());
    stream.avail_out = static_cast<unsigned>(text.size());
    // Negative window bits tell zlib to expect a raw stream, without header and checksum.
    ASSERT_EQ(inflateInit2(&stream, -15), Z_OK);
    EXPECT_EQ(inflate(&stream, Z_FINISH), Z_STREAM_END);
    EXPECT_EQ(stream.avail_in, 0u);
    inflateEnd(&stream);
    text.pop_back();
    EXPECT_EQ(text, Long());
}

TEST(TZlibTransport, ReadsWhatItWrote) {
    EXPECT_EQ(Inflate(Deflate(Long())), Long());
    // Bytes behind the end of the stream are not handed out as text.
    EXPECT_EQ(Inflate(Deflate("a") + "more"), "a");
}

TEST(TZlibTransport, CompletesTheStreamWhenItIsClosedOrDestroyed) {
    const auto buffer = std::make_shared<TMemoryBuffer>();
    {
        TZlibTransport transport(buffer);
        transport.write(BytesOf("abc"), 3);
        // Flushing passes nothing on; the bytes reach the buffer when the transport is destroyed
        // at the end of this block.
        transport.flush();
        EXPECT_EQ(buffer->available_read(), 0u);
    }
    EXPECT_EQ(Inflate(buffer->getBufferAsString()), "abc");

    TZlibTransport transport(buffer);
    transport.close();
    EXPECT_THROW(transport.write(BytesOf("abc"), 3), TTransportException);
    transport.open();
    transport.write(BytesOf("abc"), 3);
}

TEST(TZlibTransport, FailsInADirectionThatTheTransportBelowLacks) {
    std::uint8_t bytes[] = {1};
    TZlibTransport onlyReads(std::make_shared<TMemoryBuffer>(bytes, 1));
    // This write succeeds because the byte is held back; that the buffer can't be written shows at
    // close().
    onlyReads.write(bytes, 1);
    EXPECT_THROW(onlyReads.close(), TTransportException);
}

TEST(TZlibTransport, RefusesFaultyAndEndlessInput) {
    const std::string bytes = Deflate(Long());
    EXPECT_THROW(Inflate(""), TTransportException);
    EXPECT_THROW(Inflate(bytes.substr(0, bytes.size() - 1)), TTransportException);
    // The low three bits of 07 announce a last block of type 3, which deflate reserves, so the
    // stream fails at its first byte.
    EXPECT_THROW(Inflate("\x07" + bytes), TTransportException);
    // The limit is inclusive: a text of exactly that size passes, one byte more throws.
    EXPECT_EQ(Inflate(bytes, Long().size()), Long());
    EXPECT_THROW(Inflate(bytes, Long().size() - 1), TTransportException);
}

} // namespace
} // namespace Thrift::Transport
