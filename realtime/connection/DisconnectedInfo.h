// Why the link to a game server has ended for good.
#pragma once

#include "protocol/protocol_realtime.h"
#include "realtime/transport/IConnectionLibrary.h"

namespace Quarrow::Vexa {

enum class DisconnectedReason {
    /// Nobody raises it any more, since a link is restored until it has brought the result. The others keep their
    /// numbers.
    GameOverDisconnected,
    /// The server was silent for too long.
    KeepaliveTimeout,
    /// The game began while the player was away.
    ReconnectMissedGameCountdown,
    /// The app came back to the foreground only after the start of the game.
    AbortExpiredGameCountdown,
    /// The time for new attempts is over.
    AbortReconnect,
    /// The transport has failed.
    Library,
    /// The server has sent an error.
    RealTimeError,
    Debug
};

struct DisconnectedInfo {
    DisconnectedInfo(DisconnectedReason reason, std::string details, LibraryDisconnectedReason libraryReason);
    DisconnectedInfo(DisconnectedReason reason, std::string details, Protocol::RealTime::RealTimeErrorReason error);
    explicit DisconnectedInfo(DisconnectedReason reason) : DisconnectedInfo(reason, "", LibraryDisconnectedReason{}) {}

    DisconnectedReason reason;
    std::string details; // the reason's name when nothing else is known
    LibraryDisconnectedReason libraryReason{};
    Protocol::RealTime::RealTimeErrorReason realTimeErrorReason{};
};

} // namespace Quarrow::Vexa
