/*
 * Moves bytes between the caller and the network's thread through two strings, `incoming` and
 * `outgoing`. After the lookup and the connect, Open starts a loop of waiting and reading, while
 * Write waits only as long as bytes are left over. One mutex guards all of this, in the caller's
 * methods as well as in the handlers. End is the one way into a final state, and pending handlers
 * keep the Connection alive until they have run.
 */
#include "runtime/device/TcpSocket.h"

#include "runtime/device/Network.h"

#include <boost/asio/ip/tcp.hpp>

#include <array>
#include <set>
#include <utility>

namespace Quarrow::Runtime {

using asio::ip::tcp;

namespace {

// Checked before each wait, so a read of up to 16 KiB may still go beyond it.
constexpr std::size_t mostWaitingBytes = 1 << 20;

} // namespace

/// Whoever calls its functions holds the mutex.
struct TcpSocket::Connection : std::enable_shared_from_this<Connection> {
    /// Calls the function on the network's thread, unless the connection is over by then.
    template <class Function>
    auto Later(Function function) {
        // This pointer keeps the connection alive even after its TcpSocket is gone.
        return [self = shared_from_this(), function](const auto&... results) {
            const std::lock_guard lock(mutex);
            if (!self->IsOver())
                function(results...);
        };
    }

    void Connect(const std::string& host, int port) {
        NetworkError isName;
        if (const auto address = asio::ip::make_address(host, isName); !isName)
            return Connect({address, std::uint16_t(port)});
        resolver.async_resolve(host, std::to_string(port),
                               Later([this](NetworkError failure, const tcp::resolver::results_type& found) {
                                   failure ? End(State::Unreachable, failure) : Connect(found.begin()->endpoint());
                               }));
    }

    void Connect(const tcp::endpoint& server) {
        socket.async_connect(server, Later([this](NetworkError failure) {
                                 if (!failure)
                                     Open();
                                 else if (failure == asio::error::connection_reset) // it stood for a moment
                                     ReadRest(State::ReadFailed, failure);
                                 else
                                     End(State::Unreachable, failure);
                             }));
    }

    void Open() {
        NetworkError hasEnded; // the first read tells of it too
        // Reads and writes run with the mutex held, so one that blocked would hold up every
        // connection.
        socket.non_blocking(true, hasEnded);
        socket.set_option(tcp::no_delay(true), hasEnded);
        localPort = socket.local_endpoint(hasEnded).port();
        state = State::Open;
        AwaitBytes();
        // Sends what was queued while connecting.
        Write();
    }

    void AwaitBytes() {
        // While this is set, nothing is read, and the system's full buffer makes the other side
        // slow down. Receive starts the waiting again.
        isHeldUp = incoming.size() >= mostWaitingBytes;
        if (!isHeldUp)
            socket.async_wait(tcp::socket::wait_read, Later([this](NetworkError) {
                                  const NetworkError failure = Read();
                                  // would_block means that there was nothing to read after all.
                                  if (!failure || failure == asio::error::would_block)
                                      AwaitBytes();
                                  else if (failure == asio::error::eof)
                                      End(State::Closed);
                                  else
                                      End(State::ReadFailed, failure);
                              }));
    }

    NetworkError Read() {
        std::array<char, 16 << 10> buffer;
        NetworkError failure;
        const std::size_t count = socket.read_some(asio::buffer(buffer), failure);
        incoming.append(buffer.data(), count);
        traffic.arrived += std::int64_t(count);
        return failure;
    }

    /// Ends with what the other side has still said.
    void ReadRest(State last, NetworkError why) {
        // After a failed connect, Open hasn't set this, and the loop could block with the mutex
        // held. The loop ignores mostWaitingBytes and stops at the first failure, would_block
        // included.
        socket.non_blocking(true);
        while (!Read())
            ;
        End(last, why);
    }

    void Write() {
        NetworkError failure;
        // The system may take only a part: of 100 bytes with room for 60, 40 stay and wait.
        outgoing.erase(0, socket.write_some(asio::buffer(outgoing), failure));
        if (failure && failure != asio::error::would_block)
            return ReadRest(State::WriteFailed, failure);
        // Keeps Send from starting a second wait.
        awaitsRoom = !outgoing.empty();
        if (awaitsRoom)
            socket.async_wait(tcp::socket::wait_write, Later([this](NetworkError) { Write(); }));
    }

    bool IsOver() const { return state != State::Connecting && state != State::Open; }

    void End(State last, NetworkError why = {}) {
        if (IsOver())
            return;
        state = last;
        error = why ? why.message() : "";
        // Cancelled handlers still run, but find that the connection is over and do nothing.
        resolver.cancel();
        // The text of `why` has been taken already, so close may store its own error there instead
        // of throwing.
        socket.close(why);
    }

    static inline std::mutex mutex; // for all connections
    static inline std::set<const Connection*> all;

    tcp::resolver resolver{Network::Get().context};
    tcp::socket socket{Network::Get().context};
    State state = State::Connecting;
    std::string error, outgoing, incoming;
    int localPort = 0;
    Traffic traffic;
    bool isHeldUp = false, awaitsRoom = false;
};

TcpSocket::TcpSocket(std::string host, int port) : connection(std::make_shared<Connection>()) {
    const std::lock_guard lock(Connection::mutex);
    Connection::all.insert(connection.get());
    // This can't happen in Connection's constructor, as shared_from_this works only once a
    // shared_ptr owns the object.
    connection->Connect(host, port);
}

TcpSocket::~TcpSocket() {
    const std::lock_guard lock(Connection::mutex);
    // `all` holds plain pointers, so this one must go while the object still exists.
    Connection::all.erase(connection.get());
    // Bytes that are still in `outgoing` are lost.
    connection->End(State::Closed);
}

void TcpSocket::Send(std::string_view bytes) {
    const std::lock_guard lock(Connection::mutex);
    if (connection->IsOver())
        return;
    connection->outgoing += bytes;
    connection->traffic.queued += std::int64_t(bytes.size());
    // Otherwise Open or the pending wait will write the bytes.
    if (connection->state == State::Open && !connection->awaitsRoom)
        connection->Write();
}

std::string TcpSocket::Receive() {
    const std::lock_guard lock(Connection::mutex);
    // Emptied before AwaitBytes, which would otherwise find it full and stay held up. This also
    // hands out the last bytes after the end.
    std::string bytes = std::exchange(connection->incoming, {});
    if (connection->isHeldUp && !connection->IsOver())
        connection->AwaitBytes();
    return bytes;
}

TcpSocket::State TcpSocket::GetState() const {
    const std::lock_guard lock(Connection::mutex);
    return connection->state;
}

std::string TcpSocket::Error() const {
    const std::lock_guard lock(Connection::mutex);
    return connection->error;
}

std::map<int, Traffic> TcpSocket::OpenConnections() {
    const std::lock_guard lock(Connection::mutex);
    std::map<int, Traffic> open;
    // Sockets that are still connecting or have ended are in `all` as well.
    for (const Connection* connection : Connection::all)
        if (connection->state == State::Open)
            open[connection->localPort] = connection->traffic;
    return open;
}

bool TcpSocket::IsAnyConnecting() {
    const std::lock_guard lock(Connection::mutex);
    return std::ranges::any_of(Connection::all,
                               [](auto* connection) { return connection->state == State::Connecting; });
}

} // namespace Quarrow::Runtime
