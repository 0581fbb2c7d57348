// The frames in which a client and a game server exchange messages over TCP: the length of the message in two bytes,
// the higher one first, and the message itself.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace VEXA {

inline constexpr std::size_t FrameHeaderSize = 2, LongestFramedMessage = 0xFFFF;

/// The message must not be longer than LongestFramedMessage.
inline std::string Framed(std::string_view message) {
    return std::string{char(message.size() >> 8), char(message.size())}.append(message);
}

/// The length of the message whose frame begins with these bytes. There must be a whole header.
inline std::size_t FramedSize(std::string_view frame) {
    return std::size_t(std::uint8_t(frame[0])) << 8 | std::uint8_t(frame[1]);
}

} // namespace VEXA
