// A connection to a server that carries whole messages over UDP. Each of them arrives once, and in order.
#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

/// Only one thread may use a socket. None of its methods waits, and everything happens while Poll runs.
class MessageSocket {
public:
    struct Event {
        enum class Type {
            Connected,
            Disconnected, // `text` tells why
            Message,      // `text`
            Latency,
            Error,   // the connection goes on
            Stranger // somebody else than the server has sent something; `text` tells what
        };
        Type type;
        std::string text{};
        std::string error = "Success"; // what the system says, with Error and Disconnected
        int latency = 0;               // in milliseconds
    };

    /// Begins to connect. The key is the first message that the server receives, so that it can turn away whoever
    /// doesn't know it. The connection ends when nothing has come from the server for as long as `longestSilence`.
    MessageSocket(const std::string& host, int port, std::string key, std::chrono::milliseconds longestSilence);
    /// Tells the server of the end. Messages that haven't left yet are lost.
    ~MessageSocket();

    /// Queues a message. This may be called before the connection stands.
    void Send(std::string_view message);
    /// Does all the work, so it must be called often. Returns what has happened since the last call.
    std::vector<Event> Poll();

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace Quarrow::Runtime
