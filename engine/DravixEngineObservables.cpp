/*
 * Hands out the key that permits raising, keeps what subscribers throw, and times their handlers
 * if metrics are on. When a handler throws in safe mode, Capture stores the exception and StopCall
 * still runs, so the failed call is timed as well.
 */
#include "engine/DravixEngineObservables.h"

#include "engine/DravixEngineException.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Quarrow::Vexa::Engine {

DravixEngineObservables::DravixEngineObservables(const Key*& key, DravixEngineOptions options)
    : safeMode(HasOption(options, DravixEngineOptions::SafeMode)),
      metrics(HasOption(options, DravixEngineOptions::UseMetrics)) {
    // The caller's pointer must be initialised before this runs, or its own initialiser would wipe
    // the address.
    key = &this->key;
}

void DravixEngineObservables::RefuseKey() {
    throw DravixEngineException("An event has been called with the wrong key.");
}

void DravixEngineObservables::Capture(const CaughtException& exception) {
    exceptions.push_back(exception);
    // Called directly rather than through Raise, so an exception thrown here is only stored and
    // cannot start another capture.
    try {
        OnCaptureException(exception);
    } catch (...) {
        exceptions.push_back(CaughtException::Current());
    }
}

void DravixEngineObservables::Metrics::StartCall() {
    if (!enabled)
        return;
    isRunning = true;
    started = Clock::now();
}

void DravixEngineObservables::Metrics::StopCall() {
    if (!isRunning)
        return;
    isRunning = false;
    const double milliseconds = std::chrono::duration<double, std::milli>(Clock::now() - started).count();
    minCallTime = std::min(minCallTime, milliseconds);
    maxCallTime = std::max(maxCallTime, milliseconds);
    totalCallTime += milliseconds;
    ++totalCalls;
}

std::string DravixEngineObservables::Metrics::ToString() const {
    const auto write = [](double milliseconds) {
        if (std::isnan(milliseconds))
            return std::string("NaN");
        char text[64];
        std::snprintf(text, sizeof text, "%.2f", milliseconds);
        return std::string(text);
    };
    // Empty calls lower the average: one call of 4 ms and three empty ones give 1.00. Without any
    // calls, 0 / 0 gives NaN.
    return "[Metrics]\nCalls:\n- Total:" + std::to_string(totalCalls) + " (empty:" + std::to_string(emptyCalls)
           + ")\n- MinTime (ms): " + write(minCallTime) + "\n- MaxTime (ms): " + write(maxCallTime)
           + "\n- AverageTime (ms): " + write(totalCallTime / totalCalls);
}

} // namespace Quarrow::Vexa::Engine
