// The thread that reads and writes the sockets of all clients of the battles. It turns frames into messages and back,
// and trusts nobody: a client that sends anything else, that keeps silent, or that doesn't read, loses its connection.
#pragma once

#include "base/Instant.h"
#include "base/Traffic.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace Quarrow::Local {

class ILinkListener;

/// Any thread may call its methods, but the listener must not, nor may anybody who holds a lock that the listener
/// takes.
class GameServer {
public:
    /// Listens from now on, and throws when it can't. The address is in numbers; port 0 stands for any free one. The
    /// clock never goes back. The listener hears of the last links when the server ends.
    GameServer(const std::string& address, int port, std::function<Ticks()> elapsed, ILinkListener& listener);
    ~GameServer();

    int Port() const;
    /// Whether new clients can connect. The server keeps its port, and its links, even while they can't.
    void SetListening(bool listens);

    // For tests

    enum class Direction { FromClients, ToClients };
    /// Breaks all connections at once.
    void CutLinks();
    /// Breaks each of the present connections after so many more bytes in this direction.
    void CutLinksAfter(std::size_t bytes, Direction direction);
    /// While the links are muted, whatever clients send is dropped, nothing is sent, and no connection is closed.
    void SetMuted(bool isMuted);
    /// While everything is held up, nothing passes in either direction, and no client gets in. Nothing is lost either:
    /// it comes later, as after a time in which the network has lost every packet.
    void SetHeldUp(bool isHeldUp);
    /// Sends these bytes to all clients, as they are.
    void SendRaw(const std::string& bytes);

    /// Lets a test's clock stand still until nothing is on its way. Takes what all clients have counted, by their local
    /// ports, and tells whether each connection has the same traffic and the same end on both sides. If so, the
    /// listener's Tick runs, and the answer is true only if nothing comes of it. So a test asks again and again.
    ///
    /// From the first call on, Tick runs nowhere else. However far the clock leaps, the listener hears what the clients
    /// have sent by then before it finds out how late it is, so that nobody is late by chance.
    bool IsQuietWith(const std::map<int, Traffic>& clients);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace Quarrow::Local
