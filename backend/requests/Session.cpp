/*
 * Builds sessions and turns their expiry into a time that can be shown in the log.
 */
#include "backend/requests/Session.h"

#include "app/Names.h"
#include "runtime/core/Log.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

Session::Session(std::string sessionToken, std::string gamerId, double expires)
    : sessionToken(std::move(sessionToken)), gamerId(std::move(gamerId)), expires(expires) {}

Session::Session(std::string sessionId, std::string userId, std::string gameStateId)
    : sessionId(std::move(sessionId)), userId(std::move(userId)), gameStateId(std::move(gameStateId)) {
    Log::Warning("QWSession(authType, sessionId, userId, gameStateId) is deprecated!!");
}

// The limits are compared as floating-point times, before rounding to whole milliseconds, so a
// huge value can't overflow the integer conversion. 1500.6 becomes 1501 ms after the epoch. NaN
// fails both comparisons and gives MinInstant.
Instant Session::FromUnixTimeMilliseconds(double milliseconds) {
    const std::chrono::sys_time<std::chrono::duration<double, std::milli>> time{
        std::chrono::duration<double, std::milli>(milliseconds)};
    if (time >= MaxInstant)
        return MaxInstant;
    return time > MinInstant ? Instant(std::chrono::round<std::chrono::milliseconds>(time)) : MinInstant;
}

std::string Session::ToString() const {
    return Format("[QWSession: gamerId={0}, expires={1:0} ({2:O})]", gamerId, expires,
                  FromUnixTimeMilliseconds(expires));
}

} // namespace Quarrow::Vexa
