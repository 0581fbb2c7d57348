#include "runtime/core/Log.h"

#include <cstdio>

namespace Quarrow::Runtime {

void Log::Caught(std::string_view place) {
    Write({LogType::Exception, CaughtException::Current().message, std::string(place)});
}

void Log::Write(const LogLine& line) {
    const char* kind = line.type == LogType::Info ? "" : line.type == LogType::Warning ? "Warning: " : "Error: ";
    const std::string place = line.place.empty() ? "" : " (in " + line.place + ")";
    std::fprintf(stderr, "%s%s%s\n", kind, line.message.c_str(), place.c_str());

    if (!Exists())
        return;
    Log& log = Current();
    if (std::this_thread::get_id() != log.mainThread || log.raising)
        return;
    log.raising = true;
    Guarded("a handler of the log", [&] { log.OnLine(line); });
    log.raising = false;
}

} // namespace Quarrow::Runtime
