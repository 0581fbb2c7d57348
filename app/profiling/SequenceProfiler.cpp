/*
 * Records named moments of a sequence and logs them in time order when it ends. Start installs the
 * shared current sequence, callers reach it through Instance, and Stop disposes of it before
 * displaying it, because disposal merges the events of finished subsequences and adds the closing
 * entry. A subsequence has its own stopwatch but begins at its parent's current time, so the
 * merged times share one scale.
 */
#include "app/profiling/SequenceProfiler.h"

#include "runtime/core/Log.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

namespace {

constexpr std::size_t linesInMessage = 8;

} // namespace

void SequenceProfiler::Start(std::string name) {
    Stop();
    instance = std::make_shared<SequenceProfiler>(std::move(name), 0);
}

void SequenceProfiler::Stop() {
    if (const auto ending = std::exchange(instance, nullptr)) {
        ending->Dispose();
        ending->Display();
    }
}

std::shared_ptr<SequenceProfiler> SequenceProfiler::Instance() {
    return instance ? instance : NullSequenceProfiler::Instance();
}

// The name is declared before the events, so NameOf can already use it here.
SequenceProfiler::SequenceProfiler(std::string name, std::int64_t startTime)
    : name(std::move(name)), startTime(startTime), events{{NameOf("Start"), startTime}} {
    stopwatch.Start();
}

std::int64_t SequenceProfiler::Now() const {
    // A subsequence that was opened at 120 ms and has run for 30 ms gives 150.
    return startTime + std::chrono::duration_cast<std::chrono::milliseconds>(stopwatch.Elapsed()).count();
}

void SequenceProfiler::NewEvent(std::string_view eventName) {
    events.push_back({NameOf(eventName), Now()});
}

std::shared_ptr<SequenceProfiler> SequenceProfiler::NewSubSequence(std::string_view sequenceName) {
    return subSequences.emplace_back(std::make_shared<SequenceProfiler>(NameOf(sequenceName), Now()));
}

void SequenceProfiler::Dispose() {
    if (!stopwatch.IsRunning())
        return;
    stopwatch.Stop();
    TakeEventsOfSubSequences();
    std::ranges::stable_sort(events, {}, &Event::time);
    // Added after the sort, so that it stays the last entry.
    NewEvent(Format("End ({0:N1}ms)", Now() - startTime));
}

// Deeper levels are covered too, since a subsequence took in the events of its own subsequences
// when it was disposed of.
void SequenceProfiler::TakeEventsOfSubSequences() {
    for (const auto& sequence : subSequences)
        if (sequence->stopwatch.IsRunning())
            Log::Warning("Sequence Profiler subsequence still running, ignoring");
        else
            events.insert(events.end(), sequence->events.begin(), sequence->events.end());
}

void SequenceProfiler::Display() const {
    // Twenty events make messages of 8, 8 and 4 lines.
    for (std::size_t first = 0; first < events.size(); first += linesInMessage) {
        std::string message;
        for (const Event& event : std::span(events).subspan(first, std::min(linesInMessage, events.size() - first)))
            message += Format("{0:N0}ms: {1}\n", event.time, event.name);
        Log::Warning(std::move(message));
    }
}

std::shared_ptr<SequenceProfiler> NullSequenceProfiler::Instance() {
    static const auto instance = std::make_shared<NullSequenceProfiler>();
    return instance;
}

} // namespace Quarrow::Vexa
