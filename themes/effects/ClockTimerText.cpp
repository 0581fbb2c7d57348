/*
 * Writes the remaining time into a label and pulses it as seconds pass. OnCreate turns the label's
 * text into a format; each Update reads the source and passes the time to Follow, which writes the
 * text and advances the pulse, or cuts it off when the time stands still.
 */
#include "themes/effects/ClockTimerText.h"

#include "app/util/Util.h"
#include "config/LocalizedText.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

namespace {

const Registered<ClockTimerText> registeredClockTimerText;

const Config::LocalizedString timeUpLabel = Config::Create("CLOCK_TIMER_TIME_UP", "TIME UP");
const Config::LocalizedString defeatLabel = Config::Create("CLOCK_TIMER_DEFEAT", "DEFEAT");
const Config::LocalizedString outOfTurnsLabel = Config::Create("OUT_OF_TURNS_DEFEAT", "OUT OF\nTURNS");

// Turns "{m:00}:{s:00}" into "{2:00}:{4:00}". The order of the places must match that of the
// arguments in TimeText.
std::string WithNumberedPlaces(std::string pattern) {
    int number = 0;
    for (const std::string_view place : {"{d", "{h", "{m", "{ts", "{s", "{c", "{f"}) {
        for (std::size_t at; (at = pattern.find(place)) != pattern.npos;)
            pattern.replace(at, place.size(), "{" + std::to_string(number));
        ++number;
    }
    return pattern;
}

std::int64_t WholeMilliseconds(float seconds) {
    return std::llround(double(seconds) * 1000);
}

} // namespace

void ClockTimerText::Fields(FieldList& f) {
    using C = ClockTimerText;
    f("disabledColor", &C::disabledColor)("warningColor", &C::warningColor)("pulseOnUnlock", &C::pulseOnUnlock);
    f("pulseBelowSeconds", &C::pulseBelowSeconds)("warnBelowSeconds", &C::warnBelowSeconds);
    f("pulseSize", &C::pulseSize)("pulseLength", &C::pulseLength)("pulseCurve", &C::pulseCurve);
    f("trimStr", &C::trimStr)("defeat", &C::defeat)("outOfTurns", &C::outOfTurns);
    f.Operation("ForceUpdate", &C::ForceUpdate);
}

void ClockTimerText::OnCreate() {
    tmp = Object().GetComponent<Text>();
    if (!tmp)
        return;
    // Read once here, because Update overwrites the label.
    format = WithNumberedPlaces(tmp->Content());
    defaultColor = tmp->color;
}

void ClockTimerText::ForceUpdate() {
    // No time from 0 up equals -1, so Follow writes the text anew even if the clock stands still.
    time = -1;
    lastSeconds = -1;
    Update();
}

void ClockTimerText::Update() {
    if (!tmp)
        return;
    if (timerSource)
        Follow(timerSource());
    else
        tmp->SetContent("");
    // Comes last to replace the text from Follow, whose pulse still runs.
    if (outOfTurns)
        tmp->SetContent(Config::LocalizedValue(outOfTurnsLabel));
}

void ClockTimerText::Follow(float now) {
    if (now == time)
        return CutPulseOff();
    // A time that leaps up, as at the first reading, must not put the pulse into debt.
    const float passed = std::max(std::exchange(time, now) - now, 0.0f);
    tmp->SetContent(TimeText());
    AdvancePulse(int(WholeMilliseconds(time) / 1000 % 60), passed / std::max(pulseLength, 0.0001f));
    if (pulse > 0)
        ShowPulse();
}

std::string ClockTimerText::TimeText() const {
    if (time <= 0)
        return Config::LocalizedValue(defeat ? defeatLabel : timeUpLabel);
    const std::int64_t all = WholeMilliseconds(time), seconds = all / 1000, thousandths = all % 1000;
    std::string text = Util::Format(format, seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds,
                                    seconds % 60, thousandths / 10, thousandths);
    // With "00:", the text "00:00:07" becomes "07". Every text starts with an empty one, so
    // without the first test the loop would never end.
    while (!trimStr.empty() && text.starts_with(trimStr))
        text.erase(0, trimStr.size());
    return text;
}

void ClockTimerText::AdvancePulse(int seconds, float step) {
    // A new second starts the pulse; the readings within it carry the pulse on until it would
    // reach 1, and then it rests at 0.
    if (seconds != std::exchange(lastSeconds, seconds)) {
        if (seconds <= std::max(pulseBelowSeconds, warnBelowSeconds))
            pulse += step;
    } else if (pulse > 0)
        pulse = pulse + step < 1 ? pulse + step : 0;
}

void ClockTimerText::ShowPulse() {
    const float share = PennerEasingFunctions::GetFunction(pulseCurve)(pulse, 0, 1, 1);
    // AdvancePulse sees only the seconds within the minute, so at 65 seconds left it pulses as at
    // 5. The tests on the whole time keep that from showing.
    if (time <= float(pulseBelowSeconds))
        Object().SetLocalScale(Vector3(Lerp(pulseSize, 1.0f, std::clamp(share, 0.0f, 2.0f))));
    tmp->color = time <= float(warnBelowSeconds) ? Util::Lerp(warningColor, defaultColor, share) : defaultColor;
}

void ClockTimerText::CutPulseOff() {
    // Follow calls this on every update while the time stands still, but only the first call finds
    // a pulse to end.
    if (std::exchange(pulse, 0) <= 0)
        return;
    Object().SetLocalScale(Vector3(1));
    tmp->color = disabledColor;
    // Makes the current second count as new once the time goes on.
    if (pulseOnUnlock)
        lastSeconds = -1;
}

} // namespace Quarrow::Vexa
