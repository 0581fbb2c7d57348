// A connection to another machine that carries bytes in both directions. All waiting happens on a thread of its own, so
// no lookup of a name and no slow peer holds up a frame.
#pragma once

#include "base/Traffic.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// Any thread may use a socket, but all sockets must be gone before the program's static objects are.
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

    /// Begins to connect, and returns at once. Of the addresses that a name has, only the first is tried, and nothing
    /// but the other side or the network ends the attempt.
    TcpSocket(std::string host, int port);
    TcpSocket(const TcpSocket&) = delete;
    /// Closes the connection. Bytes that haven't left yet are lost.
    ~TcpSocket();

    /// Queues the bytes. This may be called before the connection stands.
    void Send(std::string_view bytes);
    /// The bytes that have arrived since the last call. Some may be left when the connection has ended, so ask for the
    /// state first: once that is final, one more call returns all the rest. While a megabyte is waiting here, the other
    /// side is held up.
    std::string Receive();
    State GetState() const;
    /// What has gone wrong, in the system's words, or empty.
    std::string Error() const;

    /// The traffic of all open connections, by the local port. A test compares it with what the server has counted.
    static std::map<int, Traffic> OpenConnections();
    /// Whether a socket still tries to connect.
    static bool IsAnyConnecting();

private:
    struct Connection;
    std::shared_ptr<Connection> connection;
};

} // namespace Quarrow::Runtime
