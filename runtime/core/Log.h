// The runtime's own log, which writes warnings and errors, and all lines for a developer, and the wrapper that logs
// what a failing callback throws.
#pragma once

#include "base/Event.h"
#include "runtime/core/Service.h"

#include <atomic>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace Quarrow::Runtime {

/// The numbers are reported to analytics.
enum class LogType { Error = 0, Warning = 2, Info = 3, Exception = 4 };

struct LogLine {
    LogType type;
    std::string message;
    std::string place; // for an exception, the callback that threw it
};

/// Writes to the standard error stream, from any thread.
class Log : public Service<Log> {
public:
    static inline std::atomic<bool> writesInfo = false;
    /// Raised on the main thread for every line, except those that its own handlers write. What other threads write
    /// comes in the next frame.
    Event<const LogLine&> OnLine;

    static void Info(std::string message) { Write({LogType::Info, std::move(message), {}}); }
    static void Warning(std::string message) { Write({LogType::Warning, std::move(message), {}}); }
    static void Error(std::string message) { Write({LogType::Error, std::move(message), {}}); }
    /// Logs the exception that is being handled. Only for use inside a catch clause.
    static void Caught(std::string_view place);

    void BeginFrame();

private:
    static void Write(const LogLine& line);
    void Raise(const LogLine& line);

    const std::thread::id mainThread = std::this_thread::get_id();
    bool raising = false;
    std::mutex mutex;
    std::vector<LogLine> linesOfOtherThreads; // guarded by the mutex
};

/// Runs a callback of the game. If it throws, the exception is logged and the game goes on.
template <class Callback>
void Guarded(std::string_view place, Callback&& callback) {
    try {
        callback();
    } catch (...) {
        Log::Caught(place);
    }
}

} // namespace Quarrow::Runtime
