// What the sockets of this process share. It contains headers of Boost, so only the sockets' own files include it.
#pragma once

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/ip/udp.hpp>

#include <mutex>
#include <optional>
#include <thread>

namespace Quarrow::Runtime {

namespace asio = boost::asio;
using NetworkError = boost::system::error_code;

/// The one thread that waits for all sockets. It starts when the first of them needs it, and ends with the program.
struct Network {
    static Network& Get() {
        static Network network;
        return network;
    }
    ~Network() { context.stop(); }

    asio::io_context context{1};
    const asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(context);
    std::jthread thread{[this] { context.run(); }};
};

/// Looks up the address of a name in the background.
class AddressLookup {
public:
    using Endpoint = asio::ip::udp::endpoint;

    /// Without a protocol, the first address of any is taken.
    AddressLookup(const std::string& host, int port, std::optional<asio::ip::udp> protocol = {}) {
        const auto keep = [result = result](NetworkError failure, const auto& found) {
            const std::lock_guard lock(result->mutex);
            if (!failure)
                result->address = found.begin()->endpoint();
        };
        protocol ? resolver.async_resolve(*protocol, host, std::to_string(port), keep)
                 : resolver.async_resolve(host, std::to_string(port), keep);
    }

    /// Empty while the address isn't known, and forever if there is none.
    std::optional<Endpoint> Address() const {
        const std::lock_guard lock(result->mutex);
        return result->address;
    }

private:
    struct Result {
        std::mutex mutex;
        std::optional<Endpoint> address;
    };
    const std::shared_ptr<Result> result = std::make_shared<Result>();
    asio::ip::udp::resolver resolver{Network::Get().context};
};

} // namespace Quarrow::Runtime
