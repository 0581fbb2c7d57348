#include "server/web/HttpServer.h"

#include "base/Exception.h"
#include "server/web/GuardedServer.h"

#include <deque>

namespace Quarrow::Local {

namespace {

constexpr std::size_t mostPathBytes = 256, mostBodyBytes = 2 << 20;
constexpr std::size_t mostThreads = 4 * GuardedServer::mostConnections; // so that a few clients leave some to others
constexpr std::time_t longestSilence = 2;                               // in seconds, of a client that takes a thread

/// Begins without threads and makes one when all are busy, so that a reply that is held stands in nobody's way.
class Workers : public httplib::TaskQueue {
public:
    /// Whether the task was taken. Older versions of the library don't ask, and have void here.
    using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

    Taken enqueue(std::function<void()> task) override {
        const std::lock_guard lock(mutex);
        tasks.push_back(std::move(task));
        if (tasks.size() > idle && threads.size() < mostThreads)
            threads.emplace_back([this] { Work(); });
        changed.notify_one();
        return Taken(true);
    }

    void shutdown() override {
        {
            const std::lock_guard lock(mutex);
            ends = true;
        }
        changed.notify_all();
        threads.clear();
    }

private:
    void Work() {
        while (const std::function<void()> task = NextTask())
            task();
    }

    std::function<void()> NextTask() {
        std::unique_lock lock(mutex);
        ++idle;
        changed.wait(lock, [this] { return ends || !tasks.empty(); });
        --idle;
        if (tasks.empty())
            return nullptr;
        std::function<void()> task = std::move(tasks.front());
        tasks.pop_front();
        return task;
    }

    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> tasks;
    std::size_t idle = 0;
    bool ends = false;
    std::vector<std::jthread> threads;
};

/// Lets the reservation and the listening socket have one port. Two sockets still can't listen on it.
void ShareAddress(int socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
}

Exception CantListen(const std::string& address, int port) {
    return Exception("The server can't listen on " + address + ":" + std::to_string(port));
}

Request RequestOf(const httplib::Request& in) {
    return {.method = in.method,
            .path = PathOf(in.path),
            .headers = Headers(in.headers.begin(), in.headers.end()),
            .query = {in.params.begin(), in.params.end()}};
}

/// The library's own limit knows only the announced length, not chunks or compression.
bool ReadBody(const httplib::ContentReader& reader, std::string& body) {
    return reader([&](const char* bytes, std::size_t count) {
        if (count > mostBodyBytes - body.size())
            return false;
        body.append(bytes, count);
        return true;
    });
}

void Send(Reply reply, httplib::Response& out) {
    if (reply.status != 200) // else the library decides, as a part of a file has a status of its own
        out.status = reply.status;
    out.headers.insert(reply.headers.begin(), reply.headers.end());
    if (!reply.isCutOff) {
        out.body = std::move(reply.body);
        return;
    }
    out.headers.erase("Content-Type");
    out.set_content_provider(reply.body.size() + 1, reply.headers["Content-Type"],
                             [body = reply.body](std::size_t, std::size_t, httplib::DataSink& sink) {
                                 sink.write(body.data(), body.size() / 2);
                                 return false;
                             });
}

/// Before any of the body is read, and before the path meets a regular expression.
httplib::Server::HandlerResponse TurnAway(const httplib::Request& in, httplib::Response& out) {
    const bool hasManyRanges = in.get_header_value("Range").find(',') != std::string::npos;
    if (!hasManyRanges && in.path.size() <= mostPathBytes && in.path.starts_with('/')
        && (in.method == "GET" || in.method == "POST"))
        return httplib::Server::HandlerResponse::Unhandled;
    Send(TextReply(400, "Not served here"), out);
    return httplib::Server::HandlerResponse::Handled;
}

} // namespace

class HttpServer::Listener {
public:
    Listener(const std::string& address, int port, Handler handler) : handler(std::move(handler)) {
        Route();
        Bind(address, port);
        thread = std::jthread([this] {
            server.listen_after_bind();
            hasEnded = true;
        });
    }

    ~Listener() {
        while (!server.is_running() && !hasEnded) // until then the library would overlook the stop
            std::this_thread::yield();
        server.stop();
        server.CutConnections();
    }

private:
    void Route() {
        server.set_pre_routing_handler(TurnAway);
        server.Get(".*", [this](const auto& in, auto& out) { Send(handler(RequestOf(in)), out); });
        server.Post(".*", [this](const auto& in, auto& out, const httplib::ContentReader& reader) {
            Request request = RequestOf(in);
            Send(ReadBody(reader, request.body) ? handler(request) : TextReply(413, "Too long, or incomplete"), out);
        });
    }

    void Bind(const std::string& address, int port) {
        int listening = -1;
        server.new_task_queue = [] { return std::make_unique<Workers>().release(); };
        server.set_payload_max_length(mostBodyBytes);
        server.set_tcp_nodelay(true);
        server.set_keep_alive_max_count(1);            // a connection that is kept would hold up the stop for seconds
        server.set_keep_alive_timeout(longestSilence); // also for the first request
        server.set_read_timeout(longestSilence);
        server.set_socket_options([&](int socket) { ShareAddress(listening = socket); });
        // The library's queue of five connections overflows in a burst, and the sixth then waits a second.
        if (!server.bind_to_port(address, port) || listen(listening, SOMAXCONN) != 0)
            throw CantListen(address, port);
    }

    const Handler handler;
    GuardedServer server;
    std::atomic<bool> hasEnded = false;
    std::jthread thread;
};

HttpServer::HttpServer(std::string ownAddress, int wanted)
    : address(std::move(ownAddress)), reservation(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in place{AF_INET, htons(std::uint16_t(wanted)), {}, {}};
    auto* const general = reinterpret_cast<sockaddr*>(&place);
    socklen_t size = sizeof place;
    ShareAddress(reservation);
    if (inet_pton(AF_INET, address.c_str(), &place.sin_addr) != 1 || bind(reservation, general, size) != 0
        || getsockname(reservation, general, &size) != 0) {
        close(reservation);
        throw CantListen(address, wanted);
    }
    port = ntohs(place.sin_port);
}

HttpServer::~HttpServer() {
    close(reservation);
}

std::string HttpServer::Origin() const {
    return "http://" + address + ":" + std::to_string(port);
}

void HttpServer::Listen(Handler handler) {
    listener = std::make_unique<Listener>(address, port, std::move(handler));
}

void HttpServer::Stop() {
    listener.reset();
}

} // namespace Quarrow::Local
