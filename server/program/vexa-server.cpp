// The local server as a separate program, for several games on one machine. It runs until it is interrupted.
#include "protocol/NumberIn.h"
#include "server/LocalServer.h"

#include <csignal>
#include <iostream>

using namespace Quarrow;
using Local::LocalServer;

namespace {

Instant SystemTime() {
    return std::chrono::floor<Ticks>(std::chrono::system_clock::now());
}

std::optional<LocalServer::Settings> SettingsFrom(std::span<char*> arguments) {
    LocalServer::Settings settings{"vexa-server-data", CONFIG_FILE, SystemTime, 8080};
    for (; arguments.size() >= 2; arguments = arguments.subspan(2)) {
        const std::string_view option = arguments[0];
        if (const auto port = VEXA::NumberIn<std::uint16_t>(arguments[1]); port && option == "--port")
            settings.port = *port;
        else if (option == "--folder")
            settings.folder = arguments[1];
        else
            break;
    }
    return arguments.empty() ? std::optional(settings) : std::nullopt;
}

void ServeUntilInterrupted(const LocalServer::Settings& settings) {
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr); // before there are other threads

    const LocalServer server(settings);
    std::cout << server.ServerUrl() << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
}

} // namespace

int main(int count, char** arguments) {
    const std::optional<LocalServer::Settings> settings = SettingsFrom(std::span(arguments, count).subspan(1));
    if (!settings) {
        std::cerr << "usage: vexa-server [--port N] [--folder F]\n";
        return 2;
    }
    try {
        ServeUntilInterrupted(*settings);
    } catch (const std::exception& error) {
        std::cerr << "vexa-server: " << error.what() << "\n";
        return 1;
    }
}
