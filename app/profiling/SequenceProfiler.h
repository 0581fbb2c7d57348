// Notes when the steps of a sequence of work happen, and writes them to the log as warnings when it ends:
//
//     SequenceProfiler::Start("Start-up");
//     SequenceProfiler::Instance()->NewEvent("Signed in");
//     SequenceProfiler::Stop();
#pragma once

#include "app/Names.h"
#include "runtime/core/Time.h"

#include <memory>
#include <string>
#include <vector>

namespace Quarrow::Vexa {

class SequenceProfiler {
public:
    /// Starts a new sequence, after ending the current one.
    static void Start(std::string name);
    /// Ends the current sequence, and displays it.
    static void Stop();
    /// The current sequence. When there is none, it is one that ignores every call.
    static std::shared_ptr<SequenceProfiler> Instance();

    /// `startTime` is in milliseconds since the start of the outermost sequence.
    SequenceProfiler(std::string name, std::int64_t startTime);
    virtual ~SequenceProfiler() = default;

    virtual void Display() const;
    virtual void NewEvent(std::string_view eventName);
    /// Starts a sequence within this one. Its events are included only if it is disposed of before this one.
    virtual std::shared_ptr<SequenceProfiler> NewSubSequence(std::string_view sequenceName);
    /// Ends the sequence. Further calls do nothing.
    virtual void Dispose();

protected:
    /// Makes a sequence that never runs.
    explicit SequenceProfiler(std::string name) : name(std::move(name)) {}

private:
    struct Event {
        std::string name;
        std::int64_t time;
    };

    std::string NameOf(std::string_view part) const { return name + " -> " + std::string(part); }
    std::int64_t Now() const;
    void TakeEventsOfSubSequences();

    static inline std::shared_ptr<SequenceProfiler> instance;

    std::string name;
    std::int64_t startTime = 0;
    Stopwatch stopwatch; // runs until the sequence ends
    std::vector<Event> events;
    std::vector<std::shared_ptr<SequenceProfiler>> subSequences;
};

class NullSequenceProfiler : public SequenceProfiler {
public:
    NullSequenceProfiler() : SequenceProfiler("Null Sequence") {}
    static std::shared_ptr<SequenceProfiler> Instance();

    void Display() const override {}
    void NewEvent(std::string_view) override {}
    std::shared_ptr<SequenceProfiler> NewSubSequence(std::string_view) override { return Instance(); }
    void Dispose() override {}
};

} // namespace Quarrow::Vexa
