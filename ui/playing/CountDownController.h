// Counts down the whole seconds to a start, in a label.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class CountDownController : public Component {
public:
    static void Fields(FieldList& f);

    /// `startTime` is on the clock of Time::UnscaledNow. During the last second the label shows 0. If the object is
    /// inactive at the end, `onFinish` runs when it is activated.
    void ShowCountDown(double startTime, Action onFinish);

private:
    void OnEnable() override;
    Routine CountDown();

    Ref<Text> coolDownText;
    std::string cooldownLabelFormat = "{0}";
    std::optional<double> startTime; // set while it counts
    Action onFinish;
    RoutineHandle counting;
};

} // namespace Quarrow::Vexa
