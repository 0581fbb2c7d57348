// A connection to another machine that carries bytes in both directions. All waiting happens on a thread of its own, so
// no lookup of a name and no slow peer holds up a frame.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace Quarrow::Runtime {

class TcpSocket {
public:
    enum class State {
        Connecting,
        Open,
        /// No connection came about.
        Unreachable,
        /// The other side has closed the connection.
        Closed,
        ReadFailed,
        WriteFailed
    };

    /// Begins to connect, and returns at once.
    TcpSocket(std::string host, int port);
    /// Closes the connection. Bytes that haven't left yet are lost.
    ~TcpSocket();

    /// Queues the bytes. This may be called before the connection stands.
    void Send(std::string bytes);
    /// The bytes that have arrived since the last call. There may be some even when the connection has ended.
    std::string Receive();
    State GetState() const;
    /// What has gone wrong, in the system's words, or empty.
    std::string Error() const;

    /// How many bytes a connection has taken to send, and how many have arrived.
    struct Traffic {
        std::int64_t queued = 0, arrived = 0;
        bool operator==(const Traffic&) const = default;
    };
    /// The traffic of all open connections, by the local port. A test compares it with what the server has counted.
    static std::map<int, Traffic> OpenConnections();
    /// Whether a socket still tries to connect.
    static bool IsAnyConnecting();

private:
    struct Connection;
    std::shared_ptr<Connection> connection;
};

} // namespace Quarrow::Runtime
