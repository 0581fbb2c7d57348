// Shows the frame rate in a label. It is measured anew in each interval while the component is enabled.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class FrameRateCalculator : public Component {
public:
    static void Fields(FieldList& f);

private:
    void OnEnable() override;
    void OnDisable() override { measuring.Stop(); }
    Routine Measure();
    void UpdateLabel();

    float updateInterval = 1; // in seconds, above 0
    std::string displayFormat = "0";
    Ref<Text> label;
    float frameRate = 0;
    std::int64_t lastFrameCount = 0;
    RoutineHandle measuring;
};

} // namespace Quarrow::Vexa
