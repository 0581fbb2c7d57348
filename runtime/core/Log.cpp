/*
 * Writes lines to the error stream at once, on the thread that logs them, and then hands them to
 * the handlers. A line from another thread waits in a queue until BeginFrame raises it.
 */
#include "runtime/core/Log.h"

#include <cstdio>

namespace Quarrow::Runtime {
namespace {

void WriteToErrorStream(const LogLine& line) {
    const char* kind = line.type == LogType::Info ? "" : line.type == LogType::Warning ? "Warning: " : "Error: ";
    const std::string place = line.place.empty() ? "" : " (in " + line.place + ")";
    std::fprintf(stderr, "%s%s%s\n", kind, line.message.c_str(), place.c_str());
}

} // namespace

void Log::Caught(std::string_view place) {
    Write({LogType::Exception, CaughtException::Current().message, std::string(place)});
}

void Log::Write(const LogLine& line) {
    if (line.type != LogType::Info || writesInfo)
        WriteToErrorStream(line);
    if (!Exists())
        return;
    Log& log = Current();
    if (std::this_thread::get_id() == log.mainThread)
        return log.Raise(line);
    const std::lock_guard lock(log.mutex);
    log.linesOfOtherThreads.push_back(line);
}

void Log::BeginFrame() {
    std::vector<LogLine> lines;
    {
        // The swap keeps the lock short. Handlers run without it, so other threads can go on
        // logging meanwhile.
        const std::lock_guard lock(mutex);
        lines.swap(linesOfOtherThreads);
    }
    for (const LogLine& line : lines)
        Raise(line);
}

void Log::Raise(const LogLine& line) {
    // Stops recursion: a handler that logs, or whose exception Guarded logs, gets back here while
    // the flag is still set.
    if (std::exchange(raising, true))
        return;
    Guarded("a handler of the log", [&] { OnLine(line); });
    raising = false;
}

} // namespace Quarrow::Runtime
