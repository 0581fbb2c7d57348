// The connection of one client, as the game server keeps it. It puts frames together from the bytes that arrive, and
// holds what the client hasn't taken yet.
#pragma once

#include "base/Instant.h"
#include "base/Traffic.h"

#include <boost/asio/ip/tcp.hpp>

#include <functional>
#include <limits>
#include <string>

namespace Quarrow::Local {

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;

/// None of its functions waits. Those that return false say that the connection must be dropped, which resets it.
class Link {
public:
    using Socket = tcp::socket;
    /// Handles the body of a frame. False when it isn't what a client sends.
    using FrameHandler = std::function<bool(std::string_view body)>;

    Link(Socket socket, Ticks now);

    Socket& GetSocket() { return socket; }
    int RemotePort() const { return remotePort; }
    /// How much has been handled, and how much has been queued.
    const Traffic& GetTraffic() const { return traffic; }

    bool Read(Ticks now, const FrameHandler& handle);
    void Queue(std::string_view bytes, Ticks now);
    bool Write(Ticks now);
    bool HasToWrite() const { return !outgoing.empty(); }
    /// From now on, drops what the client sends, and waits until the client closes.
    void BeginToClose(Ticks now);
    bool IsClosing() const { return isClosing; }
    /// Tells the client of the end, if it has begun and everything before it is sent.
    void TellOfEnd();

    /// Whether the client has sent a whole message.
    bool HasSpoken() const { return hasSpoken; }
    /// Whether the client has been silent, or has taken nothing of what was sent, for too long.
    bool IsOverdue(Ticks now) const;
    void ForgetDelays(Ticks now) { heard = moved = now; }

    /// Break the connection after so many more bytes.
    void CutAfterReading(std::size_t bytes) { mostToRead = bytes; }
    void CutAfterWriting(std::size_t bytes) { mostToWrite = bytes; }

private:
    bool TakeFrames(Ticks now, const FrameHandler& handle);
    bool MaySpend(std::size_t cost, Ticks now);

    Socket socket;
    int remotePort = 0;
    std::string incoming, outgoing;
    Traffic traffic;
    Ticks heard, moved; // the last message, and the last time when nothing stood in the way of what is sent
    bool hasSpoken = false, isClosing = false;
    Ticks second;
    std::size_t spentInSecond = 0;
    std::size_t mostToRead = std::numeric_limits<std::size_t>::max(), mostToWrite = mostToRead;
};

} // namespace Quarrow::Local
