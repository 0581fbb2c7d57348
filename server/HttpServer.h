// Speaks HTTP on a loopback port: one request a connection, each on a thread of its own.
#pragma once

#include "server/Http.h"

#include <functional>
#include <memory>

namespace Quarrow::Local {

class HttpServer {
public:
    using Handler = std::function<Reply(const Request&)>;

    /// Takes the port, any free one for 0, and keeps it also while it doesn't listen. Throws when it can't.
    explicit HttpServer(int port);
    HttpServer(const HttpServer&) = delete;
    ~HttpServer();

    /// Like "http://127.0.0.1:8080".
    std::string Origin() const;

    /// Throws when it can't. The handler is called from many threads at once.
    void Listen(Handler handler);
    /// Waits for the handlers that are running.
    void Stop();
    bool IsListening() const { return listener != nullptr; }

private:
    class Listener;

    int reservation; // a socket that is bound to the port and never listens
    int port;
    std::unique_ptr<Listener> listener;
};

} // namespace Quarrow::Local
