// The local server as a separate program, for several games on this machine or on a trusted network. It runs until it
// is interrupted.
#include "protocol/NumberIn.h"
#include "protocol/profile.h"
#include "server/LocalServer.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <algorithm>
#include <csignal>
#include <iostream>
#include <span>

using namespace Quarrow;
using Local::LocalServer;

namespace {

// Rounded down, so that the result is never ahead of the clock.
Instant SystemTime() {
    return std::chrono::floor<Ticks>(std::chrono::system_clock::now());
}

struct Options {
    // The usage text names this folder and port as defaults, so they change together.
    LocalServer::Settings server{"vexa-server-data", CONTENT, SystemTime, 8080};
    std::string testBucket;
};

constexpr char usage[] = R"(usage: vexa-server [OPTION VALUE]...

  --port N           the port; 0 for any free one (default 8080). Matches take the one that is 10000 higher, if that
                     is free
  --folder F         where it keeps its data (default vexa-server-data)
  --address HOST     this machine's name or IPv4 address on a network that you trust, so that friends there can join
                     (default 127.0.0.1, for this machine alone)
  --bots N           the most bots in a battle, 0 to 99; with 0, its countdown begins with the second player (default 99)
  --lobby-seconds S  how long a battle waits for more players, 1 to 3600 (default 10)
  --subscribe-key K  a key that games need to follow a cup's news; they take it from VEXA_SUBSCRIPTION_KEY
                     (default: none)
  --test-bucket ID   the test bucket of the configuration that new players get (default: none)
)";

/// The IPv4 address in numbers. Empty if there is none, or if it is the one that stands for all addresses, to which
/// nobody can connect.
std::string AddressOf(const char* host) {
    // Only IPv4 is asked for, and one socket type, so that an address isn't listed once for each
    // type.
    const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    if (getaddrinfo(host, nullptr, &wanted, &found) != 0)
        return "";
    // The first address found is taken. It is copied, because the list that holds it is freed
    // next.
    const in_addr address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr;
    freeaddrinfo(found);
    char text[INET_ADDRSTRLEN];
    return address.s_addr == INADDR_ANY ? "" : inet_ntop(AF_INET, &address, text, sizeof text);
}

/// False when there is no such option, or when it can't have this value.
bool Apply(std::string_view option, const char* value, Options& options) {
    LocalServer::Settings& settings = options.server;
    if (option == "--test-bucket") {
        options.testBucket = value;
        return true;
    }
    if (option == "--folder") {
        settings.folder = value;
        return true;
    }
    if (option == "--subscribe-key") {
        settings.subscribeKey = value;
        return true;
    }
    if (option == "--address") {
        settings.address = AddressOf(value);
        return !settings.address.empty();
    }
    // The options from here on take numbers. Text that isn't one becomes -1, which is outside each
    // of the ranges below and so is refused.
    const int number = VEXA::NumberIn<int>(value).value_or(-1);
    const auto isIn = [number](int least, int most) { return least <= number && number <= most; };
    if (option == "--port") {
        // Stored before it is checked: 70000 gets into the settings, but the false result makes
        // OptionsFrom drop them all.
        settings.port = number;
        return isIn(0, 65'535);
    }
    if (option == "--bots") {
        settings.bots = number;
        return isIn(0, 99);
    }
    // An unknown option gets this far, too, and is refused by the comparison of its name.
    settings.lobbyTime = std::chrono::seconds(number);
    return option == "--lobby-seconds" && isIn(1, 3600);
}

std::optional<Options> OptionsFrom(std::span<char*> arguments) {
    Options options;
    // Takes the arguments in pairs. When an option is repeated, the last value holds; with no
    // arguments, the defaults do.
    for (; arguments.size() >= 2; arguments = arguments.subspan(2))
        if (!Apply(arguments[0], arguments[1], options)) {
            std::cerr << "vexa-server can't use " << arguments[0] << " " << arguments[1] << "\n\n";
            return std::nullopt;
        }
    // An argument is left over when an option has no value, as in "--port 80 --bots". Then only
    // the usage text is shown, without a message of its own.
    return arguments.empty() ? std::optional(options) : std::nullopt;
}

void ServeUntilInterrupted(const Options& options) {
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    // New threads inherit the mask. Without it, a signal could end the process at once, and the
    // server's destructor wouldn't run. One that arrives during the start stays pending until
    // sigwait takes it.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr); // before there are other threads

    LocalServer server(options.server);
    // The lambda refers to the options of main, which outlive the server.
    if (!options.testBucket.empty())
        server.EditNewPlayers([&](VEXA::Profile::Player& player) { player.testBuckets.insert(options.testBucket); });
    // std::endl flushes, so that a program reading this through a pipe gets the address before the
    // wait begins.
    std::cout << server.ServerUrl() << std::endl;
    int signal = 0;
    // Blocks until one of the two signals comes. Returning then destroys the server.
    sigwait(&ends, &signal);
}

} // namespace

int main(int count, char** arguments) {
    const std::span given = std::span(arguments, count).subspan(1);
    // Looked for among all arguments before any is applied, so it also works beside options that
    // would be refused.
    if (std::ranges::count(given, std::string_view("--help")) > 0) {
        std::cout << usage;
        return 0;
    }
    const std::optional<Options> options = OptionsFrom(given);
    if (!options) {
        std::cerr << usage;
        // 2 stands for arguments that can't be used, 1 for a server that failed with an exception.
        return 2;
    }
    try {
        ServeUntilInterrupted(*options);
    } catch (const std::exception& error) {
        std::cerr << "vexa-server: " << error.what() << "\n";
        return 1;
    }
}
