// The frames that carry messages over TCP: the length of the message in two bytes, the higher one first, and the
// message itself.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Quarrow::Vexa::TCPUtils {

inline constexpr std::size_t HeaderSize = 2, LongestMessage = 0xFFFF;

/// The length of the message whose frame begins with these bytes. There must be a whole header.
std::size_t DecodeFrameSize(std::string_view frame);
/// Returns the frame of a message. Throws when the message is longer than LongestMessage.
std::string WrapMessage(std::string_view message);

} // namespace Quarrow::Vexa::TCPUtils
