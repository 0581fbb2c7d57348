// Shows beside the board of a tournament what a missed goal would do: how high the stack would be, and how far the gate
// has come.
#pragma once

#include "app/Names.h"
#include "engine/Enumerations.h"

namespace Quarrow::Vexa::Theme {

class GarbageMarkerController : public Trackable {
public:
    // A round break prepares the marker for the next gate with these, in this order. The duration is in steps.
    void SetupUpcomingTrial(int /*duration*/, Engine::GatePenaltyType, int /*scoreGoal*/) {}
    void SetupPenalty(int /*amount*/) {}
};

} // namespace Quarrow::Vexa::Theme
