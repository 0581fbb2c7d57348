#include "server/web/GuardedServer.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <iostream>
#include <ranges>

namespace Quarrow::Local {

namespace {

using std::chrono::steady_clock;

// Of the request line and all headers.
constexpr std::size_t mostHeadBytes = 32 << 10;
constexpr std::chrono::seconds longestHead(5);

/// Calls again when a signal has got in the way, such as the one that wakes a stopped process.
template <class Call>
ssize_t Uninterrupted(Call call) {
    ssize_t result;
    while ((result = call()) < 0 && errno == EINTR)
        ;
    return result;
}

/// A connection with one request. The socket's own timeouts hold.
class Connection : public httplib::Stream {
public:
    explicit Connection(int socket) : own(socket) {}

    /// The library looks for the end of each header and of each chunk's length, and would keep any amount until then.
    ssize_t read(char* bytes, std::size_t size) override {
        if (mostToRead == 0)
            return -1;
        if (rest.empty()) {
            if (steady_clock::now() > endOfHead)
                return -1;
            const ssize_t count = Uninterrupted([this] { return recv(own, buffer.data(), buffer.size(), 0); });
            if (count <= 0)
                return count;
            rest = {buffer.data(), std::size_t(count)};
        }
        const std::size_t count = rest.copy(bytes, std::min(size, mostToRead));
        rest.remove_prefix(count);
        mostToRead -= count;
        return ssize_t(count);
    }
    void EndHead(std::size_t mostBodyBytes) {
        mostToRead = mostBodyBytes;
        endOfHead = steady_clock::time_point::max();
    }
    ssize_t write(const char* bytes, std::size_t size) override {
        return Uninterrupted([&] { return send(own, bytes, size, MSG_NOSIGNAL); });
    }

    bool is_readable() const override { return true; }
    bool is_writable() const override { return true; }
    int socket() const override { return own; }
    void get_remote_ip_and_port(std::string&, int&) const override {} // no handler asks
    void get_local_ip_and_port(std::string&, int&) const override {}

private:
    const int own;
    std::array<char, 4096> buffer;
    std::string_view rest; // of what is in the buffer
    std::size_t mostToRead = mostHeadBytes;
    steady_clock::time_point endOfHead = steady_clock::now() + longestHead; // at the latest
};

} // namespace

bool GuardedServer::process_and_close_socket(int socket) {
    bool isAnswered = false;
    if (Admit(socket)) {
        try {
            isAnswered = Answer(socket);
        } catch (const std::exception& error) { // for want of memory
            std::cerr << "The server drops a connection: " << error.what() << "\n";
        }
        Dismiss(socket);
    }
    shutdown(socket, SHUT_RDWR);
    close(socket);
    return isAnswered;
}

bool GuardedServer::Answer(int socket) {
    Connection connection(socket);
    const auto afterHead = [&](httplib::Request& request) {
        connection.EndHead(2 * payload_max_length_); // Who sends a little too much still gets an answer.
        if (request.ranges.size() > 1)               // The library would give each of them its part even of a refusal.
            request.ranges.clear();
    };
    const auto process = [&](auto& server) {
        bool isLast = true;
        if constexpr (requires { server.process_request(connection, isLast, isLast, afterHead); })
            return server.process_request(connection, isLast, isLast, afterHead);
        else // Newer versions of the library take the addresses of both ends, for which no handler asks.
            return server.process_request(connection, "", 0, "", 0, isLast, isLast, afterHead);
    };
    return process(*this);
}

bool GuardedServer::Admit(int socket) {
    sockaddr_in client{};
    socklen_t size = sizeof client;
    getpeername(socket, reinterpret_cast<sockaddr*>(&client), &size);
    const in_addr_t address = client.sin_addr.s_addr;
    const std::lock_guard lock(mutex);
    if (isCut || std::size_t(std::ranges::count(clients | std::views::values, address)) >= mostConnections)
        return false;
    clients.emplace(socket, address);
    return true;
}

void GuardedServer::Dismiss(int socket) {
    const std::lock_guard lock(mutex);
    clients.erase(socket);
}

void GuardedServer::CutConnections() {
    const std::lock_guard lock(mutex);
    isCut = true;
    for (const int socket : clients | std::views::keys)
        shutdown(socket, SHUT_RDWR);
}

} // namespace Quarrow::Local
