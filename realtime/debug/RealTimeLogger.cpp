/*
 * Keeps messages in a queue and shows the newest as one text. Log appends a line and starts a
 * delay that later drops the oldest, so there is one removal for each addition.
 */
#include "realtime/debug/RealTimeLogger.h"

#include "runtime/motion/Tween.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<RealTimeLogger> registeredRealTimeLogger;

void RealTimeLogger::Fields(FieldList& f) {
    f("logTime", &RealTimeLogger::logTime)("maxLogs", &RealTimeLogger::maxLogs)("label", &RealTimeLogger::label);
}

void RealTimeLogger::Setup(float secondsOfLine, int mostLines) {
    logTime = secondsOfLine;
    maxLogs = mostLines;
}

void RealTimeLogger::Log(std::string message) {
    logs.push_back(std::move(message));
    UpdateLabel();
    Tween::Delay(logTime, [this] {
        logs.pop_front();
        UpdateLabel();
    }).OwnedBy(*this);
}

void RealTimeLogger::UpdateLabel() {
    if (!label)
        return;
    std::string lines;
    // With 10 lines and maxLogs 8 it starts at index 2; with 3 lines, at 0.
    for (std::size_t i = logs.size() - std::min(logs.size(), std::size_t(maxLogs)); i < logs.size(); ++i)
        lines += (lines.empty() ? "" : "\n") + logs[i];
    label->SetContent(lines);
}

} // namespace Quarrow::Vexa
