// Times that follow the duration of the event that they belong to.
#pragma once

#include <string_view>

namespace Quarrow::Vexa::Theme {

/// Written as a sum of seconds, of the event's duration D, and of fD, which is the share of D that the theme's factor
/// f gives: ".2", "D", ".66fD", "D-fD", "D+.1".
struct Span {
    float seconds = 0, timesD = 0, timesFD = 0;

    static Span Parse(std::string_view text);
};

/// The D and the f of one event. It gives a span's seconds.
struct Timing {
    float duration, factor;

    float operator()(Span span) const { return span.seconds + (span.timesD + span.timesFD * factor) * duration; }
};

} // namespace Quarrow::Vexa::Theme
