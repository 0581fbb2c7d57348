/*
 * Drives an ENet host with a single peer, the server, from Poll. Poll checks whether the address
 * is known, connects to it, and lets Take turn what ENet reports into events. Until the connection
 * stands, messages collect in `waiting`, and Take sends them in order as soon as it does.
 */
#include "runtime/device/MessageSocket.h"

#include "runtime/device/Network.h"

#include <enet/enet.h>

#include <system_error>

namespace Quarrow::Runtime {

using Type = MessageSocket::Event::Type;

namespace {

constexpr std::size_t longestMessage = 65'535, mostUnread = 1 << 20, mostEventsAtOnce = 1000;

/// Sees every datagram first, and drops it by returning 1.
int DropStranger(ENetHost* host, ENetEvent*) {
    const ENetPeer& server = host->peers[0];
    const bool isStranger =
        host->receivedAddress.host != server.address.host || host->receivedAddress.port != server.address.port;
    if (isStranger)
        *static_cast<bool*>(server.data) = true;
    return isStranger;
}

} // namespace

struct MessageSocket::Parts {
    Parts(const std::string& name, int port, std::string key, std::chrono::milliseconds silence)
        : lookup(name, port, asio::ip::udp::v4()), longestSilence(std::uint32_t(silence.count())) {
        // As the first in the list, the key is also the first to be sent.
        waiting.push_back(std::move(key));
    }

    ~Parts() {
        if (server)
            enet_peer_disconnect_now(server, 0);
    }

    void Connect(const AddressLookup::Endpoint& address) {
        host.reset(enet_host_create(nullptr, 1, 1, 0, 0));
        // The host stays null, so the next Poll tries again.
        if (!host)
            return;
        host->maximumPacketSize = longestMessage;
        host->maximumWaitingData = mostUnread;
        // ENet wants the address in network byte order, with its first number first in memory, but
        // the port in the machine's own order.
        const ENetAddress place{htonl(address.address().to_v4().to_uint()), address.port()};
        server = enet_host_connect(host.get(), &place, 1, 0);
        // DropStranger writes through this pointer, so it is set before the first datagram can be
        // read.
        server->data = &hasMetStranger;
        // With the same minimum and maximum, the time alone decides when to give up, not the
        // number of retries.
        enet_peer_timeout(server, 0, longestSilence, longestSilence);
        host->intercept = DropStranger;
    }

    void Send(std::string_view message) {
        ENetPacket* packet = enet_packet_create(message.data(), message.size(), ENET_PACKET_FLAG_RELIABLE);
        // ENet owns the packet only if it could queue it.
        if (enet_peer_send(server, 0, packet) != 0)
            enet_packet_destroy(packet);
        enet_host_flush(host.get());
    }

    Event Take(const ENetEvent& event) {
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            isConnected = true;
            heard = enet_time_get();
            for (const std::string& message : waiting)
                Send(message);
            return {Type::Connected};
        }
        if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            const std::unique_ptr<ENetPacket, void (*)(ENetPacket*)> packet(event.packet, enet_packet_destroy);
            return {Type::Message, std::string(reinterpret_cast<const char*>(packet->data), packet->dataLength)};
        }
        // Unsigned subtraction stays right when the clock wraps. With a limit of 5000 and the
        // server last heard at 20000, an end at 25010 counts as a timeout, and one at 21000 as
        // closed by the server.
        const bool wasSilent = enet_time_get() - heard >= longestSilence;
        server = nullptr;
        return {Type::Disconnected, !isConnected ? "NeverConnected" : wasSilent ? "TimedOut" : "ClosedByServer"};
    }

    AddressLookup lookup;
    const std::uint32_t longestSilence; // in milliseconds
    std::unique_ptr<ENetHost, void (*)(ENetHost*)> host{nullptr, enet_host_destroy};
    ENetPeer* server = nullptr;       // null before the address is known, and after the end
    std::vector<std::string> waiting; // for the connection
    bool isConnected = false, hasMetStranger = false;
    std::uint32_t heard = 0, latency = 0;
};

MessageSocket::MessageSocket(const std::string& host, int port, std::string key,
                             std::chrono::milliseconds longestSilence)
    : parts(std::make_unique<Parts>(host, port, std::move(key), longestSilence)) {}

MessageSocket::~MessageSocket() = default;

void MessageSocket::Send(std::string_view message) {
    // isConnected stays true after the end, when `server` is null and the message is dropped.
    if (!parts->isConnected)
        parts->waiting.emplace_back(message);
    else if (parts->server)
        parts->Send(message);
}

std::vector<MessageSocket::Event> MessageSocket::Poll() {
    Parts& own = *parts;
    if (const auto address = own.lookup.Address(); address && !own.host)
        own.Connect(*address);
    std::vector<Event> events;
    int result = 0;
    ENetEvent event;
    // Take clears `server` at a disconnect, which ends the loop. Events beyond the limit stay for
    // the next Poll.
    while (own.server && events.size() < mostEventsAtOnce
           && (result = enet_host_service(own.host.get(), &event, 0)) > 0)
        events.push_back(own.Take(event));
    if (result < 0)
        events.push_back({Type::Error, "", std::generic_category().message(errno)});
    // However many datagrams of strangers came since the last Poll, they make one event.
    if (std::exchange(own.hasMetStranger, false))
        events.push_back({Type::Stranger, "Datagram"});
    if (own.server && own.isConnected) {
        own.heard = std::max(own.heard, own.server->lastReceiveTime); // which is 0 at first
        if (std::exchange(own.latency, own.server->roundTripTime) != own.latency)
            events.push_back({.type = Type::Latency, .latency = int(own.latency)});
    }
    return events;
}

} // namespace Quarrow::Runtime
