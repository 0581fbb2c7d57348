// Components that let an image or a text pulse.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// Fades the image on its object in and out, once a second, from the first call on:
///
///     <Object name="Ring"> <Image/> <PulsingImage/> </Object>     <Button onClick="#Ring.StartPulse(1)"/>
class PulsingImage : public Component {
public:
    /// Operations: StartPulse(duration), StopPulse
    static void Fields(FieldList& f);

    /// Starts the pulse anew every `pulseDuration` seconds. Does nothing if that isn't more than 0.
    void StartPulse(float pulseDuration);
    /// The image keeps the alpha that it has.
    void StopPulse();

private:
    void OnEnable() override { GoOn(); }
    void GoOn();
    Routine Pulse();

    float duration = 0; // 0 while it doesn't pulse
    RoutineHandle task;
};

/// Lets the glow around the text on its object rise and fall:
///
///     <Text>Frenzy!</Text> <GlowingText minGlow=".2" maxGlow="1" speed=".8"/>
class GlowingText : public Component {
public:
    /// The power of the glow, from 0 to 1, and how much of it comes or goes in a second.
    float minGlow = 0, maxGlow = 0, speed = 0;

    static void Fields(FieldList& f);

protected:
    void Update() override;
};

} // namespace Quarrow::Vexa
