// The times that the game reads. Floating-point times are in seconds.
#pragma once

#include "runtime/core/Clock.h"
#include "runtime/core/Service.h"

namespace Quarrow::Runtime {

class Time : public Service<Time> {
public:
    /// A longer frame counts as this long in scaled time, so that nothing on screen leaps after a stall.
    static constexpr float longestDelta = 0.25f;

    explicit Time(const Clock& clock) : clock(clock), start(clock.Monotonic()) {}

    // These don't change during a frame.
    static double Now() { return Current().now; }
    static float Delta() { return Current().delta; }
    static double UnscaledNow() { return Current().unscaledNow; }
    static float UnscaledDelta() { return Current().unscaledDelta; }
    static std::int64_t FrameCount() { return Current().frameCount; }

    static float Scale() { return Current().scale; }
    static void SetScale(float scale) { Current().scale = scale; }

    // These change at any moment, and any thread may read them.
    static Ticks Monotonic() { return Current().clock.Monotonic() - Current().start; }
    static double RealNow() { return std::chrono::duration<double>(Monotonic()).count(); }
    static Instant DeviceUtc() { return Current().clock.Utc(); }
    /// What the device's calendar shows at this moment.
    static Instant ToLocal(Instant utc) { return utc + Current().clock.UtcOffset(utc); }

    /// The device's UTC, corrected by how far the server's clock is ahead.
    static Instant ServerUtc() { return DeviceUtc() + Current().serverOffset; }
    static void SetServerOffset(Ticks ahead) { Current().serverOffset = ahead; }

    void BeginFrame();

private:
    const Clock& clock;
    const Ticks start;
    Ticks serverOffset{};
    double now = 0, unscaledNow = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    std::int64_t frameCount = 0;
};

/// Measures monotonic time, and adds up all stretches from a Start to a Stop.
class Stopwatch {
public:
    void Start();
    void Stop();
    bool IsRunning() const { return running; }
    Ticks Elapsed() const { return running ? before + (Time::Monotonic() - since) : before; }

private:
    Ticks before{}, since{};
    bool running = false;
};

} // namespace Quarrow::Runtime
