// An HTTP server on a port of one of this machine's addresses. Each connection has one request, which is served on a
// thread of its own.
#pragma once

#include "server/web/Http.h"

#include <functional>
#include <memory>

namespace Quarrow::Local {

class HttpServer {
public:
    using Handler = std::function<Reply(const Request&)>;

    /// Reserves the port, or any free one for 0, and keeps it even while the server doesn't listen. Throws when that
    /// fails. The address is an IPv4 one in numbers.
    HttpServer(std::string address, int port);
    HttpServer(const HttpServer&) = delete;
    ~HttpServer();

    /// The beginning of all URLs, such as "http://127.0.0.1:8080".
    std::string Origin() const;

    /// Starts to listen, and throws when that fails. The handler is called on many threads at once.
    void Listen(Handler handler);
    /// Stops listening, ends all connections, whatever is still to be sent, and waits until the running handlers have
    /// finished.
    void Stop();
    bool IsListening() const { return listener != nullptr; }

private:
    class Listener;

    const std::string address;
    int reservation; // a socket that is bound to the port and never listens
    int port;
    std::unique_ptr<Listener> listener;
};

} // namespace Quarrow::Local
