// Fades the canvas group of its object in and out. The application runs the fades, so they go on while it is inactive.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

#include <optional>

namespace Quarrow::Vexa {

class LoadingWidgetController : public Component {
public:
    float fadeInTime = 1, fadeOutTime = 0.2f;

    static void Fields(FieldList& f);

    /// Makes the widget transparent at once, and fades it in after the delay. Fades that are running go on as well.
    void ShowWidget(float delay);
    /// Stops all running fades, and fades the widget out after the delay.
    void HideWidget(float delay);

private:
    void Play(Routine fade);
    Routine Fade(std::optional<float> from, float to, float duration, float delay);

    std::vector<RoutineHandle> fades;
};

} // namespace Quarrow::Vexa
