// Lights that draw coloured trails around a board: some circle all the time, others fire when rows are cleared.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/drawing/TrailRenderer.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa::Theme {

/// A light and its trail. A template sets only the head. The trail is found below it, and the animator on its object.
struct LightTrail {
    static void Fields(FieldList& f);

    Ref<SpriteRenderer> Head;
    Ref<TrailRenderer> Trail;
    Ref<Animator> Contoller;
};

/// At each trigger "Fire", the animator of a burst light moves it along the path that its integer "Path" selects.
class LightTrailController : public Component {
public:
    /// Template fields: defaultSpeed, dravixSpeed, burstDuration, BurstTrails, IdleTrails
    static void Fields(FieldList& f);

    void ChangeTrailColor(Color tint);
    static void TintTrail(const LightTrail& trail, Color tint);

    /// Fires two lights for each cleared row, and speeds the idle lights up. Does nothing during a burst.
    void BurstStart(int rows);
    Routine BurstTimer(float delay);
    void BurstEnd();

protected:
    void OnCreate() override;

private:
    void ChooseLights(int count);
    void SetIdleSpeed(float speed);

    float defaultSpeed = 1.5f, dravixSpeed = 3, burstDuration = 1;
    std::vector<LightTrail> BurstTrails, IdleTrails, nowPlaying;
    bool playingBurst = false;
};

} // namespace Quarrow::Vexa::Theme
