/*
 * Lets FFmpeg read a file that lies in memory, and hands out the packets of its best stream of one
 * kind. The constructor opens the file, picks the stream and then surveys it: one pass over all
 * its packets finds the length and the times of key packets, and checks the bounds. After that the
 * reader is back at the beginning. FFmpeg gets its bytes through OnRead and OnSeek, which share
 * one position in the file.
 */
#include "runtime/video/codecs/PacketReader.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

/// Chosen by the file's first bytes, so that no other kind of file is even tried.
const AVInputFormat* FormatOf(const std::string& file) {
    if (file.starts_with("\x1A\x45\xDF\xA3"))
        return av_find_input_format("matroska");
    // In an MP4 file the four bytes before this name hold the length of the first box.
    if (file.size() > 8 && file.compare(4, 4, "ftyp") == 0)
        return av_find_input_format("mov");
    throw Exception("The file is neither MP4 nor WebM");
}

/// A file may name others, as parts of itself.
int RefuseToOpen(AVFormatContext*, AVIOContext**, const char*, int, AVDictionary**) {
    return AVERROR(EPERM);
}

} // namespace

void PacketReader::Closer::operator()(AVIOContext* input) const {
    // FFmpeg may have replaced the buffer that Open allocated, so the one to free is the one found
    // here.
    av_freep(&input->buffer);
    avio_context_free(&input);
}

PacketReader::PacketReader(std::shared_ptr<const std::string> bytes, AVMediaType kind) : file(std::move(bytes)) {
    Open();
    const int index = av_find_best_stream(format.get(), kind, -1, -1, nullptr, 0);
    if (index < 0)
        return;
    stream = format->streams[index];
    // The demuxer can then drop the packets of other streams early. Read still checks the index of
    // each packet.
    for (unsigned other = 0; other < format->nb_streams; ++other)
        format->streams[other]->discard = int(other) == index ? AVDISCARD_DEFAULT : AVDISCARD_ALL;
    Survey();
}

void PacketReader::Open() {
    constexpr int bufferBytes = 32 << 10;
    const AVInputFormat* const kind = FormatOf(*file);
    auto* const buffer = static_cast<std::uint8_t*>(av_malloc(bufferBytes));
    // The callbacks keep this address, so a reader must not be moved once it is open.
    input.reset(avio_alloc_context(buffer, bufferBytes, 0, this, OnRead, nullptr, OnSeek));

    AVFormatContext* opened = avformat_alloc_context();
    opened->pb = input.get();
    opened->io_open = RefuseToOpen;
    opened->max_streams = mostStreams;
    opened->flags |= AVFMT_FLAG_DISCARD_CORRUPT;
    if (avformat_open_input(&opened, nullptr, kind, nullptr) < 0) // frees the context if it fails
        throw Exception("The file is damaged");
    // The format reads through the input until it is closed. It is declared after the input, and
    // so destroyed before it.
    format.reset(opened);
}

void PacketReader::Survey() {
    const std::unique_ptr<AVPacket, void (*)(AVPacket*)> packet(av_packet_alloc(),
                                                                [](AVPacket* owned) { av_packet_free(&owned); });
    std::size_t bytes = 0;
    for (int count = 0; Read(*packet); ++count) {
        bytes += std::size_t(packet->size);
        // The index of a file can name the same bytes many times over, so the sum of the packets
        // is held against the size of the whole file.
        if (count == mostPackets || bytes > file->size())
            throw Exception("The file has more packets than it has room for");
        if (packet->pts == AV_NOPTS_VALUE)
            continue;
        // Packets come in the order of decoding, so the last one read needn't be the one that ends
        // last.
        lengthMs = std::max(lengthMs, ToMs(packet->pts) + ToMs(packet->duration));
        if (packet->flags & AV_PKT_FLAG_KEY)
            keyTimes.push_back(ToMs(packet->pts));
    }
    // Put this way round, the test refuses a length that is not a number, too.
    if (!(lengthMs > 0 && lengthMs <= longestMs))
        throw Exception("The file has no sensible length");
    // CanJumpBetween searches this list by halves.
    std::ranges::sort(keyTimes);
    JumpTo(0);
}

bool PacketReader::Read(AVPacket& packet) {
    do {
        av_packet_unref(&packet);
        if (av_read_frame(format.get(), &packet) < 0)
            return false;
    } while (packet.stream_index != stream->index);
    return true;
}

void PacketReader::JumpTo(double ms) {
    // From milliseconds to the stream's own unit: with a time base of 1/90000, 1500 ms become
    // 135000.
    const auto time = std::int64_t(ms / 1000 / av_q2d(stream->time_base));
    if (av_seek_frame(format.get(), stream->index, time, AVSEEK_FLAG_BACKWARD) < 0)
        av_seek_frame(format.get(), stream->index, time, 0); // nothing lies before the first packet
}

bool PacketReader::CanJumpBetween(double firstMs, double secondMs) const {
    // With key packets at 0, 2000 and 4000 ms, there is a jump between 0 and 2500, but none
    // between 2000 and 3900, because the one at 2000 has already been reached.
    const auto next = std::ranges::upper_bound(keyTimes, firstMs);
    return next != keyTimes.end() && *next <= secondMs;
}

int PacketReader::OnRead(void* reader, std::uint8_t* buffer, int size) {
    PacketReader& self = *static_cast<PacketReader*>(reader);
    const std::size_t count = std::min(std::size_t(size), self.file->size() - self.position);
    std::copy_n(self.file->data() + self.position, count, buffer);
    self.position += count;
    return count > 0 ? int(count) : AVERROR_EOF;
}

std::int64_t PacketReader::OnSeek(void* reader, std::int64_t offset, int whence) {
    PacketReader& self = *static_cast<PacketReader*>(reader);
    const auto size = std::int64_t(self.file->size());
    // This asks for the size only, and must leave the position alone.
    if (whence & AVSEEK_SIZE)
        return size;
    if (whence == SEEK_CUR)
        offset += std::int64_t(self.position);
    else if (whence == SEEK_END)
        offset += size;
    // The very end is allowed, and OnRead then reports the end of the file. Beyond it, the
    // subtraction there would wrap around.
    if (offset < 0 || offset > size)
        return AVERROR(EINVAL);
    self.position = std::size_t(offset);
    return offset;
}

} // namespace Quarrow::Runtime
