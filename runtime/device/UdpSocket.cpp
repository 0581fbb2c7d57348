/*
 * Sends and receives datagrams without blocking, over a socket that opens once the host's address
 * is known. Send and Receive both go through IsReady, which asks the lookup, opens the socket on
 * the first success and sends what was queued.
 */
#include "runtime/device/UdpSocket.h"

#include "runtime/device/Network.h"

namespace Quarrow::Runtime {

namespace {

constexpr std::size_t longestDatagram = 65'535, mostAtOnce = 1000;

} // namespace

struct UdpSocket::Parts {
    Parts(const std::string& host, int port) : lookup(host, port) {}

    bool IsReady() {
        if (socket.is_open())
            return true;
        // Until there is an address, each call asks again.
        const auto address = lookup.Address();
        if (!address)
            return false;
        NetworkError failure; // then the first datagram can't be received
        // Connecting also opens the socket, so this part runs only once.
        socket.connect(*address, failure);
        socket.non_blocking(true, failure);
        for (const std::string& datagram : std::exchange(waiting, {}))
            socket.send(asio::buffer(datagram), 0, failure);
        return true;
    }

    AddressLookup lookup;
    asio::ip::udp::socket socket{Network::Get().context};
    std::vector<std::string> waiting; // for the address
    bool hasFailed = false;
};

UdpSocket::UdpSocket(const std::string& host, int port) : parts(std::make_unique<Parts>(host, port)) {}

UdpSocket::~UdpSocket() = default;

void UdpSocket::Send(std::string_view datagram) {
    NetworkError isLost; // as any datagram may be
    if (parts->IsReady())
        parts->socket.send(asio::buffer(datagram), 0, isLost);
    else
        parts->waiting.emplace_back(datagram);
}

std::vector<std::string> UdpSocket::Receive() {
    std::vector<std::string> datagrams;
    if (!parts->IsReady() || parts->hasFailed)
        return datagrams;
    std::string datagram(longestDatagram, '\0');
    NetworkError failure;
    // The limit lets a call end even if datagrams keep arriving.
    while (datagrams.size() < mostAtOnce) {
        const std::size_t size = parts->socket.receive(asio::buffer(datagram), 0, failure);
        if (failure)
            break;
        datagrams.push_back(datagram.substr(0, size));
    }
    // An empty queue reports would_block, which is no failure. What came before a real error is
    // still returned.
    parts->hasFailed = failure && failure != asio::error::would_block;
    return datagrams;
}

} // namespace Quarrow::Runtime
