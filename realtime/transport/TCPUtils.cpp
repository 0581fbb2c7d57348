#include "realtime/transport/TCPUtils.h"

#include "app/core/VexaException.h"

namespace Quarrow::Vexa {

std::size_t TCPUtils::DecodeFrameSize(std::string_view frame) {
    return std::size_t(static_cast<unsigned char>(frame[0])) << 8 | static_cast<unsigned char>(frame[1]);
}

std::string TCPUtils::WrapMessage(std::string_view message) {
    if (message.size() > LongestMessage)
        throw VexaException("A message of " + std::to_string(message.size()) + " bytes is too long for a frame");
    return std::string{char(message.size() >> 8), char(message.size())}.append(message);
}

} // namespace Quarrow::Vexa
