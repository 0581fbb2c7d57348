/*
 * Fills the description of an ended link, from either a transport's reason or a server's error,
 * and puts the reason's name in place of empty details.
 */
#include "realtime/connection/DisconnectedInfo.h"

#include "base/Enumeration.h"

namespace Quarrow::Vexa {

DisconnectedInfo::DisconnectedInfo(DisconnectedReason reason, std::string details,
                                   LibraryDisconnectedReason libraryReason)
    : reason(reason), details(details.empty() ? NameOf(reason) : std::move(details)), libraryReason(libraryReason) {}

// A constructor that delegates can't initialise members itself, so the error is assigned in the
// body.
DisconnectedInfo::DisconnectedInfo(DisconnectedReason reason, std::string details,
                                   Protocol::RealTime::RealTimeErrorReason error)
    : DisconnectedInfo(reason, std::move(details), LibraryDisconnectedReason{}) {
    realTimeErrorReason = error;
}

} // namespace Quarrow::Vexa
