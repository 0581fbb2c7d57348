// Reads and writes the frames that carry messages over TCP.
#pragma once

#include "protocol/Frame.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace Quarrow::Runtime {
class TcpSocket;
}

namespace Quarrow::Vexa::TCPUtils {

inline constexpr std::size_t HeaderSize = VEXA::FrameHeaderSize, LongestMessage = VEXA::LongestFramedMessage;
/// Whether the sizes of all frames are logged, which only a developer sets.
inline bool logwrite = false, logread = false;

// These take bytes from the front of those that have arrived. While there are too few, they take none and return none.

/// Takes a frame, and returns its message. Throws when that is longer than `bufferSize`, even if it hasn't arrived yet.
std::optional<std::string_view> Read(std::string_view& stream, std::size_t bufferSize);
std::optional<std::string_view> ReadAll(std::string_view& stream, std::size_t count);

/// The length of the message whose frame begins with these bytes. There must be a whole header.
std::size_t DecodeFrameSize(std::string_view frame);
/// Returns the frame of a message. Throws when the message is longer than LongestMessage.
std::string WrapMessage(std::string_view message);
void Write(std::string_view message, Runtime::TcpSocket& stream);

/// A text by which the log tells messages apart.
std::string GetMD5(std::string_view data);

} // namespace Quarrow::Vexa::TCPUtils
