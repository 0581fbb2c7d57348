// A log on the screen, for developers: short lines that go after a while.
//
//     RealTimeLogger::Instance().Log("Data");
#pragma once

#include "app/core/Singleton.h"
#include "runtime/text/Text.h"

#include <deque>

namespace Quarrow::Vexa {

/// The lines show only where a scene has the template "widgets/RealTimeLogger" on a canvas, which the game's has not.
class RealTimeLogger : public Singleton<RealTimeLogger> {
public:
    static void Fields(FieldList& f);

    /// Sets how many seconds a line stays, and how many lines show at most.
    void Setup(float secondsOfLine, int mostLines);
    void Log(std::string message);

private:
    void OnCreate() override { Log("STARTED"); }
    void UpdateLabel();

    float logTime = 5;
    int maxLogs = 8;
    Ref<Text> label;
    std::deque<std::string> logs;
};

} // namespace Quarrow::Vexa
