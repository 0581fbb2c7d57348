#include "realtime/connection/DisconnectedInfo.h"

#include <array>

namespace Quarrow::Vexa {

std::string_view NameOf(DisconnectedReason reason) {
    constexpr std::array<std::string_view, 8> names{"GameOverDisconnected",
                                                    "KeepaliveTimeout",
                                                    "ReconnectMissedGameCountdown",
                                                    "AbortExpiredGameCountdown",
                                                    "AbortReconnect",
                                                    "Library",
                                                    "RealTimeError",
                                                    "Debug"};
    return names.at(std::size_t(reason));
}

DisconnectedInfo::DisconnectedInfo(DisconnectedReason reason, std::string details,
                                   LibraryDisconnectedReason libraryReason)
    : reason(reason),
      details(details.empty() ? std::string(NameOf(reason)) : std::move(details)),
      libraryReason(libraryReason) {}

DisconnectedInfo::DisconnectedInfo(DisconnectedReason reason, std::string details,
                                   Protocol::RealTime::RealTimeErrorReason error)
    : DisconnectedInfo(reason, std::move(details), LibraryDisconnectedReason{}) {
    realTimeErrorReason = error;
}

} // namespace Quarrow::Vexa
