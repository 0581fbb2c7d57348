// Counts down the whole seconds to a start, in a label.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class CountDownController : public Component {
public:
    static void Fields(FieldList& f);

    /// `startTime` is on the clock of Time::UnscaledNow. During the last second the label shows 0.
    void ShowCountDown(double startTime, Action onFinish);

private:
    Routine CountDown(double startTime, Action onFinish);

    Ref<Text> coolDownText;
    std::string cooldownLabelFormat = "{0}";
};

} // namespace Quarrow::Vexa
