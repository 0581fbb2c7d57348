// Exchanges datagrams with one other machine. They may get lost, come twice or in another order.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

/// Only one thread may use a socket. None of its methods waits.
class UdpSocket {
public:
    UdpSocket(const std::string& host, int port);
    ~UdpSocket();

    /// What is sent before the host's address is known goes out with the next call.
    void Send(std::string_view datagram);
    /// The datagrams that have arrived since the last call. After an error, there are no more.
    std::vector<std::string> Receive();

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace Quarrow::Runtime
