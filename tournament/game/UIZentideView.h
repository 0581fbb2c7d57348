// The view over the board during a tournament: the gate and its time, the score, and the players who are left.
#pragma once

#include "ui/playing/UIGameplayView.h"

namespace Quarrow::Vexa {

class UIZentideView : public UIGameplayView {
public:
    /// Frenzy time is the part of a gate after its goal is passed.
    Event<> OnStartFrenzyTime, OnFinishFrenzyTime;

    static void Fields(FieldList& f);
};

} // namespace Quarrow::Vexa
