// Shows a countdown on the server's clock in the label of its object, as "1d 02h 03m 04s" in the player's language:
//
//     <Text role="heading" fixedDigits="true"/> <CountdownTimerDisplay displayType="Short" formatString="Ends in {0}"/>
#pragma once

#include "app/Names.h"
#include "app/time/CountdownTimer.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// The label is empty while no countdown is set up, and stays at zero when it is over.
class CountdownTimerDisplay : public Component {
public:
    /// How many units are shown: all of them down to the seconds, two, or one. The first unit is the largest that isn't
    /// zero, but at least minutes.
    enum class DisplayType { Regular, Short, Least };

    DisplayType displayType = DisplayType::Regular;
    /// A text in which {0} stands for the time. If it is empty, the time stands alone.
    std::string formatString;

    static void Fields(FieldList& f);
    static std::string FormatTimeSpan(Ticks timeSpan, DisplayType displayType, std::string_view formatString = {});

    virtual void SetupWithTargetDateTime(Instant target) { timer.SetupWithTargetDateTime(target); }
    void PauseTimer() { timer.PauseTimer(); }
    void ResumeTimer() { timer.ResumeTimer(); }
    void Reset() { timer.Reset(); }

protected:
    void OnCreate() override { Show(std::nullopt); }
    void Update() override;
    /// Called when the label has been updated to show `lastDiff`.
    virtual void OnShown() {}

    CountdownTimer timer;
    std::optional<Ticks> lastDiff; // empty when no countdown was set up

private:
    void Show(std::optional<Ticks> remaining);
};

} // namespace Quarrow::Vexa
