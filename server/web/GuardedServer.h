// The HTTP library's server, guarded against clients that are hostile or slow.
#pragma once

#include <httplib.h>
#include <netinet/in.h>

#include <map>
#include <mutex>

namespace Quarrow::Local {

/// Nobody's headers are endless, nobody can take all threads, and the server can end without waiting for a client.
class GuardedServer : public httplib::Server {
public:
    /// From one address. More are closed at once.
    static constexpr std::size_t mostConnections = 32;

    /// Ends all connections, and every later one as soon as it comes.
    void CutConnections();

private:
    /// The library calls this on a thread of its queue for each connection.
    bool process_and_close_socket(int socket) override;
    bool Answer(int socket);
    bool Admit(int socket);
    void Dismiss(int socket);

    std::mutex mutex;
    std::map<int, in_addr_t> clients; // the address behind each socket that is served
    bool isCut = false;
};

} // namespace Quarrow::Local
