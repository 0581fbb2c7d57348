/*
 * Listens to the log from its creation on, and asks for the game to quit when a line has the type
 * Exception.
 */
#include "app/errors/LogHandler.h"

#include "runtime/core/Log.h"
#include "runtime/device/Lifecycle.h"

namespace Quarrow::Vexa {

namespace {
const Registered<LogHandler> registeredLogHandler;
}

void LogHandler::OnCreate() {
    Log::Current().OnLine.Add(this, [](const LogLine& line) {
        if (line.type == LogType::Exception)
            Lifecycle::RequestQuit();
    });
}

} // namespace Quarrow::Vexa
