// Makes a countdown clock of the label on its object, which pulses in the last seconds. The label's own text is the
// pattern, as in "{m:00}:{s:00}": d days, h hours, m minutes, s seconds, ts all whole seconds, c hundredths, f
// thousandths.
#pragma once

#include "app/Names.h"
#include "app/util/PennerEasingFunctions.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class Text;
}

namespace Quarrow::Vexa {

class ClockTimerText : public Component {
public:
    /// After the time stood still in the middle of a pulse.
    Color disabledColor{0.5f, 0.5f, 0.5f, 1};
    Color warningColor{1, 0, 0, 1};
    /// A pulse that was cut off begins anew when the time runs again.
    bool pulseOnUnlock = true;
    /// From these seconds down it pulses in size, and in colour.
    int pulseBelowSeconds = 10, warnBelowSeconds = 3;
    float pulseSize = 1.4f;
    /// In seconds of the time that it shows.
    float pulseLength = 0.75f;
    PennerEasingFunctionType pulseCurve = PennerEasingFunctionType::BounceEaseOut;
    /// Taken from the front of the time as often as it stands there.
    std::string trimStr;
    /// Which word stands for the end of the time.
    bool defeat = false;
    /// Its words take the place of everything else.
    bool outOfTurns = false;
    /// The seconds that are left. Without it the label is empty.
    std::function<float()> timerSource;

    static void Fields(FieldList& f);

    void ForceUpdate();

protected:
    void OnCreate() override;
    void Update() override;

private:
    void Follow(float now);
    std::string TimeText() const;
    void AdvancePulse(int seconds, float step);
    void ShowPulse();
    void CutPulseOff();

    Ref<Text> tmp;
    std::string format;
    Color defaultColor;
    float pulse = 0; // from 0 to 1, and 0 between two
    float time = -1;
    int lastSeconds = -1;
};

} // namespace Quarrow::Vexa
