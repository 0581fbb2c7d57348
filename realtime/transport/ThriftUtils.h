// Encodes what the client sends to a game server.
#pragma once

#include "protocol/Encodings.h"
#include "protocol/protocol_realtime.h"

namespace Quarrow::Vexa::ThriftUtils {

inline std::string EncodeBytes(const VEXA::Protocol::RealTime::ClientMessage& message) {
    return VEXA::Encode(VEXA::Encoding::Compact, message);
}

} // namespace Quarrow::Vexa::ThriftUtils
