#include "runtime/controls/PointerTrack.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

constexpr double measuredSeconds = 0.07, restSeconds = 0.06;
/// However slow the frames are: the one before a movement, the movement, and the release.
constexpr std::size_t fewestPlaces = 3;

} // namespace

void PointerTrail::Note(double time, Vector2 position) {
    if (!places.empty() && places.back().time == time)
        places.pop_back();
    places.push_back({time, position});
    while (places.size() > fewestPlaces && time - places[1].time > measuredSeconds + restSeconds)
        places.pop_front();
}

Vector2 PointerTrail::Velocity() const {
    const auto last = std::adjacent_find(places.rbegin(), places.rend(),
                                         [](const Place& a, const Place& b) { return a.position != b.position; });
    // A release that follows a movement is seen a frame later, which is no rest.
    if (last == places.rend() || (last != places.rbegin() && places.rbegin()[1].time - last->time > restSeconds))
        return {};
    const auto first = std::find_if(last + 1, places.rend() - 1,
                                    [&](const Place& place) { return last->time - place.time >= measuredSeconds; });
    return (last->position - first->position) / float(last->time - first->time);
}

} // namespace Quarrow::Runtime
