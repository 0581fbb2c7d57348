// Lights that draw coloured trails around a board: some circle all the time, others fire when rows are cleared.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/drawing/TrailRenderer.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa::Theme {

/// A template names only the head: the trail is found below it, the animator on its object.
struct LightTrail {
    static void Fields(FieldList& f);

    Ref<SpriteRenderer> Head;
    Ref<TrailRenderer> Trail;
    Ref<Animator> Contoller;
};

/// The animator of a burst light runs it along the way of its integer "Path" at each trigger "Fire".
class LightTrailController : public Component {
public:
    /// defaultSpeed, dravixSpeed, burstDuration, BurstTrails, IdleTrails
    static void Fields(FieldList& f);

    void ChangeTrailColor(Color tint);
    static void TintTrail(const LightTrail& trail, Color tint);

    /// Fires two lights for each row and hurries the idle ones. Does nothing while a burst runs.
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
