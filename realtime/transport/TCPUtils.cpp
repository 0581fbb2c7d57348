/*
 * Puts messages into frames, a header with the size and then the body, and takes them out of a
 * stream of bytes again. Reading returns views into the caller's bytes, so these must stay
 * unchanged while a view is in use. Both directions throw on a size beyond their limit.
 */
#include "realtime/transport/TCPUtils.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "base/Base64.h"
#include "runtime/device/Codes.h"
#include "runtime/device/TcpSocket.h"

namespace Quarrow::Vexa {

std::optional<std::string_view> TCPUtils::Read(std::string_view& stream, std::size_t bufferSize) {
    // Works on a copy, so that an unfinished message leaves the stream at its header. If 6 of 10
    // announced bytes are there, the next call starts over from the same place.
    std::string_view rest = stream;
    const auto header = ReadAll(rest, HeaderSize);
    if (!header)
        return std::nullopt;
    const std::size_t size = DecodeFrameSize(*header);
    // Checked before the body is complete, or the caller would go on collecting bytes for a
    // message that can't be accepted.
    if (size > bufferSize)
        throw VexaException("A message of " + std::to_string(size) + " bytes is too long");
    if (logread)
        L::Group("TCPLibrary", Format("Reads {0} of {1} bytes", std::min(size, rest.size()), size));
    const auto message = ReadAll(rest, size);
    // An empty body counts as a message too: it yields an empty view, while nullopt means that
    // more bytes are needed.
    if (message)
        stream = rest;
    return message;
}

std::optional<std::string_view> TCPUtils::ReadAll(std::string_view& stream, std::size_t count) {
    // Takes all the bytes asked for or none, and moves the stream only if it succeeds.
    if (stream.size() < count)
        return std::nullopt;
    const std::string_view taken = stream.substr(0, count);
    stream.remove_prefix(count);
    return taken;
}

std::size_t TCPUtils::DecodeFrameSize(std::string_view frame) {
    return VEXA::FramedSize(frame);
}

std::string TCPUtils::WrapMessage(std::string_view message) {
    if (message.size() > LongestMessage)
        throw VexaException("A message of " + std::to_string(message.size()) + " bytes is too long for a frame");
    return VEXA::Framed(message);
}

void TCPUtils::Write(std::string_view message, TcpSocket& stream) {
    // Throws before anything reaches the socket, so a message that is too long leaves no partial
    // frame.
    const std::string frame = WrapMessage(message);
    if (logwrite)
        L::Group("TCPLibrary", Format("Writes a message of {0} bytes in {1}", message.size(), frame.size()));
    stream.Send(frame);
}

std::string TCPUtils::GetMD5(std::string_view data) {
    return ToBase64(Md5(data));
}

} // namespace Quarrow::Vexa
