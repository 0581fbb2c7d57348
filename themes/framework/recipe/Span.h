// Times that depend on the duration of an event.
#pragma once

#include <string_view>

namespace Quarrow::Vexa::Theme {

/// Written as a sum of seconds, of shares of the event's duration D, and of shares of fD, where f is a factor that the
/// theme sets: ".2", "D", ".66fD", "D-fD", "D+.1".
struct Span {
    float seconds = 0, timesD = 0, timesFD = 0;

    static Span Parse(std::string_view text);
};

/// The D and the f of one event. Called with a span, it returns the span's seconds.
struct Timing {
    float duration, factor;

    float operator()(Span span) const { return span.seconds + (span.timesD + span.timesFD * factor) * duration; }
};

} // namespace Quarrow::Vexa::Theme
