// Turns the label on its object into a countdown clock, which pulses in the last seconds. The label's own text is the
// pattern, such as "{m:00}:{s:00}". Its placeholders are d for days, h hours, m minutes, s seconds, ts all whole
// seconds, c hundredths and f thousandths.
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
    /// The label's colour after the time has stopped in the middle of a pulse.
    Color disabledColor{0.5f, 0.5f, 0.5f, 1};
    Color warningColor{1, 0, 0, 1};
    /// Whether an interrupted pulse starts again when the time goes on.
    bool pulseOnUnlock = true;
    /// At how many seconds the label begins to pulse in size, and in colour.
    int pulseBelowSeconds = 10, warnBelowSeconds = 3;
    float pulseSize = 1.4f;
    /// The length of a pulse, in seconds of the time that the clock shows.
    float pulseLength = 0.75f;
    PennerEasingFunctionType pulseCurve = PennerEasingFunctionType::BounceEaseOut;
    /// This text is removed from the start of the time, as often as it stands there.
    std::string trimStr;
    /// Whether the label reads "DEFEAT" instead of "TIME UP" when no time is left.
    bool defeat = false;
    /// Whether the label reads "OUT OF TURNS", whatever the time is.
    bool outOfTurns = false;
    /// Returns the seconds that are left. Without this function, the label is empty.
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
    float pulse = 0; // from 0 to 1, or 0 between two pulses
    float time = -1;
    int lastSeconds = -1;
};

} // namespace Quarrow::Vexa
